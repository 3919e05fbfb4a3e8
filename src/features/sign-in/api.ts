import { config } from '../../base/config'
import { device } from '../../device'
import { read, readByPost } from '../../platform/calls'
import { record, text, type Clean } from '../../platform/clean'
import { loadCode, myRequest } from '../../platform/request'
import { useCommonStore } from '../../platform/invitation'
import { underLoadingSign } from '../../ui/feedback'

/** Who invited the user. A shared link can say anything else too, such as who is to be signed in. */
const inviteFields = ['agent', 't', 'shopId']
const invite = () =>
  Object.fromEntries(
    Object.entries(useCommonStore().inviteCodeData ?? {}).filter(([key]) => inviteFields.includes(key)),
  )

const signedIn = record({
  token: text,
  socket_key: text,
  /** With a refused password: "ImageVerify" wants the digits of a picture next, "verify_code_error" got wrong ones. */
  verify: text,
})

async function signIn(
  url: string,
  fields: Record<string, string | undefined>,
  { invited = true, loading = true } = {},
) {
  const data = { ...fields, ...(invited && invite()) }
  const answer = await myRequest({ url, method: 'POST', data, loading, as: signedIn, forGuests: true })
  return answer.code === 1 && !answer.data.token ? { ...answer, code: 0, msg: '登录失败，请重试' } : answer
}

const pushId = () => device.storage.get('registerID') ?? ''

export const smsLogin = (mobile: string, code: string) =>
  signIn('account/smsLogin', { mobile, code, push_id: pushId() })

export async function passwordLogin(mobile: string, password: string, img_code: string) {
  const { rsaEncrypt } = await loadCode(import('../../platform/signing'))
  const { deviceId } = device.system()
  const encrypted = rsaEncrypt(password, config.passwordPublicKey)
  return signIn('account/login', {
    mobile,
    password: encrypted,
    push_id: pushId(),
    device_id: deviceId,
    img_code,
  })
}

/** Each call names a new picture. */
export const captchaAddress = () =>
  `${config.BASE_URL}file/imageVerificationCode?a=${Date.now()}&&device_id=${device.system().deviceId}`

/** An answer's `msg` where a WeChat or Apple account has no mobile number yet. */
export const needsMobile = 'bind_mobile'

interface Proof {
  mobile: string
  verification_code: string
}

export const weixinLogin = (account: { openid?: string; access_token?: string }, proof?: Proof) =>
  signIn('account/uinAppLogin', {
    openid: account.openid,
    access_token: account.access_token,
    ...proof,
    push_id: pushId(),
  })

/** The first sign-in, before a number is bound, takes no invite along. */
export const appleLogin = (openid = '', proof: Proof = { mobile: '', verification_code: '' }) =>
  signIn(
    'account/iosAppLogin',
    { openid, nickname: '', ...proof, push_id: pushId() },
    { invited: Boolean(proof.mobile) },
  )

/** A WeChat account as its web authorisation tells it. */
const webAccount = record({ unionid: text, nickname: text, headimgurl: text, openid: text })
export type WebAccount = Clean<typeof webAccount>

/** Read as what a guest may see, since a sign-in kept on the phone may have expired: the next step then goes without it, too. */
export const getUnionId = (code: string) => underLoadingSign(readByPost('account/getUnionId', { code }, webAccount))

export const oaLogin = (account: WebAccount, { mobile, verification_code }: Proof) =>
  signIn('account/oaLogin', {
    mobile,
    verification_code,
    unionid: account.unionid,
    nickname: account.nickname,
    headimgurl: account.headimgurl,
    openid: account.openid,
  })

/** What the SMS codes are for that prove a number to be bound. */
export const messageKey = 'TOBSWE'

/** Signs in again through WeChat, with the number that was just checked. */
export function authLogin(code: string, user_mobile: string) {
  const shop_id = device.storage.get('shop_id')
  return signIn('account/authLogin', { code, user_mobile, ...(shop_id && { shop_id }) }, { loading: false })
}

const agreements = record({ privacy_protocol: text, reg_protocol: text })
export type Agreements = Clean<typeof agreements>
export const getAgreements = () => read('index/config', {}, agreements)

const downloads = record({ ios: record({ download: text }), android: record({ download: text }) })
export type Downloads = Clean<typeof downloads>
export const getDownloads = (type: 'user' | 'shop') =>
  myRequest({ url: 'index/appConfig', data: { type }, as: downloads, forGuests: true })
