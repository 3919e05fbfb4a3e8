import { flag, id, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

const post = (url: string, data?: Record<string, unknown>) => myRequest({ url, method: 'POST', data })

export const logout = () => myRequest({ url: 'account/logout', method: 'POST', redirect: false })

export const setInfo = (field: 'avatar' | 'nickname', value: string) => post('user/setInfo', { field, value })

/** For a code that went to the account's own number. */
export const checkMobileCode = (verification_code: string, message_key: string) =>
  post('account/checkMobileCode', { verification_code, message_key })

export const newMobileKey = 'BDSJHM'
export const modifyMobile = (mobile: string, verification_code: string) =>
  post('account/modifyMobile', { mobile, message_key: newMobileKey, verification_code })

export const modifyPassword = (password: string, password_confirm: string) =>
  post('account/modifyPassword', { password, password_confirm })

/** `is_check` is 0 when nothing stands in the way. */
export const logoutAccountCheck = () =>
  myRequest({
    url: 'account/logoutAccountCheck',
    method: 'POST',
    loading: false,
    as: record({ logout_content: text, is_check: num }),
  })

export const checkVerificationCode = (verification_code: string) =>
  post('account/checkVerificationCode', { verification_code })

/** Deletes the account. */
export const logoutAccount = () => post('account/logoutAccount')

export const setNoticeConfig = (isOn: boolean) =>
  myRequest({
    url: 'notice/setNoticeConfig',
    method: 'POST',
    data: { is_notice: Number(isOn), is_sound: 0, is_vibration: 0 },
    loading: false,
    as: record({ is_notice: flag }),
  })

export const userFeedback = (feedback: { question_txt: string; contact_number: string; img_list: string[] }) =>
  post('user/userFeedback', feedback)

/** An entry's `content` is the id of its article. */
export const getAbout = () =>
  myRequest({ url: 'index/about', loading: false, as: list(record({ title: text, content: id })) })

/** `doc` is HTML that tells what is new. */
const release = record({ version: text, download: text, doc: text })
export type Release = Clean<typeof release>

export const getReleases = () =>
  myRequest({ url: 'index/appConfig', loading: false, as: record({ android: release, ios: release }) })
