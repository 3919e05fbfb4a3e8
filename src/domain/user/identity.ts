import { navigateTo } from '../../engine/stack'
import { post } from '../../platform/calls'
import { flag, maybe, record, text, type Clean } from '../../platform/clean'
import { myRequest, type RequestOptions } from '../../platform/request'

/** A verified real name. `num` is the whole ID number: it is kept in memory only. */
export const certificationInfo = record({
  num: text,
  name: text,
  sex: text,
  country: text,
  certificate_type: text,
  /** Photos of the ID card are on file. */
  is_card_url: flag,
})
export type CertificationInfo = Clean<typeof certificationInfo>

const identity = record({
  /** The member number. */
  sn: text,
  mobile: text,
  avatar: text,
  nickname: text,
  /** The real name is verified. */
  is_certification: flag,
  /** The wallet has a payment password. */
  is_activate: flag,
  /** Member cards pay without the password. */
  protocol_status: flag,
  certification_info: maybe(certificationInfo),
  mnp_config: record({ openid: text }),
  /** HTML that explains the real-name form. */
  copywriting: text,
})
export type Identity = Clean<typeof identity>

/** Who the user is and what they have set up. Each page asks anew; nothing of it is kept on the device. */
export const getIdentity = (options: Omit<RequestOptions, 'url' | 'as'> = {}) =>
  myRequest({ loading: false, ...options, url: 'user/info', as: identity })

/** What opens the real-name form. Without one the ID photos are required. */
export interface RealAuthData {
  /** The photos are optional. */
  cardImg?: '选填'
  /** Only the photos are asked for, of the person that `name` and `idCard` name. */
  from?: 'info'
  idCard?: string
  name?: string
  /** The opener is told `uploaded` once the photos are on file. */
  backData?: 'is_card_url'
  /** The password page opens on top of the form afterwards, not in its place. */
  is_activate?: boolean
}

const form = 'otherPages/pages/setting/realAuthentication'

/** A first verification, which leads on to the first wallet password. */
export const toRealName = () => navigateTo(form, { data: { cardImg: '选填' } })

/** For large payments, which need the ID photos of somebody verified. */
export const toIdPhotos = ({ num, name }: CertificationInfo) =>
  navigateTo(form, { data: { idCard: num, name, from: 'info' } })

/** Of an ID card: the portrait, and the emblem. */
export type Side = 'face' | 'back'

/** What the server reads on an uploaded photo; the emblem side gives neither name nor number. */
export const checkImageIdCard = (data: { img_path: string; side: Side; type?: '1' }) =>
  post('user/checkImageIdCard', data, record({ name: text, id_card: text }))
