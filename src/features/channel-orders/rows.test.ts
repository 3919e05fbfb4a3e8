/*
 * Checks which card each supplier's record ends up on and how its fields are translated, then
 * where the all-in-one card stands among a meal's price lines. Each table entry sends a single
 * record through rowsOf under a channel type and code, and names just the fields that its rule is
 * about.
 */
import { expect, test } from 'vitest'
import { mealOrder, priceRows } from './meal/mealOrder'
import { rowsOf } from './rows'

/**
 * Month 2 is March, as Date counts months from 0. The value is in milliseconds, so the entry for a
 * supplier that sends seconds divides it by 1000.
 */
const time = new Date(2023, 2, 1, 8, 5, 9).getTime()
const written = '2023-03-01 08:05:09'
const rows = (channel_type: number, channel_code: string, record: object) =>
  rowsOf([record], { channel_type, channel_code, channel_icon: 'icon' })

test.each([
  [
    1,
    'vip',
    { orderTime: time, user_status: '1' },
    'rebate',
    { payTime: written, statusDesc: '待结算', integral: '0', goods: [] },
  ],
  [
    1,
    'mogu',
    { add_time: time / 1000, goods: [{ price: '19.90' }, { price: 0.1 }, { price: '0.2' }] },
    'rebate',
    { payTime: written, price: '20.20' },
  ],
  [1, 'suning', { goodsNum: 12, sellerCode: 34 }, 'rebate', { commodityStr: '12-34' }],
  [1, 'new', { showType: '3', investSn: 138 }, 'phoneBill', { investSn: '138' }],
  [
    2,
    'meituan',
    { user_status: 0, promotion_user: 9 },
    'outsideMeal',
    { statusDesc: '已失效', integral: '', channelIcon: 'icon' },
  ],
  [2, 'kfc', { user_status: 2, promotion_user: 9, order_no: 'n' }, 'outsideMeal', { integral: '9', orderSn: 'n' }],
  [
    2,
    'kfc',
    { old: 1, eat_type: 'EAT_IN', code: 'A1' },
    'outsideMeal',
    { type: 1, takeMealCode: 'A1', channelDetail: '' },
  ],
  [2, 'kfc', { old: 0, order_status: '2' }, 'ownMeal', { order_status: 2 }],
  [3, 'chengyang', { order_status: '-1' }, 'phoneBill', { statusDesc: '已取消', backStatusDesc: '' }],
  [3, 'chengyang', { order_status: '6' }, 'phoneBill', { backStatusDesc: '待退款' }],
  [3, 'electric', { card_num: 66, status: 1 }, 'electricity', { card_num: '66', status: '1' }],
  [5, 'taxi', { act_name: '快车' }, 'outsideMeal', { channelName: '快车', type: 0, integral: '0' }],
])('kind %i, %s: %j', (kind, code, record, card, item) => {
  // Fields that an entry doesn't name are ignored, but the array's length counts: there must be
  // exactly one row.
  expect(rows(kind, code, record)).toMatchObject([{ card, item }])
})

test('memberships and unknown platforms have no rows', () => {
  expect([...rows(4, 'video', { id: 1 }), ...rows(1, 'new', { id: 1 })]).toEqual([])
})

test.each([
  [0, ['积分抵扣', '一卡通抵扣', '会员卡抵扣']],
  [3, ['平台券', '一卡通抵扣', '积分抵扣']],
])('the all-in-one card’s row with a VIP discount of %i', (member_amount, around) => {
  const titles = priceRows(mealOrder({ member_amount, smart_card_amount: 5 })).map(([title]) => title)
  // The fourth to sixth titles are the card's line with its two neighbours; a VIP discount moves
  // it ahead of the points.
  expect(titles.slice(3, 6)).toEqual(around)
})
