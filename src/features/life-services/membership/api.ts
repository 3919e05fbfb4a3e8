import { read, readByPost } from '../../../platform/calls'
import { keyed, list, record, text } from '../../../platform/clean'

const vipChannel = record({ channel_code: text, channel_icon: text, channel_name: text, name_desc: text })

/** The channels by the title of their group. */
export const getVipChannels = () => read('ruziva/vipcard', {}, keyed(list(vipChannel)))

/** `key` and `lv` are the key and the vector with which this shop encrypts its payments. */
const partnerShop = record({ url: text, key: text, lv: text })

export const getPartnerShop = (code: string, openid: string) =>
  readByPost('ruziva/index', { code, openid }, partnerShop)
