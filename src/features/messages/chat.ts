import { config } from '../../base/config'
import { getCustomerService, mayKnowToken, type KefuData } from '../../domain/service/service'
import { getIdentity } from '../../domain/user/identity'
import { text } from '../../platform/clean'
import { clientVal, type ApiResult } from '../../platform/request'
import { session } from '../../platform/session'

const topics = ['goods_id', 'order_id', 'order_sn', 'is_after_sale', 'after_sale_id'] as const

/** The chat's address with who is asking, and about what. */
function addressOf(base: string, kefuData: KefuData, who: { token?: string }): string {
  const values = new URLSearchParams({ ...who, client: String(clientVal()), version: config.version })
  for (const topic of topics) {
    const value = text(kefuData[topic])
    if (value && value !== '0') values.set(topic, value)
  }
  const address = new URL(base)
  // A chat site that routes by its fragment reads its query there.
  const part = address.hash.includes('?') ? 'hash' : 'search'
  address[part] += `${address[part] && '&'}${values}`
  return address.href
}

export interface Chat {
  /** Holds the token: never log or store it. Empty where the shop has no chat. */
  address: string
  /**
   * For the browser, which shows and keeps what it opens, and where people share it: there the user is a guest. Empty where the
   * chat's own address holds the token.
   */
  asGuest: string
}
const none: Chat = { address: '', asGuest: '' }

/** The chat that a page was opened for. */
export async function findChat(kefuData: KefuData): Promise<ApiResult<Chat>> {
  // First, so that somebody who is signed out is sent to sign in.
  const user = await getIdentity()
  if (user.code !== 1) return { ...user, data: none }

  let base = text(kefuData.kefu_url)
  if (!mayKnowToken(base)) {
    const { code, msg, data } = await getCustomerService(text(kefuData.shop_id) || 0, { loading: false })
    base = data.kefu_url
    if (code !== 1 || !base) return { code, msg, data: none }
    if (!mayKnowToken(base)) return { code: 0, msg: '客服暂时无法连接', data: none }
  }
  const address = addressOf(base, kefuData, { token: session.token })
  const asGuest = addressOf(base, kefuData, {})
  const holdsToken = [session.token, encodeURIComponent(session.token)].some((one) => asGuest.includes(one))
  return { code: 1, msg: '', data: { address, asGuest: holdsToken ? '' : asGuest } }
}
