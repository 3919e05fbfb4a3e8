import { fail, ok, records, type Answer, type Person, type World } from '../kit'
import { bookBill, cardFrom, cardsOf } from './cards'
import { yuanText } from './money'
import { accountOf } from './people'
import { shopNamed } from './scanOrders'

/* Welfare cards that are handed out on paper. A key's first word says how the card behaves. */

const amount = 100_00
const spent = records(() => new Set<string>())
const issuer = (world: World) => shopNamed(world, '龙井人家')
const numberOf = (key: string) => `6699${key.replace(/\D/g, '').padStart(12, '0')}`
const used = fail('该卡已使用', 409)

export const isPrinted = (key = ''): boolean => /^(fresh|used|refused|failing)-\d+$/.test(key)
const isUsed = (world: World, key: string) => key.startsWith('used') || spent(world).has(key)

/** One that nobody has used yet. */
export const freshKey = (world: World): string => `fresh-${1001 + spent(world).size}`

export function previewPrinted(world: World, person: Person, key = ''): Answer {
  if (!isPrinted(key)) return fail('福利卡不存在')
  if (isUsed(world, key)) return used
  const shop = issuer(world)
  const own = cardsOf(world, person.id).find((card) => card.shop === shop.id && card.type === 1)
  const user_vip = own?.no ?? accountOf(world, person).sn
  return ok({ shop_name: shop.name, card_no: numberOf(key), user_vip, amount: yuanText(amount) })
}

export function redeemPrinted(world: World, person: Person, key: string): Answer {
  const { is_certification, is_activate } = accountOf(world, person)
  if (isUsed(world, key)) return used
  if (key.startsWith('refused')) return fail('该卡仅限发卡单位的员工使用', 555)
  if (key.startsWith('failing')) return fail('系统繁忙，请稍后再试', 500)
  if (!is_certification || !is_activate) return fail('请先完成实名认证并设置支付密码')
  spent(world).add(key)
  const card = cardFrom(world, person.id, issuer(world), 1)
  bookBill(card, { type: 1, amount, shop: card.shop })
  return ok({ balance: yuanText(card.balance), card_number: numberOf(key), user_card_no: card.no })
}
