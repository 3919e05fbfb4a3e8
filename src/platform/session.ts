import { device } from '../device'

/** The sign-in kept on the device. */
export const session = {
  get token(): string {
    return device.storage.get<string>('token') ?? ''
  },
  set token(token: string) {
    if (token) device.storage.set('token', token)
    else device.storage.remove('token')
  },
  /** Opens the socket of the signed-in user. */
  get socketKey(): string {
    return device.storage.get<string>('socketkey') ?? ''
  },
}
