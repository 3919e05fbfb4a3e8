/*
 * Keeps each world's accounts, starting from one seeded person, and finds them by token. register
 * adds an account without a usable token; signIn then issues one, changing the record in place.
 */
import { records, type Person, type World } from './kit'

export const people = records<Person[]>(() => [
  {
    id: 10086,
    mobile: '13800000001',
    nickname: '小满',
    password: 'Lumiq@2026',
    token: 'token-xiaoman',
    socketKey: 'socket-xiaoman',
  },
])

export const personOf = (world: World, token: string | undefined): Person | undefined =>
  token ? people(world).find((person) => person.token === token) : undefined

let made = 0

/** A new sign-in: the person's earlier token is no longer good. */
export function signIn(person: Person): { token: string; socket_key: string } {
  // The counter keeps stamps distinct even for two sign-ins within one millisecond.
  const stamp = `${Date.now().toString(36)}${made++}`
  person.token = `token-${person.id}-${stamp}`
  person.socketKey = `socket-${person.id}-${stamp}`
  return { token: person.token, socket_key: person.socketKey }
}

export function register(world: World, mobile: string): Person {
  // With one seeded person the first newcomer gets 20001. Removing records would make ids repeat.
  const id = 20000 + people(world).length
  const person: Person = { id, mobile, nickname: `用户${mobile.slice(-4)}`, password: '', token: '', socketKey: '' }
  people(world).push(person)
  return person
}
