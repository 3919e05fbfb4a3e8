import { post } from '../../platform/calls'

/** The `key` names what the code is for. */
export const sendSms = (mobile: string, key = '') => post('sms/send', { mobile, key })

/** Whether this is the code that was sent to the number under that key. */
export const checkMobileCode = (mobile: string, verification_code: string, message_key: string) =>
  post('account/checkMobileCode', { mobile, verification_code, message_key })
