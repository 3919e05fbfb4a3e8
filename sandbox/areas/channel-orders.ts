/*
 * Shows a person's orders in the separate channels: top-ups, meals and orders placed on outside
 * platforms. Each source is first turned into the common Listed form of number, time, tab and
 * record, and listPage then filters, pages and wraps it, so the sources share one set of search
 * rules. Meals can also be viewed, cancelled and deleted, through aboutMeal, which finds only the
 * caller's own undeleted ones. The actions book an unpaid meal and serve the paid ones from
 * outside the app.
 */
import { defineArea, fail, ok, pageOf, picture, type Call, type Endpoint, type World } from '../kit'
import { cardsAt } from '../records/cards'
import { platformIcon, platforms } from '../records/channels'
import { bookMeal, mealOnWire, meals, mealStatus, serve, usualDishes, type Meal } from '../records/meals'
import { fen, yuanText } from '../records/money'
import { outsideOrders, type Listed } from '../records/outsideOrders'
import { cancel, cardPart, refund } from '../records/payables'
import { people, personWith } from '../records/people'
import { backOf, stageOf, topUpsOf, type TopUp } from '../records/topUps'

/** "type:name …"; the first tab shows all. */
const tabs = (line: string) =>
  `all:全部 ${line}`.split(' ').map((tab) => ({ type: tab.split(':')[0], name: tab.split(':')[1] }))

const rewards = { status: tabs('1:待结算 2:已结算 0:已失效'), order_desc: '订单约有15分钟延迟，积分在确认收货后结算。' }
/**
 * The types here must equal the tab names in stages, because listPage compares them as text.
 */
const charges = {
  status: tabs('unpaid:待付款 charging:充值中 done:已完成 closed:已关闭'),
  order_desc: '慢充到账较慢，请耐心等待。',
}

/**
 * The channel ids come from the final positions: the first two platforms get 1 and 2, the online
 * meals 3, phone credit 4. Inserting or moving an entry therefore renumbers all that follow it.
 */
function orderChannels(world: World) {
  const service = (channel_code: string, channel_name: string, thing: string, channel_type: number | string) => ({
    channel_code,
    channel_name,
    channel_icon: picture(world, `entry:${thing}`),
    channel_type,
    bg_color: '#fff4e0',
  })
  const rebates = platforms.map((platform) => ({
    channel_code: platform.code,
    channel_name: platform.name,
    channel_icon: platformIcon(world, platform),
    channel_type: 1,
    bg_color: `${platform.colours[1]}18`,
    ...rewards,
  }))
  return [
    ...rebates.slice(0, 2),
    {
      ...service('onlineMeal', '在线点餐', 'fork-and-knife-with-plate', '2'),
      status: tabs('0:待付款 1:待出餐 2:已出餐 -1:已关闭'),
    },
    { ...service('chengyang', '话费', 'mobile-phone', 3), ...charges },
    { ...service('electric', '电费', 'light-bulb', 3), ...charges },
    { ...service('meituan', '美团', 'takeout-box', 2), ...rewards },
    ...rebates.slice(2),
    { ...service('kfc', '汉堡炸鸡', 'hamburger', 2), ...rewards },
    { ...service('taxi', '打车', 'taxi', 5), ...rewards },
  ].map((channel, at) => ({ channel_id: at + 1, ...channel }))
}

/** Of each stage: its tab, and how the suppliers of phone credit and of electricity number it. */
const stages = {
  unpaid: ['unpaid', 0, '1'],
  charging: ['charging', 1, '3'],
  done: ['done', 3, '4'],
  cancelled: ['closed', -1, '0'],
  refunded: ['closed', 5, '7'],
  partly: ['closed', 7, '9'],
} as const

/**
 * Having a grid decides the form: such a top-up takes the electricity supplier's fields and status
 * text, any other the phone supplier's numeric order_status. A charging one is thus "3" in the
 * first form and 1 in the second, though both fall under the tab charging.
 */
function listedTopUp(world: World, topUp: TopUp): Listed {
  const { payable, grid, account, face } = topUp
  const [tab, order_status, status] = stages[stageOf(topUp)]
  const back = yuanText(backOf(topUp))
  // The face value is kept in hundredths, so 10000 is sent as 100. An amount that has not arrived
  // yet counts as zero.
  const own = grid
    ? {
        ...grid,
        status,
        card_num: account,
        faceprice: face / 100,
        arrived_amount: yuanText(topUp.arrived ?? 0),
        refund_amount: back,
      }
    : {
        order_status,
        mobile: account,
        pro_name: topUp.name,
        pro_img: picture(world, 'mobile-phone'),
        return_price: back,
      }
  const record = {
    id: payable.id,
    order_sn: payable.sn,
    add_time: payable.createTime,
    price: yuanText(payable.cash),
    ...own,
  }
  return { sn: payable.sn, time: payable.createTime, tab, record }
}

/** The start of a day such as "2026-3-1" in China. */
function dayStart(day: string): number {
  // Months count from zero in Date.UTC, and hour -8 steps back to midnight in China: "2026-3-1"
  // becomes 16:00 UTC on 28 February. The division turns milliseconds into the seconds that order
  // times use.
  const [year = 0, month = 1, date] = day.split('-').map(Number)
  return Date.UTC(year, month - 1, date, -8) / 1000
}

/**
 * A tab of "all", or none, lets every order through. The filters are joined, so an order must pass
 * each one that is set.
 */
function listPage(all: Listed[], { data }: Call, tab = 'all') {
  const { start_time, end_time, search_key, keyword = '', page = '1', limit = '10' } = data
  // The end day is included: a day's 86,400 seconds are added and the comparison is strict, so an
  // order at 23:59:59 still counts. A search key other than order_sn filters nothing.
  const found = all.filter(
    (one) =>
      (tab === 'all' || one.tab === tab) &&
      (!start_time || one.time >= dayStart(start_time)) &&
      (!end_time || one.time < dayStart(end_time) + 86_400) &&
      (search_key !== 'order_sn' || one.sn.includes(keyword)),
  )
  const lists = pageOf(found, { page_no: page, page_size: limit }).map(({ record }) => record)
  // An empty page answers without a lists field at all, not with an empty array.
  return ok(lists.length ? { lists } : {})
}

/**
 * List, detail, cancelling and deleting all start from this filter, so another person's meal or a
 * deleted one looks as if it did not exist.
 */
const mealsOf = ({ world, person }: Call) =>
  meals(world).filter(({ payable, deleted }) => payable.person === person!.id && !deleted)

const aboutMeal =
  (answer: (meal: Meal, world: World) => ReturnType<Endpoint>): Endpoint =>
  (call) => {
    // The id is a number in the record and text in the request, so it is converted before the
    // strict comparison.
    const meal = mealsOf(call).find(({ payable }) => String(payable.id) === call.data.order_id)
    return meal ? answer(meal, call.world) : fail('订单不存在')
  }

export default defineArea({
  title: '权益订单',

  signedInApi: {
    'out/orderschannels': ({ world }) => ok(orderChannels(world)),
    'out/orders'(call) {
      const { world, person, data } = call
      const from = { electric: 'electricityBill', chengyang: 'telephoneBill' }[data.code ?? '']
      // Outside orders belong to the first person in the records alone; anyone else gets an empty
      // list.
      const outside = person === people(world)[0] ? outsideOrders(world)[data.code ?? ''] : []
      // The two top-up codes take precedence over outside orders. A code known to neither source
      // gives undefined, which the next line turns into an empty list.
      const all = from ? topUpsOf(world, person!.id, from).map((one) => listedTopUp(world, one)) : outside
      return listPage(all ?? [], call, data.type)
    },
    'jfshouot/orderLists'(call) {
      // The status number is turned into text to match the tab types of the meal channel, such as
      // "0" or "-1".
      const all = mealsOf(call).map((meal) => ({
        sn: meal.payable.sn,
        time: meal.payable.createTime,
        tab: String(mealStatus(meal)),
        record: mealOnWire(call.world, meal),
      }))
      return listPage(all, call, call.data.status)
    },
    'jfshouot/orderDetail': aboutMeal((meal, world) => {
      const { payable } = meal
      const after = {
        refund_real_amount: yuanText(payable.cash),
        refund_credit: payable.points,
        refund_card_price: yuanText(cardPart(payable)),
        refund_order_smart_card_price: yuanText(payable.smartCard),
      }
      // The refund amounts are sent only once the payment is refunded; until then after is an
      // empty array.
      return ok({ order: mealOnWire(world, meal), after: payable.state === 'refunded' ? after : [] })
    }),
    'jfshouot/cancleOrder': aboutMeal((meal, world) =>
      cancel(meal.payable) || (mealStatus(meal) === 1 && refund(world, meal.payable)) ? ok() : fail('当前订单不能取消'),
    ),
    'jfshouot/orderDelete': aboutMeal((meal) => {
      // A meal with status 1 can't be deleted, though cancleOrder may still refund it.
      if (mealStatus(meal) === 1) return fail('餐品制作中，暂不能删除')
      // Cancelling comes first so that a meal still open for payment is not left payable after it
      // vanishes from the list. Its result is ignored: meals that can't be cancelled are hidden
      // all the same.
      cancel(meal.payable)
      // The record stays in meals and is only marked, so mealsOf has to keep testing the mark.
      meal.deleted = true
      return ok()
    }),
  },

  actions: {
    /** A card's part comes on top of the usual dishes, as a family bucket of that price. */
    unpaidMeal: {
      title: '下一笔待付款的点餐订单',
      fields: { mobile: '13800000001', card: '0' },
      run(world, { mobile, card = '0' }) {
        const person = personWith(world, mobile).id
        const amount = fen(card)
        // One card must cover the whole amount; balances are not added up. Two cards with 30 each
        // do not pay for 50.
        const purse = cardsAt(world, person, 101).find(({ balance }) => balance >= amount)
        if (amount && !purse) return '会员卡余额不足'
        const bucket = { name: '全家桶', thing: 'poultry-leg', sides: '', spec: '大份', price: amount, num: 1 }
        // With an amount of zero this is 0, and spreading 0 adds nothing, so the meal is booked
        // without dishes or cards being named. Otherwise the bucket costs exactly what the card
        // pays, which leaves the usual dishes to be paid in other ways.
        const byCard = amount && { dishes: [bucket, ...usualDishes], cards: [{ id: purse!.id, amount }] }
        const { id, sn } = bookMeal(world, { person, ...byCard }).payable
        return { id, sn }
      },
    },
    serveMeals: {
      title: '餐厅出餐',
      run(world) {
        // The meals are gathered before any is served, so the count in the message stays right
        // although serving changes their status.
        const cooking = meals(world).filter((meal) => mealStatus(meal) === 1)
        cooking.forEach(serve)
        return `出餐 ${cooking.length} 单`
      },
    },
  },
})
