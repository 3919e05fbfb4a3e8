import { myRequest } from '../../platform/request'

/** The `key` names what the code is for. */
export const sendSms = (mobile: string, key = '') =>
  myRequest({ url: 'sms/send', method: 'POST', data: { mobile, key } })
