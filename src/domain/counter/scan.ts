import { config } from '../../base/config'
import { device } from '../../device'
import { later, navigateTo } from '../../engine/stack'
import { toast } from '../../ui/feedback'
import { permissionAuthFunc } from '../../platform/account'

/** Asks for the camera, scans one of the platform's codes and opens its page, which reads the code itself. */
export async function scanPlatformCode(): Promise<void> {
  if (!(await permissionAuthFunc('camera'))) return
  const scanned = await device.scan({ album: false })
  if (!scanned.ok) return
  const q = scanned.value
  const isCode = (kind: string) => q.includes(`${config.BASE_URL}qrCodeVorlix/${kind}`)
  if (isCode('WelfareCard')) navigateTo('otherPages/pages/flCard/add', { q })
  else if (isCode('Shop')) navigateTo('otherPages/pages/aggregate-pay/aggregate-pay', { q })
  else later(400, () => toast('请扫码Tovani商城提供的二维码'))
}
