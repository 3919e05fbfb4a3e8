import { device, type Permission } from '../device'
import { decodeScene, readScene } from '../store/common'
import { myRequest } from './request'
import { session } from './session'

/** Whether somebody is signed in and the server still accepts it. */
export async function checkData(): Promise<boolean> {
  const { token } = session
  if (!token) return false
  const { code } = await myRequest({ url: 'user/checkToken', method: 'POST' })
  // A missing mobile number, a stopped service or a gateway's error page says nothing against the sign-in.
  const refused = typeof code === 'number' && ![1, 4002, 5000].includes(code)
  if (refused && session.token === token) session.token = ''
  return code === 1
}

/** What the scanned code that opened a page says, such as its `shop_id`. */
export const scanMethod = (query: { scene?: unknown }): Record<string, string> => readScene(decodeScene(query.scene))

/** A WeChat login code; nothing when WeChat or the user refuses. */
export async function getCodeSync(): Promise<string | undefined> {
  const outcome = await device.wechat.loginCode()
  return outcome.ok ? outcome.value : undefined
}

export async function getUserOpenId(): Promise<{ open_id: string } | undefined> {
  const code = await getCodeSync()
  if (!code) return undefined
  const answer = await myRequest<{ open_id: string }>({ url: 'account/getOpenId', method: 'POST', data: { code } })
  return answer.code === 1 ? answer.data : undefined
}

/** Asks the system, which may ask the user; true when granted. */
export const permissionAuthFunc = (name: Permission): Promise<boolean> => device.permission.ask(name)
