import { onScopeDispose } from 'vue'
import { onHidden, usePage } from '../../engine/page'
import { engine, navigateTo, redirectTo, readAnew, unlessLeft } from '../../engine/stack'
import { session } from '../../platform/session'
import { unsettled, type Named, type Unsettled } from '../../platform/unsettled'
import { ask } from '../../ui/feedback'
import { asYuan } from '../../ui/format'
import { followPayments } from './follow'
import { payState } from './payment'
import { openPaid } from './routes'

/* What became of payments whose page the user has left, or that an earlier start of the app has sent. */

interface Shown {
  payment: () => Named | undefined
  isOnTop: { readonly value: boolean }
  look: () => unknown
}

/** Payments whose page is there to tell the user itself. */
const shown = new Set<Shown>()

/**
 * Says that this page tells how a payment stands for as long as it is on screen; nobody else does then. `look` is called now
 * and then: it asks the server quietly, and shows what it hears. Whoever leaves the page hears of the payment elsewhere.
 */
export function showsPayment(payment: () => Named | undefined, look: () => unknown): void {
  const one = { payment, isOnTop: usePage().isOnTop, look }
  shown.add(one)
  onHidden(() => followPayments())
  onScopeDispose(() => shown.delete(one))
}

/** What a page says for itself comes after its hand-off, and goes before that. */
const pageOf = ({ kind, key }: Named) =>
  [...shown].findLast(({ payment, isOnTop }) => {
    const told = isOnTop.value ? payment() : undefined
    return told?.kind === kind && told.key === key
  })

const paidText = ({ amount }: Unsettled) => `${Number(amount) ? `￥${asYuan(amount!)} 的` : '您的'}订单已支付`

/** Above the page on screen, or in its place where that is such a page itself. */
const openAbove: typeof navigateTo = (path, ...opening) =>
  (engine.top?.path === path ? redirectTo : navigateTo)(path, ...opening)

const openOrder = ({ kind, key, id, shop }: Unsettled) =>
  openPaid({ ...shop, from: kind, orderId: id ?? key, orderSn: key, shopId: shop?.id }, openAbove)

async function tell(one: Unsettled): Promise<void> {
  // It may be the order itself, or its list.
  readAnew()
  const answers = { cancelText: '知道了', confirmText: '查看订单' }
  if (await ask({ title: '支付成功', content: paidText(one), ...answers, everywhere: true })) openOrder(one)
}

/** No order can be paid any more by then. */
const longUnpaid = 3600_000

async function askAbout(one: Unsettled): Promise<void> {
  const page = pageOf(one)
  if (page) return void (await page.look())
  const { token } = session
  const { is } = await payState(one, { quiet: true })
  // Its page may have told the user meanwhile, or will once its code is here; or the phone is somebody else's now.
  if (!unsettled.find(one) || !engine.top?.mounted || pageOf(one) || session.token !== token) return
  if (is === 'paid' || (is === 'unpaid' && Date.now() - one.time > longUnpaid)) unsettled.clear(one)
  if (is === 'paid') void tell(one)
}

export async function askForNews(): Promise<void> {
  if (session.token) await Promise.all(unsettled.payments().map(askAbout))
}

const inDoubt = '上一笔付款没有收到结果，可能已经扣款'

/**
 * Before another order of these kinds: whether the payments before are settled, or the user goes on all the same. Nobody is
 * asked where the server says that nothing was paid, and nothing is asked twice. Whoever has left meanwhile doesn't go on.
 */
export async function mayPayAnother(...kinds: string[]): Promise<boolean> {
  const before = unsettled.payments().filter(({ kind, letsPass }) => kinds.includes(kind) && !letsPass)
  const states = await unlessLeft(Promise.all(before.map((one) => payState(one, { wordless: true }))))
  if (!states) return false
  for (const [at, one] of before.entries()) {
    const { is } = states[at]!
    const asks = is === 'paid' || is === 'unclear'
    const content = is === 'paid' ? paidText(one) : inDoubt
    const question = { title: '提示', content, cancelText: '查看订单', confirmText: '继续付款', harmful: true }
    const goesOn = !asks || (await ask(question))
    if (is === 'paid') unsettled.clear(one)
    else if (goesOn) unsettled.mark(one, 'letsPass')
    if (goesOn) continue
    openOrder(one)
    return false
  }
  return true
}
