/*
 * Keeps the conversations between people and shops in one list per world. A chat is found or
 * started first, and that same object is then handed on to add a line, which also moves it to the
 * front.
 */
import { picture, records, type World } from '../kit'
import { timeText } from './notices'
import { shopSummary } from './onlineShops'

/** What a person and a shop's service have said to each other; shop 0 is the platform. */
export interface Chat {
  person: number
  shop: number
  lines: { from: 'user' | 'service'; text: string }[]
  /** By the person. */
  unread: number
  time: string
}

/** The latest first. */
export const chats = records<Chat[]>(() => [
  {
    person: 10086,
    shop: 9001,
    lines: [
      { from: 'user', text: '苹果是现摘的吗？' },
      { from: 'service', text: '是的，下单后产地现摘，冷链发出。' },
      { from: 'service', text: '您的订单已经发出，收到后有坏果随时找我，包赔的。' },
    ],
    unread: 2,
    time: timeText(16),
  },
  {
    person: 10086,
    shop: 101,
    lines: [
      { from: 'user', text: '周六晚上还有包厢吗？' },
      { from: 'service', text: '有的，六人小包厢还剩两间。' },
    ],
    unread: 0,
    time: timeText(75),
  },
])

/**
 * Creates the chat when there is none yet. An empty one waits at the end of the list until
 * something is said in it.
 */
export function chatWith(world: World, person: number, shop: number): Chat {
  const known = chats(world).find((chat) => chat.person === person && chat.shop === shop)
  if (known) return known
  const chat: Chat = { person, shop, lines: [], unread: 0, time: timeText() }
  chats(world).push(chat)
  return chat
}

export function say(world: World, chat: Chat, from: 'user' | 'service', text: string): void {
  chat.lines.push({ from, text })
  chat.time = timeText()
  // Compares by identity, and the sort is stable: speaking in C turns A, B, C into C, A, B. The
  // unread count is left to the caller.
  chats(world).sort((a, b) => Number(b === chat) - Number(a === chat))
}

export const chatAddress = (world: World, shop = '0'): string =>
  `${world.base}web/chat?shop=${encodeURIComponent(shop)}`

/**
 * Shop 0 has no summary to look up, so it is answered before that.
 */
export function serviceOf(world: World, shop: number): { name: string; logo: string } {
  if (!shop) return { name: 'Lumiq 平台客服', logo: picture(world, 'entry:headphone') }
  const { name, logo } = shopSummary(world, shop)
  return { name, logo }
}
