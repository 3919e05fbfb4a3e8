import { watch } from 'vue'
import { device } from '../device'
import type { Address, Query } from '../engine/address'
import { isFramed, isGuest } from '../engine/host'
import { engine, homePath, later, onAppEnd } from '../engine/stack'
import { beginLaunch, enter, hasConsent, isStandalone, knowsSomebody } from '../platform/entry'
import { session } from '../platform/session'
import { decodeScene, useCommonStore } from '../platform/invitation'
import { config } from '../base/config'
import { patiently } from '../ui/lazily'

export async function launch(target?: Address): Promise<void> {
  const finish = beginLaunch()
  closeSplashOnceDrawn()
  // An address can have a query before its "#" and one after it, which is the page's.
  const query = target?.query ?? {}
  const { token, scene } = { ...query, ...device.app.launchQuery() }
  if (scene) useCommonStore().saveInviteCode(decodeScene(scene))
  if (!isStandalone(target)) {
    // What a page has is kept for a reload, which must not sign in once more.
    delete query.token
    if (token && token !== session.token) await takeToken(String(token))
  } else if (isFramed()) await takeHost(target.query)
  watchTheDoor()
  enter(target)
  finish()
}

/** The app proper begins with its first page after the consent, also when a standalone page has led there. */
function watchTheDoor(): void {
  const stop = watch(
    () => engine.top,
    (top) => {
      if (!top || top.window.standalone) return
      // The page around a frame speaks for a page that stands alone, not for the whole app.
      if (isFramed()) session.token = ''
      if (hasConsent()) {
        stop()
        // Measuring the screen would hold up what is being drawn on it.
        later(0, () => device.storage.set('systemInfo', device.system()))
        if (!config.isMiniProgram) startServices()
      } else if (top.window.tab) enter(top)
    },
  )
  onAppEnd(stop)
}

/** The socket and push messages come after the first page: it shares the network with nobody. */
const startServices = () => later(1000, async () => (await patiently(() => import('./services'))).startServices())

/**
 * The splash screen gives way to a page, not to an empty frame; unless the page's code doesn't come. The home page closes
 * it itself, when it has something to show.
 */
function closeSplashOnceDrawn(): void {
  const close = () => {
    stop()
    device.app.closeSplash()
  }
  const stop = watch(
    () => engine.top?.mounted && engine.top.path !== homePath,
    (drawn) => drawn && close(),
  )
  later(3000, close)
}

/** A page in a frame has no sign-in, version or phone of its own: the page that holds the frame names them. */
async function takeHost(query: Query): Promise<void> {
  const { token, version, client } = { ...query, ...(query.data as Query) } as Record<string, string | undefined>
  session.token = token ?? ''
  config.phone = { ...config.phone, platform: Number(client) === 3 ? 'ios' : 'android' }
  // The start has asked for the app's own version, which answers first.
  await device.app.version()
  config.version = version ?? config.version
}

async function takeToken(token: string): Promise<void> {
  // WeChat opens the mini program, and nobody else.
  if (config.isMiniProgram && !knowsSomebody()) session.token = token
  else if (!isGuest()) {
    // Few starts need this code. Where it doesn't come, whoever was here stays.
    const signIn = await import('../platform/signIn').catch(() => undefined)
    await signIn?.takeLinkedSignIn(token)
  }
}
