import { device } from '../device'

const read = (key: string) => device.storage.get<string>(key) ?? ''
const write = (key: string, text: string) => void (text ? device.storage.set(key, text) : device.storage.remove(key))

/** The sign-in kept on the device; empty texts while nobody is signed in. */
export const session = {
  get token() {
    return read('token')
  },
  set token(token: string) {
    write('token', token)
  },
  /** Opens the socket of the signed-in user. */
  get socketKey() {
    return read('socketkey')
  },
  set socketKey(key: string) {
    write('socketkey', key)
  },
}
