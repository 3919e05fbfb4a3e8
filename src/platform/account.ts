import { device } from '../device'
import { record, text } from './clean'
import { decodeScene, readScene } from './common'
import { feedback } from '../ui/feedback'
import { myRequest, notTheApi } from './request'
import { session } from './session'
import { answerOfWeChat } from './wechat'

/** Whether somebody is signed in and the server still accepts it. */
export async function checkData(loading = true, redirect = true): Promise<boolean> {
  const { token } = session
  if (!token) return false
  const { code } = await myRequest({ url: 'user/checkToken', method: 'POST', loading, redirect })
  // A missing mobile number, a stopped service or a gateway's error page says nothing against the sign-in.
  const refused = ![1, 4002, 5000, notTheApi].includes(code)
  if (refused && session.token === token) session.token = ''
  return code === 1
}

/** What the scanned code that opened a page says, such as its `shop_id`. */
export const scanMethod = (query: { scene?: unknown }): Record<string, string> => readScene(decodeScene(query.scene))

/** A WeChat login code; nothing when WeChat or the user refuses. */
export async function getCodeSync(): Promise<string | undefined> {
  return answerOfWeChat(await device.wechat.loginCode())
}

export const getOpenId = (code: string) =>
  myRequest({ url: 'account/getOpenId', method: 'POST', data: { code }, as: record({ open_id: text, app_id: text }) })

export async function getUserOpenId(): Promise<{ open_id: string } | undefined> {
  const code = await getCodeSync()
  if (!code) return undefined
  const answer = await getOpenId(code)
  return answer.code === 1 ? answer.data : undefined
}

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
  // The system answers at once when the user has decided before.
  const timer = setTimeout(() => (feedback.purpose = { title, text }), 100)
  try {
    return await device.permission.ask(name)
  } finally {
    clearTimeout(timer)
    feedback.purpose = undefined
  }
}
