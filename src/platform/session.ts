import { device } from '../device'

declare module '../device/types' {
  interface Stored {
    historyMark: string
  }
}

type Key = 'token' | 'socketkey'
const read = (key: Key) => device.storage.get(key) ?? ''
const write = (key: Key, text: string) => void (text ? device.storage.set(key, text) : device.storage.remove(key))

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
  /** On what the browser's history keeps for this person. It goes with them, and the next one gets another. */
  get mark() {
    let mark = device.storage.get('historyMark')
    if (!mark) device.storage.set('historyMark', (mark = String(Date.now())))
    return mark
  },
}

const waiting = new Set<() => unknown>()

/** For what was refused only for want of a sign-in. On a slow line the refusal of `askedWith` can come after a new one. */
export function onceSignedIn(step: () => unknown, askedWith = ''): void {
  if (session.token && session.token !== askedWith) queueMicrotask(step)
  else waiting.add(step)
}

/** What waited for one person is nothing for the next. */
export const dropWaitForSignIn = (): void => waiting.clear()

export function endWaitForSignIn(): void {
  const steps = [...waiting]
  waiting.clear()
  for (const step of steps) step()
}
