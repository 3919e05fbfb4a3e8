import { picture, records, type Person, type World } from '../kit'

export const people = records<Person[]>(() => [
  {
    id: 10086,
    mobile: '13800000001',
    nickname: '小满',
    password: 'Lumiq@2026',
    token: 'token-xiaoman',
    socketKey: 'socket-xiaoman',
  },
  ...[
    ['青禾', 'qinghe'],
    ['阿初', 'achu'],
    ['立夏', 'lixia'],
  ].map(([nickname, key], index) => ({
    id: 10087 + index,
    mobile: `1380000000${2 + index}`,
    nickname: nickname!,
    password: 'Lumiq@2026',
    token: `token-${key}`,
    socketKey: `socket-${key}`,
  })),
])

export const personOf = (world: World, token: string | undefined): Person | undefined =>
  token ? people(world).find((person) => person.token === token) : undefined

/** Who an action is about: a mobile number, the first person when left out. */
export const personWith = (world: World, mobile?: string): Person =>
  people(world).find((person) => person.mobile === mobile) ?? people(world)[0]!

let made = 0

/** A new sign-in: the person's earlier token is no longer good. */
export function signIn(person: Person): { token: string; socket_key: string } {
  const stamp = `${Date.now().toString(36)}${made++}`
  person.token = `token-${person.id}-${stamp}`
  person.socketKey = `socket-${person.id}-${stamp}`
  return { token: person.token, socket_key: person.socketKey }
}

export function register(world: World, mobile: string): Person {
  const id = 20000 + people(world).length
  const person: Person = { id, mobile, nickname: `用户${mobile.slice(-4)}`, password: '', token: '', socketKey: '' }
  people(world).push(person)
  return person
}

/** What the platform keeps of a person besides the sign-in. */
export interface Account {
  /** The member number. */
  sn: string
  avatar: string
  /** 1 once the real name is verified. */
  is_certification: 0 | 1
  certification_info: Partial<ReturnType<typeof certified>>
  /** 1 once the wallet has a payment password. */
  is_activate: 0 | 1
  /** 1 while member cards pay without a password. */
  protocol_status: 0 | 1
  /** In the group-leader programme: "-1" not applied, "0" under review, "1" leader, "2" refused. */
  distribution_member: '-1' | '0' | '1' | '2'
  distribution_denial_reason: string
}

/** What the platform keeps of a verified ID card. */
export const certified = (name: string, num: string, is_card_url: 0 | 1 = 0) => ({
  num,
  name,
  sex: Number(num[16]) % 2 ? '男' : '女',
  country: '中国',
  certificate_type: '居民身份证',
  is_card_url,
})

/** How far each has come with the wallet; 阿初, like everybody new, isn't verified. */
const wallets: Record<number, Partial<Account>> = {
  10086: { is_certification: 1, certification_info: certified('林小满', '330106199405212048'), is_activate: 1 },
  10087: { is_certification: 1, certification_info: certified('沈青禾', '330102199103084417') },
  10089: {
    is_certification: 1,
    certification_info: certified('许立夏', '33010519880505122X', 1),
    is_activate: 1,
    protocol_status: 1,
  },
}

const accounts = records(() => new Map<number, Account>())

export function accountOf(world: World, person: Person): Account {
  const known = accounts(world).get(person.id)
  if (known) return known
  const account: Account = {
    sn: String(88_000_000 + person.id),
    avatar: '',
    is_certification: 0,
    certification_info: {},
    is_activate: 0,
    protocol_status: 0,
    distribution_member: '-1',
    distribution_denial_reason: '',
    ...structuredClone(wallets[person.id]),
  }
  if (person.nickname === '小满') account.avatar = picture(world, 'avatar', person.id)
  accounts(world).set(person.id, account)
  return account
}
