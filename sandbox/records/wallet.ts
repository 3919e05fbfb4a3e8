import { randomInt, randomUUID } from 'node:crypto'
import { records, type Person, type World } from '../kit'
import { keys } from '../server/keys'
import { accountOf } from './people'

/*
 * What the payment provider keeps: wallet passwords, and the keyboard set-ups that it has handed out.
 */

/** Of everybody who has a wallet password and hasn't chosen one. */
const usualPassword = '258036'

export const chosenPasswords = records(() => new Map<number, string>())
const setUps = records(() => new Map<string, { person: number; random_value: string; map_arr: string }>())

export const walletPasswordOf = (world: World, person: Person): string | undefined =>
  accountOf(world, person).is_activate ? (chosenPasswords(world).get(person.id) ?? usualPassword) : undefined

export function newSetUp(world: World, person: Person) {
  const left = [...'0123456789']
  const map_arr = Array.from({ length: 10 }, () => left.splice(randomInt(left.length), 1)).join('')
  const [random_key, random_value] = [randomUUID(), randomUUID().replaceAll('-', '')]
  setUps(world).set(random_key, { person: person.id, random_value, map_arr })
  return { license: 'sandbox', map_arr, rsa_public_content: keys.settings.passwordPublicKey, random_value, random_key }
}

/** The digits in a cipher; nothing when it wasn't made with this person's set-up, or that is used up. */
export function readCipher(world: World, person: Person, cipher: unknown, random_key: unknown): string | undefined {
  const setUp = setUps(world).get(String(random_key))
  const [random_value, mapped = ''] = keys.decryptPassword(String(cipher)).split(':')
  if (setUp?.person !== person.id || random_value !== setUp.random_value) return undefined
  return [...mapped].map((sign) => setUp.map_arr.indexOf(sign)).join('')
}

export const useUp = (world: World, random_key: unknown) => void setUps(world).delete(String(random_key))

export const staleCipher = '密码已失效，请重新输入'

/**
 * Checks the wallet password among a request's fields, and answers with why it is refused; with nothing when it is right.
 * A right one uses up its `random_key`, unless a later request of the same payment will bring it again (`keep`).
 */
export function passwordRefusal(
  world: World,
  person: Person,
  { password, random_key }: { password?: unknown; random_key?: unknown },
  { keep = false } = {},
): string | undefined {
  const right = walletPasswordOf(world, person)
  if (!right) return '请先设置支付密码'
  if (!password) return '请输入支付密码'
  const typed = readCipher(world, person, password, random_key)
  if (typed === undefined) return staleCipher
  if (typed !== right) return '支付密码错误'
  if (!keep) useUp(world, random_key)
  return undefined
}
