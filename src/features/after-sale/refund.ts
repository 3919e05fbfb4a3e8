import { CaseStatus } from '../../domain/order/cases'
import { getOrder } from '../../domain/order/detail'
import { uploadPhotos } from '../../domain/photos/files'
import { usePage } from '../../engine/page'
import { redirectTo, unlessLeft } from '../../engine/stack'
import { dataOrEnd, done, neverTwice, quietly, type Change } from '../../platform/change'
import { toast } from '../../ui/feedback'
import { toFen } from '../../ui/format'
import { forGood, useBusy } from '../../ui/useBusy'
import { getCase, type AfterSale, type Parts, type Proof, type Subject } from './api'

/** "（会员卡￥20+现金￥5）", of the parts above zero. */
export function partsText({ cartPrice, payPrice, smartCardPrice }: Parts): string {
  const parts = Object.entries({ 会员卡: cartPrice, 现金: payPrice, 一卡通饭卡: smartCardPrice })
    .filter(([, part]) => toFen(part) > 0)
    .map(([name, part]) => `${name}￥${part}`)
  return parts.length ? `（${parts.join('+')}）` : ''
}

interface Request extends Subject {
  codes?: string[]
  reason: string
}

/** The case that a request has opened, though its answer was lost. Other goods and codes of the order have their own. */
async function openedCase({ order_id, item_id, codes, reason }: Request) {
  const order = await dataOrEnd(getOrder(order_id))
  const asked = codes
    ? order.officcode_list.find(({ officcode }) => codes.includes(officcode))
    : item_id
      ? order.order_goods.find((line) => line.item_id === item_id)
      : order
  const after_sale_id = asked?.AfterSaleinfo_id || (asked && 'aftersale_id' in asked && asked.aftersale_id)
  if (!after_sale_id) return undefined
  // An earlier one may have ended, or be another phone's.
  const { status, refund_reason } = await dataOrEnd(quietly(() => getCase(after_sale_id)))
  return status === CaseStatus.asked && refund_reason === reason ? { after_sale_id } : undefined
}

/** Whether a case was cancelled, though the answer was lost: its order no longer names it, nor one that the merchant refused. */
export async function isCancelled({ id, order_id }: AfterSale): Promise<boolean> {
  const { code, data } = await getCase(id)
  if (code === 1 && (data.status === CaseStatus.refused || data.status === CaseStatus.parcelRefused)) return false
  const order = await dataOrEnd(quietly(() => getOrder(order_id)))
  const cases = [order, ...order.order_goods, ...order.officcode_list]
  return !cases.some((one) => one.AfterSaleinfo_id === id || ('aftersale_id' in one && one.aftersale_id === id))
}

/** Uploads a request's photos, sends it once, and puts the new case in the page's place. */
export function useFiling<R extends Request>(
  send: (request: R, proof: Proof) => Promise<Change<{ after_sale_id: string }>>,
) {
  const { isOnTop, whenOnTop, tell } = usePage<'onlinePages/pages/order/order-afterSale/apply'>()
  const { busy, once } = useBusy()
  let proof: Proof = {}
  const sendOnce = neverTwice((request: R) => send(request, proof), openedCase)
  const file = (request: R, photos: string[] = []) =>
    once(async () => {
      // Whoever has left during the upload has thought better of it.
      const addresses = await unlessLeft(uploadPhotos(photos))
      if (!addresses) return
      proof = addresses.length ? { img: addresses.join(',') } : {}
      const filed = await done(sendOnce(request))
      if (!filed) return
      if (!isOnTop.value) {
        // Leaving hasn't called it back, and the order was read anew too early to show it.
        toast('申请已提交')
        tell('loadData')
      }
      const data = { id: filed.after_sale_id, from: 'apply' } as const
      whenOnTop(() => redirectTo('onlinePages/pages/order/order-afterSale/detail', { data }))
      return forGood
    })
  return { busy, file }
}
