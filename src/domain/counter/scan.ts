import { config } from '../../base/config'
import { device } from '../../device'
import { later, navigateTo } from '../../engine/stack'
import { toast } from '../../ui/feedback'
import { permissionAuthFunc } from '../../platform/permission'

/**
 * The query of one of the platform's printed codes; nothing where the text is no such code. Whatever is wrapped around
 * our address has no say in it.
 */
export function codeQuery(text: string, kind: 'Shop' | 'WelfareCard'): string | undefined {
  const at = text.indexOf(`${config.BASE_URL}qrCodeVorlix/${kind}`)
  return at < 0 ? undefined : (text.slice(at).split('?')[1] ?? '')
}

/** Asks for the camera, scans one of the platform's codes and opens its page, which reads the code itself. */
export async function scanPlatformCode({ album = false } = {}): Promise<void> {
  if (!(await permissionAuthFunc('camera'))) return
  const scanned = await device.scan({ album })
  if (!scanned.ok) return
  const q = scanned.value
  if (codeQuery(q, 'WelfareCard') !== undefined) navigateTo('otherPages/pages/flCard/add', { q })
  else if (codeQuery(q, 'Shop') !== undefined) navigateTo('otherPages/pages/aggregate-pay/aggregate-pay', { q })
  else later(400, () => toast('请扫描Tovani商城提供的二维码'))
}

/** The text of a welfare card's code, from the camera or a picture. Without one the user is told what to scan. */
export async function scanWelfareCard(): Promise<string | undefined> {
  const scanned = await device.scan({ album: true })
  if (scanned.ok && codeQuery(scanned.value, 'WelfareCard') !== undefined) return scanned.value
  later(400, () => toast('请扫描Tovani商城提供的福利卡'))
  return undefined
}
