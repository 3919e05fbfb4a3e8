import { post, read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { flag, id, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

export const logout = () => myRequest({ url: 'account/logout', method: 'POST', redirect: false })

export const setInfo = (field: 'avatar' | 'nickname', value: string) => change('user/setInfo', { field, value })

/** For a code that went to the account's own number. */
export const checkMobileCode = (verification_code: string, message_key: string) =>
  post('account/checkMobileCode', { verification_code, message_key })

export const newMobileKey = 'BDSJHM'
export const modifyMobile = (mobile: string, verification_code: string) =>
  change('account/modifyMobile', { mobile, message_key: newMobileKey, verification_code })

export const modifyPassword = (password: string, password_confirm: string) =>
  change('account/modifyPassword', { password, password_confirm })

/** `is_check` is 0 when nothing stands in the way. */
export const logoutAccountCheck = () =>
  readByPost('account/logoutAccountCheck', {}, record({ logout_content: text, is_check: num }))

export const checkVerificationCode = (verification_code: string) =>
  post('account/checkVerificationCode', { verification_code })

/** Deletes the account. */
export const logoutAccount = () => change('account/logoutAccount')

export const setNoticeConfig = (isOn: boolean) =>
  readByPost(
    'notice/setNoticeConfig',
    { is_notice: Number(isOn), is_sound: 0, is_vibration: 0 },
    record({ is_notice: flag }),
  )

export const userFeedback = (feedback: { question_txt: string; contact_number: string; img_list: string[] }) =>
  change('user/userFeedback', feedback)

/** An entry's `content` is the id of its article. */
export const getAbout = () => read('index/about', {}, list(record({ title: text, content: id })))

/** `doc` is HTML that tells what is new. */
const release = record({ version: text, download: text, doc: text })
export type Release = Clean<typeof release>

export const getReleases = () => read('index/appConfig', {}, record({ android: release, ios: release }))
