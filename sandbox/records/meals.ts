/*
 * Turns meals into booked orders and then into the rows that the app reads. A meal ties a payable,
 * which holds the money and the payment state, to a restaurant and its dishes. bookMeal puts a new
 * one at the front of the world's list. No timer moves it on from there: mealStatus works out the
 * stage from the payable and the clock when asked, and hands out the pick-up codes as it does so.
 * mealOnWire asks it too, so merely showing a meal can change it.
 */
import { picture, records, type World } from '../kit'
import { qrPicture } from '../draw/codes'
import { clockText, daysAgo, now, sum, yuanText } from './money'
import { bookPayable, cardPart, payWays, stateOf, type NewPayable, type Payable } from './payables'
import { people } from './people'

/* Orders of the platform's own meal service, in fen. */

export interface Dish {
  name: string
  /** Its picture. */
  thing: string
  sides: string
  spec: string
  /**
   * For one piece; a line's amount is this times `num`.
   */
  price: number
  num: number
}

export interface Meal {
  payable: Payable
  restaurant: { brand: string; thing: string; name: string; address: string }
  dishes: Dish[]
  takeAway: boolean
  /** The pick-up codes, once the kitchen has served it. */
  codes: string[]
  deleted?: boolean
}

const restaurant = { brand: '脆香堡', thing: 'hamburger', name: '湖滨银泰店', address: '杭州市上城区延安路258号B1层' }
/**
 * Used when no dishes are given: 2650 + 2 × 600 = 3850 fen, "38.50" on the wire. Such meals share
 * this very array, so a change made in place would show in all of them.
 */
export const usualDishes: Dish[] = [
  { name: '香辣鸡腿堡套餐', thing: 'hamburger', sides: '中薯条+冰可乐', spec: '标准', price: 2650, num: 1 },
  { name: '葡式蛋挞', thing: 'custard', sides: '', spec: '1只装', price: 600, num: 2 },
]

type NewMeal = Partial<Omit<Meal, 'payable'>> & Omit<NewPayable, 'from' | 'cash'>

/** Whatever cards and points leave open is cash. */
function make(world: World, fields: NewMeal): Meal {
  const { restaurant: place = restaurant, dishes = usualDishes, takeAway = false, codes = [], ...owed } = fields
  const covered = sum(owed.cards ?? [], ({ amount }) => amount) + (owed.smartCard ?? 0) + (owed.pointsAmount ?? 0)
  // With 3850 fen of dishes, 1000 from a card and 50 from points, 2800 is left. The covering
  // amounts must not exceed the dishes' total, or this turns negative.
  const cash = sum(dishes, ({ price, num }) => price * num) - covered
  const payable = bookPayable(world, { from: 'orderFood', shop: 101, cash, ...owed })
  return { payable, restaurant: place, dishes, takeAway, codes }
}

/** The newest first. */
export const meals = records<Meal[]>((world) => {
  const person = people(world)[0]!.id
  const past = (days: number) => ({
    person,
    createTime: daysAgo(days),
    payTime: daysAgo(days) + 40,
    way: 'wechat' as const,
  })
  const latte = { name: '生椰拿铁', thing: 'hot-beverage', sides: '少冰', spec: '大杯', price: 1590, num: 2 }
  const cafe = { brand: '醒山咖啡', thing: 'hot-beverage', name: '黄龙万科中心店', address: '杭州市西湖区学院路77号' }
  // Nothing sorts the list, so the order written here is the order kept. The second meal brings
  // its codes along and therefore counts as served without any wait.
  return [
    make(world, { person, takeAway: true, givesPoints: 38 }),
    make(world, { ...past(2), state: 'paid', codes: ['A1036', 'A1037', 'B0215'] }),
    make(world, { ...past(12), state: 'refunded', restaurant: cafe, dishes: [latte], takeAway: true }),
  ]
})

export function bookMeal(world: World, fields: NewMeal): Meal {
  // Fetched before the new meal is made, so that starting meals still to be created are booked
  // ahead of it.
  const all = meals(world)
  all.unshift(make(world, fields))
  return all[0]!
}

/**
 * One code for each dish entry, however many pieces it has: payable id 20417 with two entries
 * gives A417 and A418, without padding zeros.
 */
export function serve(meal: Meal): void {
  meal.codes = meal.dishes.map((_, at) => `A${(meal.payable.id + at) % 10_000}`)
}

/** 0 unpaid, 1 being prepared, 2 served, -1 closed. A kitchen takes half a minute. */
export function mealStatus(meal: Meal): number {
  const state = stateOf(meal.payable)
  if (state !== 'paid') return state === 'unpaid' ? 0 : -1
  // A meal paid at second 1000 is still 1 at 1029 and becomes 2 when asked from 1030 on. The codes
  // stay on the meal, so later calls leave them as they are.
  if (!meal.codes.length && now() - meal.payable.payTime! >= 30) serve(meal)
  return meal.codes.length ? 2 : 1
}

export function mealOnWire(world: World, meal: Meal) {
  const { payable, restaurant, dishes } = meal
  // Has to come before the codes are read below, since this call may be what fills them.
  const order_status = mealStatus(meal)
  const refunded = payable.state === 'refunded'
  const total = yuanText(sum(dishes, ({ price, num }) => price * num))
  // A dish's refund_real_amount is its full price only if cash paid for the whole meal; once cards
  // or points covered a part, it is "0.00".
  return {
    old: '0',
    id: payable.id,
    order_sn: payable.sn,
    shop_id: payable.shop,
    order_status,
    pay_status: refunded ? 3 : Number(payable.state === 'paid'),
    refund_status: refunded ? 2 : '0',
    push_status: Number(order_status === 2),
    cancle_time: order_status === 0 ? payable.cancelTime : 0,
    code: order_status === 2 ? meal.codes : '',
    code_image: order_status === 2 ? meal.codes.map((code) => qrPicture(world, code)) : {},
    brand: { brand_name: restaurant.brand, logo: picture(world, `entry:${restaurant.thing}`) },
    restaurant: { restaurant_name: restaurant.name, restaurant_address: restaurant.address },
    orderGoods: dishes.map((dish) => ({
      product_img: picture(world, dish.thing),
      product_name: dish.name,
      accessories_names: dish.sides,
      sku_spces: dish.spec,
      mark_price: yuanText(dish.price),
      goods_number: String(dish.num),
      refund_status: Number(refunded),
      refund_real_amount: yuanText(
        refunded && payable.cash === sum(dishes, (one) => one.price * one.num) ? dish.price * dish.num : 0,
      ),
    })),
    eat_type: meal.takeAway ? 'TAKE_AWAY' : 'EAT_IN',
    eat_type_text: meal.takeAway ? '打包带走' : '店内就餐',
    pay_way_text: payable.way ? payWays[payable.way] : '',
    create_time: clockText(payable.createTime),
    pay_time: clockText(payable.payTime),
    total_amount: total,
    real_amount: total,
    member_amount: '0.00',
    coupon_price: '0.00',
    platform_coupon_price: '0.00',
    credit_amount: yuanText(payable.pointsAmount),
    card_amount: yuanText(cardPart(payable)),
    smart_card_amount: yuanText(payable.smartCard),
    order_amount: yuanText(payable.cash),
    give_credit: payable.givesPoints,
  }
}
