import { config } from '../../base/config'
import type { PagePath } from '../../base/pageList'
import { urlOf } from '../../base/url'
import { device, type WeChatShare } from '../../device'
import { writeQuery, type Query } from '../../engine/address'
import { toast } from '../../ui/feedback'
import { clientCode, encodeForm, readAnswer, type ApiResult } from '../../platform/request'
import { session } from '../../platform/session'

/** What the server says about a shared page. */
export interface ShareInfo {
  shareTitle: string
  shareImage: string
  shareSummary: string
  /** The card's page in the mini program. */
  pages: string
  /** The web address for moments. */
  url: string
}

/**
 * Secrets that a page may have been opened with, and the marks that analytics adds. Of a coupon, which copy the user holds:
 * others are to get their own.
 */
const keptBack = new Set(
  'token socketkey access_token openid unionid mobile password _um_ssrc _um_sts couponStatus useId'.split(' '),
)

/** A page's query as others may see it. */
const shareable = (query: Query): Query =>
  JSON.parse(JSON.stringify(query, (key, value: unknown) => (keptBack.has(key) ? undefined : value)))

/** Written for a web address, or by `writeMiniQuery` for a mini program's page. */
export const queryObjectToString = (query: Query, write = writeQuery): string => write(shareable(query))

/** The id of what a page shows, from its query, or from the one record that the query consists of. */
export function getDataAwait(query: Query): string {
  const namesId = (key: string) => key.toLowerCase().includes('id')
  const entries = Object.entries(shareable(query))
  const [key, value] = entries[0] ?? ['']
  const inRecord = entries.length === 1 && !namesId(key) && value && typeof value === 'object'
  const found = (inRecord ? Object.entries(value) : entries).find(([name]) => namesId(name))
  return String(found?.[1] ?? '')
}

/** The page's texts for sharing; nothing when the server has none or can't be reached, since it shares without them. */
export async function getShareInfo(path: PagePath, extra: string): Promise<ShareInfo | undefined> {
  const answer = await device.http({
    url: `${config.BASE_URL}share/shareCommon`,
    method: 'POST',
    headers: {
      'content-type': 'application/x-www-form-urlencoded',
      version: config.version,
      token: session.token,
    },
    body: encodeForm({ pages: `/${path}`, client: clientCode(), ...(extra && { extra }) }),
    timeout: 60_000,
  })
  if (!answer.ok) return undefined
  const { code, data } = readAnswer(answer.value.text) as ApiResult<ShareInfo>
  return code === 1 ? data : undefined
}

export async function appShare(content: WeChatShare): Promise<void> {
  const outcome = await device.wechat.share(content)
  if (!outcome.ok && outcome.reason !== 'cancelled') toast('分享失败，请重试')
}

/** Saves a poster to the album. Only the platform itself learns who is signed in. */
export async function appShareImageDownLoad(address: string): Promise<void> {
  const isOurs = urlOf(address)?.origin === new URL(config.BASE_URL).origin
  const picture = await device.files.download(address, isOurs ? { version: config.version, token: session.token } : {})
  if (!picture.ok || picture.value.status !== 200) return toast('下载图片失败，请重试')
  const saved = await device.files.saveToAlbum(picture.value.path)
  toast(saved.ok ? '分享海报已保存到相册' : '保存图片失败')
}
