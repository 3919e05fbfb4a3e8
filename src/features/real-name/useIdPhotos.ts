import { reactive } from 'vue'
import { chooseImage, uploadFailed, uploadImage } from '../../domain/photos/files'
import { checkImageIdCard, type Side } from '../../domain/user/identity'
import { permissionAuthFunc } from '../../platform/permission'
import { record, text } from '../../platform/clean'
import { dataOf } from '../../platform/request'
import { toast, underLoadingSign } from '../../ui/feedback'

const resized = '?x-oss-process=image/resize,h_500,m_lfit'

/** The two photos of an ID card. `accepts` hears what was read on the portrait side; its no drops both photos. */
export function useIdPhotos(accepts: (read: { name: string; id_card: string }) => boolean) {
  const urls = reactive({ face: '', back: '' })
  const running = new Set<Promise<boolean>>()

  async function uploadCard(path: string): Promise<string> {
    const { code, msg, data } = await underLoadingSign(uploadImage(path), '上传中')
    const { uri } = record({ uri: text })(data)
    if (code === 1 && uri) return uri + resized
    toast((code !== 1 && msg) || uploadFailed)
    return ''
  }

  /** A photo stays only when the server has read it, so it goes too when no answer comes. */
  async function checkImage(side: Side, url: string): Promise<boolean> {
    const isCurrent = () => urls[side] === url
    let read
    try {
      read = await dataOf(checkImageIdCard({ img_path: url, side }))
    } finally {
      if (!read && isCurrent()) urls[side] = ''
    }
    if (!read) return false
    if (side === 'back' || !isCurrent() || accepts(read)) return true
    urls.face = urls.back = ''
    return false
  }

  async function take(side: Side, path: string): Promise<boolean> {
    const url = await uploadCard(path)
    if (!url) return false
    urls[side] = url
    return checkImage(side, url)
  }

  async function openImage(side: Side): Promise<void> {
    if (!(await permissionAuthFunc('photoLibray'))) return
    const [path] = await chooseImage(1, ['album', 'camera'])
    if (!path) return
    const taking = take(side, path)
    running.add(taking)
    await taking.finally(() => running.delete(taking))
  }

  /** Waits for the photos that are still on their way; false when one of them was turned down. */
  const checked = async () => (await Promise.all(running)).every(Boolean)

  return { urls, openImage, checked }
}
