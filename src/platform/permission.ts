import { askPermission, locationPurpose } from './purpose'

const purposes = {
  location: locationPurpose,
  camera: { title: '相册/摄像头使用权限说明', text: '实现您扫码、拍摄、录视频等功能' },
  photoLibray: { title: '相册使用权限说明', text: '实现您选择相册图片等功能' },
  call_phone: { title: '拨打电话权限使用说明', text: '方便您联系商家，会用到拨打电话的功能' },
}

/** True when the permission is granted; the user reads what it is for. */
export const permissionAuthFunc = (
  name: keyof typeof purposes,
  text = purposes[name].text,
  title = purposes[name].title,
): Promise<boolean> => askPermission(name, { title, text })
