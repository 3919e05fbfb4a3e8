import { records, type World } from '../kit'
import { fen, now } from './money'
import { bookPayable, payables, type Payable } from './payables'

export const hotels = [
  { id: 1, name: '西子湖畔酒店', room: '湖景大床房', price: 568, thing: 'hotel', address: '上城区南山路37号' },
  { id: 2, name: '运河枕水居', room: '临河双床房', price: 328, thing: 'houses', address: '拱墅区小河直街52号' },
  { id: 3, name: '钱江新城智选', room: '高级大床房', price: 259, thing: 'bed', address: '上城区富春路290号' },
]
export type Hotel = (typeof hotels)[number]

/** One night, paid for like anything else. */
export interface Stay extends Payable {
  hotel?: Hotel
}

export const bookStay = (world: World, person: number, hotel: Hotel, more?: Partial<Payable>): Stay =>
  Object.assign(bookPayable(world, { from: 'hotel', person, cash: fen(hotel.price), ...more }), { hotel })

/** 小满 has one to come. */
const opening = records((world) =>
  bookStay(world, 10086, hotels[1]!, { id: 7601, state: 'paid', payTime: now(), way: 'wechat' }),
)

/** The newest first. */
export function staysOf(world: World, person: number): Stay[] {
  opening(world)
  return payables(world)
    .filter((one) => one.from === 'hotel' && one.person === person)
    .reverse()
}
