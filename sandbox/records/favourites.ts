import { records, type Person, type World } from '../kit'
import { personWith } from './people'
import { shops } from './shops'

/** Ids of what a person has marked, the oldest first. */
export interface Favourites {
  goods: Set<number>
  shops: Set<number>
}

const everybody = records(
  (world) =>
    new Map<number, Favourites>([
      [
        personWith(world).id,
        {
          goods: new Set([5006, shops(world)[4]!.offers[0]!.id, 5061, 5043, 5035]),
          shops: new Set([9004, shops(world)[3]!.id, 9007]),
        },
      ],
    ]),
)

export function favouritesOf(world: World, person: Person): Favourites {
  const all = everybody(world)
  if (!all.has(person.id)) all.set(person.id, { goods: new Set(), shops: new Set() })
  return all.get(person.id)!
}

/** The `is_collect` of goods. */
export const isCollected = (world: World, person: Person | undefined, goodsId: unknown): 0 | 1 =>
  person && favouritesOf(world, person).goods.has(Number(goodsId)) ? 1 : 0

/** The `shop_follow_status` of a shop. */
export const isFollowed = (world: World, person: Person | undefined, shopId: unknown): 0 | 1 =>
  person && favouritesOf(world, person).shops.has(Number(shopId)) ? 1 : 0
