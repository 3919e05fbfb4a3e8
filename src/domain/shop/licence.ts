import { config } from '../../base/config'
import { post } from '../../platform/calls'
import { session } from '../../platform/session'

/** A picture can't send headers, so its address carries the token: show it without a referrer, and never log it. */
export const newCaptchaAddress = (): string =>
  `${config.BASE_URL}file/imageVerificationCode?a=${Date.now()}&&token=${encodeURIComponent(session.token)}`

export const checkCaptcha = (code: string) => post('file/checkImageVerificationCode', { code })
