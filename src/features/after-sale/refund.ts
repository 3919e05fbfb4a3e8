import { usePage } from '../../engine/page'
import { redirectTo } from '../../engine/stack'
import { dataOf, type ApiResult } from '../../platform/request'
import { toast } from '../../ui/feedback'
import { toFen } from '../../ui/format'
import { useBusy } from '../../ui/useBusy'
import { uploadPhotos } from '../../domain/photos/files'
import type { Parts } from './api'

/** "（会员卡￥20+现金￥5）", of the parts above zero. */
export function partsText({ cartPrice, payPrice, smartCardPrice }: Parts): string {
  const parts = Object.entries({ 会员卡: cartPrice, 现金: payPrice, 一卡通饭卡: smartCardPrice })
    .filter(([, part]) => toFen(part) > 0)
    .map(([name, part]) => `${name}￥${part}`)
  return parts.length ? `（${parts.join('+')}）` : ''
}

type Send = (proof: { img?: string }) => Promise<ApiResult<{ after_sale_id: string }>>

/** Uploads a request's photos, sends it once, and puts the new case in the page's place. */
export function useFiling() {
  const { isOnTop, tell } = usePage<'onlinePages/pages/order/order-afterSale/apply'>()
  const { busy, once } = useBusy()
  const file = (photos: string[], send: Send) =>
    once(async () => {
      const addresses = await uploadPhotos(photos)
      // Whoever has left during the upload has thought better of it.
      if (!addresses || !isOnTop.value) return false
      const filed = await dataOf(send(addresses.length ? { img: addresses.join(',') } : {}))
      if (!filed) return false
      if (isOnTop.value) {
        redirectTo('onlinePages/pages/order/order-afterSale/detail', {
          data: { id: filed.after_sale_id, from: 'apply' },
        })
      } else {
        // Leaving hasn't called it back, and the order was read anew too early to show it.
        toast('申请已提交')
        tell('loadData')
      }
      return true
    })
  return { busy, file }
}
