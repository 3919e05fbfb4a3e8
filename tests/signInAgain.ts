import type { openApp } from './app'
import { device } from '../src/device'
import { session } from '../src/platform/session'

const mobile = '13800000001'

/** 小满's sign-in has expired; a step finds that out, and she signs in again by SMS. */
export async function signInAgain(app: Awaited<ReturnType<typeof openApp>>, step: () => unknown): Promise<void> {
  const { path } = app
  device.storage.set('signedInAs', mobile)
  session.token = 'expired'
  await step()
  await app.isAt('otherPages/pages/login/index')
  await app.type('请输入手机号码', mobile)
  ;(await app.sees(/^未注册手机号/)).click()
  await app.tap('获取验证码')
  await app.isAt('otherPages/pages/login/messageInput')
  await app.type('验证码', await app.world.act<string>('smsCode', { mobile }))
  await app.isAt(path!)
}
