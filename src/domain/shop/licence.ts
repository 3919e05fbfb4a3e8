import { config } from '../../base/config'
import { myRequest } from '../../platform/request'
import { session } from '../../platform/session'

/** A picture can't send headers, so its address carries the token: show it without a referrer, and never log it. */
export const newCaptchaAddress = (): string =>
  `${config.BASE_URL}file/imageVerificationCode?a=${Date.now()}&&token=${encodeURIComponent(session.token)}`

export const checkCaptcha = (code: string) =>
  myRequest({ url: 'file/checkImageVerificationCode', method: 'POST', data: { code } })
