import { expect } from 'vitest'
import type { openApp } from './app'

/** "39.90" of 3990 fen. */
export const yuan = (fen: number) => (fen / 100).toFixed(2)

/** A journey opens many pages for the first time, and frames that start the whole app once more. */
const patient = { interval: 20, timeout: 60_000 }
export const longJourney = { timeout: 400_000 }

const escaped = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
const frontText = () =>
  [...document.querySelectorAll<HTMLElement>('.page:not(.covered)')].at(-1)?.innerText.replace(/\s+/g, ' ')

function tapIfFree(element: HTMLElement): boolean {
  const isFree = () => {
    const { x, y, width, height } = element.getClientRects()[0] ?? new DOMRect()
    return element.contains(element.ownerDocument.elementFromPoint(x + width / 2, y + height / 2))
  }
  if (!isFree()) element.scrollIntoView({ block: 'center' })
  if (!isFree() || element.closest(':disabled, [aria-busy="true"]')) return false
  element.click()
  return true
}

/** Uses the app as only a person could: by what is on the screen. */
export function personUsing(app: Awaited<ReturnType<typeof openApp>>) {
  const sees = (text: string | RegExp) => app.until(() => !!app.find(text), `${text} can't be seen`, patient.timeout)

  /** Taps these whole texts in turn, each once a finger can reach it; a pair passes over the first few that look alike. */
  async function taps(...steps: (string | [text: string, skipped: number])[]) {
    for (const step of steps) {
      const [text, skipped] = Array.isArray(step) ? step : [step, 0]
      // In one go: a page that is still filling may have moved or redrawn it a moment later.
      const tapped = () =>
        app
          .findAll(new RegExp(`^${escaped(text)}$`))
          .slice(skipped)
          .some(tapIfFree)
      await app.until(tapped, `${text} can't be tapped`, patient.timeout)
    }
  }

  async function types(field: string, text: string) {
    await sees(field)
    await app.type(field, text)
  }

  /** The page in front has these rows: the texts of each follow one another, with no other figure between them. */
  async function reads(...rows: string[][]) {
    for (const row of rows) {
      const pattern = new RegExp(`(?<![\\d.])${row.map(escaped).join('\\D*')}(?!\\.?\\d)`)
      await expect.poll(frontText, patient).toMatch(pattern)
    }
  }

  /** By the arrows in the bars. */
  async function goesBackToTabs() {
    while (app.stack.length > 1) await goesBack()
  }

  async function goesBack() {
    const depth = app.stack.length
    await taps('返回')
    await expect.poll(() => app.stack.length, patient).toBe(depth - 1)
  }

  async function paysInWeChat(fen: number) {
    await sees(`¥${yuan(fen)}`)
    await taps('确认支付')
    await sees('支付成功')
    await taps('返回"LumiqAPP"')
  }

  return { sees, taps, types, reads, goesBack, goesBackToTabs, paysInWeChat }
}
