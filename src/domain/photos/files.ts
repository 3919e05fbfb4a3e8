import { config } from '../../base/config'
import { device } from '../../device'
import { engine, openFor, unlessLeft } from '../../engine/stack'
import { actOnCode } from '../../platform/answerCodes'
import { record, text } from '../../platform/clean'
import { clientCode, endWithoutAnswer, NoAnswer, readAnswer, type ApiResult } from '../../platform/request'
import { session } from '../../platform/session'
import { toast, underLoadingSign } from '../../ui/feedback'

type Source = 'album' | 'camera'
/** More fields of an upload; a `token`, `client` or `version` among them counts instead of the app's own. */
type Extra = Record<string, string | number>

/** The paths of the pictures that the user picks; none when the user closes the picker. */
export async function chooseImage(count: number, source: Source | Source[], onMore?: () => void): Promise<string[]> {
  const picked = await device.files.pickPictures({ count, from: [source].flat(), onMore })
  return picked.ok ? picked.value.map((picture) => picture.path) : []
}

/**
 * The `base_uri` of a picture that the user picks, cuts and stores. The picker opens by the tap itself: after the page's
 * code has been fetched, some browsers don't let it open any more.
 */
export async function pickAndCrop(page: 'pages/my/cropper' | 'pages/my/idCropper'): Promise<string | undefined> {
  const picked = await unlessLeft(chooseImage(1, ['album', 'camera']))
  return picked?.[0] && openFor('uplaodCard', page, { select: 1, selectImgSrc: picked[0] })
}

export interface StoredPicture {
  /** The picture's address. */
  uri: string
  base_uri: string
}

/** A camera's original is several MB, which a slow line takes minutes for. This is sharp enough to read an ID card. */
async function lighter(path: string): Promise<string> {
  const picture = await device.files.compress(path, { maxSide: 2000 })
  return picture.ok ? picture.value.path : path
}

/** Stores a picture of the device on the platform. */
export async function uploadImage(filePath: string, extra: Extra = {}): Promise<ApiResult<StoredPicture>> {
  const url = 'file/formImage'
  const { client = '', token = session.token, version = config.version } = extra
  const fields = { file: filePath, ...extra, client: client || clientCode() }
  const askedBy = engine.top
  const answer = await device.files.upload({
    url: config.BASE_URL + url,
    file: await lighter(filePath),
    name: 'file',
    fields: Object.fromEntries(Object.entries(fields).map(([key, value]) => [key, String(value)])),
    headers: { token: String(token), version: String(version) },
  })
  if (!answer.ok) return endWithoutAnswer(url)
  // A form sends its photos first, so nothing else would tell of a sign-in that has expired. A page with a
  // `token` of its own can't take the one that follows.
  return actOnCode(readAnswer(answer.value) as ApiResult<StoredPicture>, {
    token: String(token),
    askedBy,
    redirect: !extra.token,
  })
}

async function addressOf(path: string, extra: Extra | undefined, form: keyof StoredPicture): Promise<string> {
  try {
    const { code, data } = await uploadImage(path, extra)
    const stored = record({ uri: text, base_uri: text })(data)
    return code === 1 && stored.uri ? stored[form] || stored.uri : ''
  } catch (error) {
    if (error instanceof NoAnswer) return ''
    throw error
  }
}

export const uploadFailed = '图片上传失败，请重试'

/**
 * Stores all of a form's pictures and answers with their addresses, in order; with nothing when one has failed, and says
 * so. A few endpoints want the address in its `base_uri` form.
 */
export async function uploadPhotos(
  paths: readonly string[],
  extra?: Extra,
  form: keyof StoredPicture = 'uri',
): Promise<string[] | undefined> {
  if (!paths.length) return []
  const stored = Promise.all(paths.map((path) => addressOf(path, extra, form)))
  const addresses = await underLoadingSign(stored, '上传中')
  if (addresses.every(Boolean)) return addresses
  toast(uploadFailed)
  return undefined
}

/** The square at a picture's top left, compressed; the picture itself where that fails. */
export async function compressionImage(path: string): Promise<string> {
  const picture = await device.files.compress(path)
  if (!picture.ok) return path
  const side = Math.min(picture.value.width ?? 0, picture.value.height ?? 0)
  const square = await device.files.crop(picture.value.path, { x: 0, y: 0, width: side, height: side })
  return square.ok ? square.value.path : path
}
