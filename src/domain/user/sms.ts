import { myRequest } from '../../platform/request'

/** The `key` names what the code is for. */
export const sendSms = (mobile: string, key = '') =>
  myRequest({ url: 'sms/send', method: 'POST', data: { mobile, key } })

/** Whether this is the code that was sent to the number under that key. */
export const checkMobileCode = (mobile: string, verification_code: string, message_key: string) =>
  myRequest({ url: 'account/checkMobileCode', method: 'POST', data: { mobile, verification_code, message_key } })
