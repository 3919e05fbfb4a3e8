import { device } from '../device'
import { feedback } from '../ui/feedback'

const purposes = {
  location: { title: '位置权限使用说明', text: '根据您的位置信息为您推荐周边的生活服务' },
  camera: { title: '相册/摄像头使用权限说明', text: '实现您扫码、拍摄、录视频等功能' },
  photoLibray: { title: '相册使用权限说明', text: '实现您选择相册图片等功能' },
  call_phone: { title: '拨打电话权限使用说明', text: '方便您联系商家，会用到拨打电话的功能' },
}

/** True when the permission is granted. While the system asks the user, a notice over the page says what it is for. */
export async function permissionAuthFunc(
  name: keyof typeof purposes,
  text = purposes[name].text,
  title = purposes[name].title,
): Promise<boolean> {
  // The system answers soon when the user has decided before.
  const timer = setTimeout(() => (feedback.purpose = { title, text }), 250)
  try {
    return await device.permission.ask(name)
  } finally {
    clearTimeout(timer)
    feedback.purpose = undefined
  }
}
