import { config, isListed } from '../../base/config'
import { device } from '../../device'
import { navigateTo, unlessLeft } from '../../engine/stack'
import { toast } from '../../ui/feedback'
import { openWeb } from '../web/links'
import { flag, record, text, type Clean } from '../../platform/clean'
import { dial } from '../../platform/otherApps'
import { dataOf, myRequest } from '../../platform/request'

/** A merchant's service; the shop id 0 is the platform's own. */
const customerService = record({
  /** There is an online chat. */
  is_kefu: flag,
  kefu_url: text,
  /** The merchant's service page on the web is `url` followed by `h5_key`. */
  url: text,
  h5_key: text,
  mobile: text,
  shop: record({ h5_key: text }),
})

/** What the chat page is told about the talk. */
export interface KefuData {
  /** "0" is the platform. */
  shop_id?: number | string
  goods_id?: number | string
  order_sn?: string
  order_id?: number | string
  order_type?: number
  is_after_sale?: number
  after_sale_id?: number | string
  order_goodstype?: number | string
  /** A chat address to use without asking the server. */
  kefu_url?: string
}

export const getCustomerService = (shopId: number | string, { loading = true } = {}) =>
  myRequest({
    url: 'shop/getShopCustomerService',
    data: { shop_id: shopId },
    loading,
    as: customerService,
    forGuests: true,
  })

export const chatOf = (service?: Clean<typeof customerService>): string => (service?.is_kefu ? service.kefu_url : '')

/** The address of a merchant's chat, or the empty text where there is none. */
export async function isBusinessKf(shopId: number | string): Promise<string> {
  return chatOf(await dataOf(getCustomerService(shopId)))
}

export function toKefuPage(data: KefuData): void {
  if (data.shop_id) navigateTo('otherPages/pages/chat/transfer_kefu', { data })
}

/** Opens a merchant's service page (1) or calls the merchant (2), also where there is no such page. */
export async function loadService(shopId: number | string, way: 1 | 2 = 1): Promise<void> {
  const service = await unlessLeft(dataOf(getCustomerService(shopId)))
  if (!service) return
  if (way === 1 && service.url) openWeb(service.url + service.h5_key)
  else if (service.mobile) await dial(service.mobile)
  else if (way === 1) toast('当前商家未开通客服功能')
}

export const contactShop = loadService

/** Opens the platform's chat inside WeChat. */
export async function openWXServier(): Promise<void> {
  const service = await dataOf(
    myRequest<{ customer_service_link: string; enterprise_id: string }>({ url: 'setting/getPlatformCustomerService' }),
  )
  if (!service) return
  const chat = { url: service.customer_service_link, corpid: service.enterprise_id }
  const outcome = await device.wechat.openServiceChat(chat)
  if (outcome.ok) return
  if (outcome.reason === 'notInstalled') toast('请安装微信客户端后重试')
  else if (outcome.reason === 'unsupported') toast('当前环境不支持微信操作')
}

/** Chat addresses arrive in queries, and only the operator's own chat sites may learn who is signed in. */
export function mayKnowToken(address: string): boolean {
  return isListed(address, config.chatOrigins)
}
