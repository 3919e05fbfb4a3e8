import { device } from '../device'
import { toast } from '../ui/feedback'

export async function toCopy(text: string): Promise<void> {
  device.vibrate()
  const { ok } = await device.clipboard.write(text)
  toast(ok ? '复制成功' : '复制失败')
}
