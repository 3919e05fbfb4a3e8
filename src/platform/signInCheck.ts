import { myRequest, notTheApi } from './request'
import { session } from './session'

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
