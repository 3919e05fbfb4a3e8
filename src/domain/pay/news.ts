import { onScopeDispose } from 'vue'
import { usePage } from '../../engine/page'
import { engine, navigateTo, redirectTo } from '../../engine/stack'
import { unsettled, type Named, type Unsettled } from '../../platform/unsettled'
import { ask } from '../../ui/feedback'
import { payState } from './payment'
import { openPaid } from './routes'

/* What became of payments whose page the user has left, or that an earlier start of the app has sent. */

/** Payments whose page is there to tell the user itself. */
const shown = new Set<{ payment: Named; isOnTop: { readonly value: boolean } }>()

/** Says that this page tells how a payment stands for as long as it is on screen. */
export function showsPayment(payment: Named): void {
  const one = { payment, isOnTop: usePage().isOnTop }
  shown.add(one)
  onScopeDispose(() => shown.delete(one))
}

const isShown = ({ kind, key }: Named) =>
  [...shown].some(({ payment, isOnTop }) => isOnTop.value && payment.kind === kind && payment.key === key)

const paidText = ({ amount }: Unsettled) => `${Number(amount) ? `￥${amount} 的` : '您的'}订单已支付`

/** Above the page on screen, or in its place where that is such a page itself. */
const openAbove: typeof navigateTo = (path, ...opening) =>
  (engine.top?.path === path ? redirectTo : navigateTo)(path, ...opening)

const openOrder = ({ kind, key, id, shop }: Unsettled) =>
  openPaid({ ...shop, from: kind, orderId: id ?? key, orderSn: key, shopId: shop?.id }, openAbove)

async function tell(one: Unsettled): Promise<void> {
  const answers = { cancelText: '知道了', confirmText: '查看订单' }
  if (await ask({ title: '支付成功', content: paidText(one), ...answers, everywhere: true })) openOrder(one)
}

/** Only another try tells what became of a code or a gift. */
const payments = () => unsettled.all().filter(({ kind }) => kind !== 'code' && kind !== 'gift')

export async function askForNews(): Promise<void> {
  for (const one of payments()) {
    if (isShown(one)) continue
    const { is } = await payState(one, { unseen: true })
    // Its page may have told the user meanwhile.
    if (is !== 'paid' || !unsettled.find(one) || isShown(one)) continue
    unsettled.clear(one)
    void tell(one)
  }
}

const inDoubt = '上一笔付款没有收到结果，可能已经扣款'

/**
 * Before another order of these kinds: whether the payments before are settled, or the user goes on all the same. Nobody is
 * asked where the server says that nothing was paid.
 */
export async function mayPayAnother(...kinds: string[]): Promise<boolean> {
  for (const one of unsettled.all().filter(({ kind }) => kinds.includes(kind))) {
    const { is } = await payState(one, { quiet: true })
    if (is === 'unpaid' || (is === 'unclear' && one.letsPass)) continue
    const content = is === 'paid' ? paidText(one) : inDoubt
    const goesOn = await ask({ title: '提示', content, cancelText: '查看订单', confirmText: '继续付款' })
    if (is === 'paid') unsettled.clear(one)
    else if (goesOn) unsettled.letPass(one)
    if (goesOn) continue
    openOrder(one)
    return false
  }
  return true
}
