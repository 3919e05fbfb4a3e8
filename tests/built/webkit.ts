import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { createServer, type AddressInfo } from 'node:net'
import { createInterface } from 'node:readline'
import { setTimeout as pause } from 'node:timers/promises'
import { findWebKit } from '../../scripts/webkit.mjs'
import type { PagePath } from '../../src/base/pageList'
import { Builder, By, Capabilities, type WebDriver, type WebElement } from 'selenium-webdriver'

declare module 'selenium-webdriver' {
  interface Actions {
    scroll(x: number, y: number, byX: number, byY: number): Actions
  }
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  await new Promise((closed) => server.close(closed))
  return port
}

/** The engine of every browser on an iPhone, on a screen of that size. Ends with its `close`. */
export async function openWebKit(app: string): Promise<Phone> {
  const started: ChildProcess[] = []
  const stop = () => started.reverse().forEach((one) => one.kill())
  try {
    const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', '390x844x24'], {
      stdio: ['ignore', 'pipe', 'ignore'],
    })
    started.push(screen)
    const [display] = (await once(createInterface(screen.stdout), 'line')) as [string]
    const env = {
      ...process.env,
      DISPLAY: `:${display}`,
      TZ: 'Asia/Shanghai',
      LIBGL_ALWAYS_SOFTWARE: '1',
      // Its own sandbox needs rights that root in a container hasn't got.
      WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1',
    }
    const port = await freePort()
    started.push(spawn('WebKitWebDriver', [`--port=${port}`], { stdio: 'ignore', env }))
    const server = `http://127.0.0.1:${port}`
    while (!(await fetch(`${server}/status`).catch(() => undefined))) await pause(50)
    const browser = { binary: findWebKit(), args: ['--automation', '--full-screen'] }
    const driver = await new Builder()
      .usingServer(server)
      .withCapabilities(new Capabilities({ browserName: 'MiniBrowser', 'webkitgtk:browserOptions': browser }))
      .build()
    await driver.manage().window().setRect({ x: 0, y: 0, width: 390, height: 844 })
    await driver.get(app)
    return new Phone(driver, app, stop)
  } catch (error) {
    stop()
    throw error
  }
}

export class Phone {
  constructor(
    private driver: WebDriver,
    private app: string,
    private stop: () => void,
  ) {}

  /** What can be seen with this text of its own, label or placeholder, on the page in front. */
  private async find(text: string): Promise<WebElement[]> {
    const own = `text()[normalize-space()="${text}"] or @aria-label="${text}" or @placeholder="${text}" or @alt="${text}"`
    return this.driver.findElements(By.xpath(`//*[@id="app"]//*[${own}][not(ancestor::*[contains(@class,"covered")])]`))
  }

  /** Waits until a step works with what has this text. */
  private async until(text: string, step: (element: WebElement) => Promise<unknown>): Promise<void> {
    const works = async () => {
      for (const element of await this.find(text)) {
        // It may be gone, covered or still moving.
        const done = await step(element).catch(() => false)
        if (done !== false) return true
      }
      return false
    }
    await this.driver.wait(works, 30_000, `${text} isn't there`, 100)
  }

  /** The app starts anew, at a page. */
  opens = (path: PagePath) => this.driver.get(`${this.app}?${Date.now()}#/${path}`)

  sees = (text: string) => this.until(text, (element) => element.isDisplayed())
  types = (field: string, text: string) => this.until(field, (element) => element.sendKeys(text))

  async taps(...texts: string[]): Promise<void> {
    const tap = async (element: WebElement) => (await element.isEnabled()) && element.click()
    for (const text of texts) await this.until(text, tap)
  }

  /** Scrolls what lies under the finger until this text comes. */
  async scrollsTo(text: string): Promise<void> {
    let far = 0
    const comes = async () => {
      // The driver scrolls by what a distance is longer than the last one.
      await this.driver
        .actions()
        .scroll(195, 500, 0, (far += 700))
        .perform()
      return (await this.find(text)).length > 0
    }
    await this.driver.wait(comes, 30_000, `${text} doesn't come`, 300)
  }

  /** A photo is what the user takes where a picker opens: the driver itself can only close it. */
  async picksPhoto(): Promise<void> {
    await this.driver.executeScript(async () => {
      const photo = new File([await (await fetch('icon.png')).blob()], 'photo.png', { type: 'image/png' })
      const pick = (event: Event) => {
        event.stopImmediatePropagation()
        const picked = new DataTransfer()
        picked.items.add(photo)
        const input = event.target as HTMLInputElement
        input.files = picked.files
        input.dispatchEvent(new Event('change'))
      }
      document.addEventListener('cancel', pick, { capture: true, once: true })
    })
  }

  async close(): Promise<void> {
    await this.driver.quit().finally(this.stop)
  }
}
