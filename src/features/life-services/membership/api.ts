import { keyed, list, record, text } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'

const vipChannel = record({ channel_code: text, channel_icon: text, channel_name: text, name_desc: text })

/** The channels by the title of their group. */
export const getVipChannels = () => myRequest({ url: 'ruziva/vipcard', as: keyed(list(vipChannel)), loading: false })

/** `key` and `lv` are the key and the vector with which this shop encrypts its payments. */
const partnerShop = record({ url: text, key: text, lv: text })

export const getPartnerShop = (code: string, openid: string) =>
  myRequest({ url: 'ruziva/index', method: 'POST', data: { code, openid }, as: partnerShop, loading: false })
