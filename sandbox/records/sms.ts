import { fail, records, type World } from '../kit'

/** The last code sent to a number, good for one use. The panel shows the newest. */
export const codes = records(() => new Map<string, { code: string; key: string }>())

export const digits = (count: number) => Array.from({ length: count }, () => Math.floor(Math.random() * 10)).join('')

/** The `key` names what the code is for. */
export function sendCode(world: World, mobile: string, key: string): void {
  codes(world).delete(mobile)
  codes(world).set(mobile, { code: digits(6), key })
}

/** With a `key`, only a code that was sent for it counts. */
export function useCode(world: World, mobile: string, code = '', key?: string): boolean {
  const sent = codes(world).get(mobile)
  return sent?.code === code && (key === undefined || sent.key === key) && codes(world).delete(mobile)
}

/** Numbers whose owner has just proved them, for the binding or the change that follows. */
export const proven = records(() => new Set<string>())

export const wrongCode = fail('验证码错误或已失效')
