import { device } from '../device'
import { followPayments, restFromPayments } from '../domain/pay/follow'
import { isTabPath, later, onAppEnd } from '../engine/stack'
import { startPush } from '../platform/push'
import { socket } from '../platform/socket'
import { dragByMouse } from '../ui/mouseDrag'
import nothing from '../ui/pictures/nothing.svg?no-inline'
import { pageList, type PagePath } from '../base/pageList'
import { loadPage } from './pages'

/** One page after the other, or on a slow line the one that the user opens meanwhile waits for all of them. */
let ahead = Promise.resolve<unknown>(undefined)
const fetchAhead = (path: PagePath) => void (ahead = ahead.then(() => loadPage(path)).catch(() => undefined))

const longAbsence = 60_000

/** What runs beside the pages. */
export function startServices(): void {
  // A connection can die without a word while the phone sleeps, or changes its network.
  let leftAt = Date.now()
  const connect = (inFront: boolean) => {
    if (inFront) socket.init(Date.now() - leftAt > longAbsence)
    else leftAt = Date.now()
  }
  // The user may have paid in another app.
  const hearOfPayments = (inFront: boolean) => (inFront ? followPayments() : restFromPayments())
  connect(true)
  hearOfPayments(true)
  onAppEnd(device.app.onFront(connect))
  onAppEnd(device.app.onFront(hearOfPayments))
  // Also when it goes: the connection wouldn't tell for minutes that it is dead.
  onAppEnd(device.network.onChange(() => socket.init(true)))
  startPush()
  onAppEnd(dragByMouse())
  void keepFiles().catch(console.warn)
  // The other tabs open at once then; without a connection they fetch their code when they open.
  for (const path of (Object.keys(pageList) as PagePath[]).filter(isTabPath)) fetchAhead(path)
  // Without a connection the app could ask nothing.
  void import('../ui/Questions.vue').catch(() => undefined)
  // Most visits lead to goods.
  later(3000, () => fetchAhead('onlinePages/pages/velmoraShop/detail'))
}

/** The app's files stay on the phone, so that it starts without a network. Only a build has such files. */
async function keepFiles(): Promise<void> {
  const code = document.querySelector<HTMLScriptElement>('#code')?.src
  if (!code || !('serviceWorker' in navigator)) return
  navigator.serviceWorker.addEventListener('controllerchange', () => later(5000, keepLoaded))
  await navigator.serviceWorker.register(new URL(`../sw.js?${code.split('/').at(-1)}`, code))
}

/** What came before the service worker did has passed it by. A start without a network shows the picture. */
function keepLoaded(): void {
  const loaded = performance.getEntriesByType('resource').map((file) => file.name)
  for (const file of [nothing, ...loaded]) if (file.includes('assets/')) void fetch(file).catch(() => undefined)
}
