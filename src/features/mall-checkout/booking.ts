import type { Fields } from '../../domain/settlement/api'
import { mobileReg } from '../../ui/patterns'
import type { Papers } from './realName'

/** Who hears about an order that isn't sent anywhere. */
export interface Carrier {
  carrier_name: string
  carrier_mobile: string
}

export function whatCarrierLacks({ carrier_name, carrier_mobile }: Carrier): string | undefined {
  if (!carrier_name.trim()) return '请填写姓名'
  if (!carrier_mobile) return '请填写手机号'
  return mobileReg.test(carrier_mobile) ? undefined : '手机号不正确'
}

/** What the buyer has typed, as fields of the order. */
export const orderDetails = (remarks: [shopId: string, remark: string][], papers: Papers): Fields => ({
  remark: remarks.length ? remarks.map(([shop_id, remark]) => ({ shop_id, remark })) : '',
  id_card: { id_card_name: papers.name, id_card_num: papers.idCard },
  id_card_url: { id_card_front: papers.faceUrl, id_card_reverse: papers.backUrl },
})
