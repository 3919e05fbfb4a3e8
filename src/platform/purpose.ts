import { device, type Device } from '../device'
import { feedback } from '../ui/feedback'

/** Apart from the others, which the start doesn't need. */
export const locationPurpose = { title: '位置权限使用说明', text: '根据您的位置信息为您推荐周边的生活服务' }

/** True when the permission is granted. While the system asks the user, a notice over the page says what it is for. */
export async function askPermission(
  name: Parameters<Device['permission']['ask']>[0],
  purpose = locationPurpose,
): Promise<boolean> {
  // The system answers soon when the user has decided before.
  const timer = setTimeout(() => (feedback.purpose = purpose), 250)
  try {
    return await device.permission.ask(name)
  } finally {
    clearTimeout(timer)
    feedback.purpose = undefined
  }
}
