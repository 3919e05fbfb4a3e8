/*
 * Sells top-ups for electricity and phone accounts. The product endpoints list shelves made by
 * `shelf`, and the create endpoints build or look up the same shelves again to find the product by
 * its id, so the price comes from here and not from the request. Amounts stay in fen until
 * `onWire` turns them into yuan for the app. A booked top-up can be cancelled by its owner, and
 * the action at the end plays the supplier that reports a paid one.
 */
import { defineArea, fail, ok, type Endpoint } from '../kit'
import { provinces } from '../records/cities'
import { yuanText } from '../records/money'
import { cancel, refund } from '../records/payables'
import { bookTopUp, topUps, topUpsOf } from '../records/topUps'

/** Products by their face values in yuan; `rate` is the price of one yuan in fen. */
const shelf = (firstId: number, rate: number, faces: number[]) =>
  faces.map((face, at) => ({ id: firstId + at, face: face * 100, cash: Math.round(face * rate) }))

type Product = ReturnType<typeof shelf>[number]

/**
 * The first product of `shelf(101, 97, [100, …])` is id 101 with face 10000 and cash 9700; it goes
 * out as 100元 with a `faceprice` of 100 and the text of 97 yuan as its price.
 */
const onWire = ({ id, face, cash }: Product) => ({
  id,
  name: `${face / 100}元`,
  price: yuanText(cash),
  faceprice: face / 100,
})

/**
 * Numbers the lines from 1 and makes each a paragraph of HTML.
 */
const notes = (...lines: string[]) => lines.map((line, at) => `<p>${at + 1}. ${line}</p>`).join('')

/** Each company's products by charge type: 1 slow, 2 fast. */
const grids: { name: string; desc: string; types: Record<number, Product[]> }[] = [
  {
    name: '国家电网',
    desc: '支持除广东、广西、云南、贵州、海南以外的居民用电账户',
    types: { 1: shelf(101, 97, [100, 200, 300, 500, 800, 1000]), 2: shelf(111, 99.5, [50, 100, 200]) },
  },
  {
    name: '南方电网',
    desc: '支持广东、广西、云南、贵州、海南的居民用电账户',
    types: { 1: shelf(201, 98.5, [100, 200, 500]) },
  },
]

/** By code: name, the price of a yuan, and what its numbers begin with. */
const operators: Record<string, [name: string, rate: number, numbers: RegExp] | undefined> = {
  yd: ['移动', 95, /^1(3[4-9]|47|5[0-27-9]|7[28]|8[2-478]|9[578])/],
  lt: ['联通', 96, /^1(3[0-2]|45|5[56]|66|7[156]|8[56]|96)/],
  dx: ['电信', 96.5, /^1(33|49|53|7[37]|8[019]|9[0139])/],
}
/**
 * Tests just the beginning of the number, so callers that need a complete number must check its
 * length themselves. A number starting with 138 gives `yd`; a missing or unlisted one gives
 * undefined.
 */
const ispOf = (mobile = '') => Object.keys(operators).find((isp) => operators[isp]![2].test(mobile))

function phoneShelves(isp = '') {
  // Each operator has its own hundred: `yd` starts at 1100, `lt` at 1200, `dx` at 1300. Slow
  // products start ten higher, so `yd` has 1100–1102 fast and 1110–1112 slow. An unknown operator
  // has index -1 and gets 1000. Keep the order of `operators`, or the ids change.
  const first = 1000 + 100 * (Object.keys(operators).indexOf(isp) + 1)
  return {
    fast: shelf(first, 99.6, [50, 100, 200]),
    slow: shelf(first + 10, operators[isp]?.[1] ?? 96.5, [100, 200, 300]),
  }
}

/**
 * Makes the cancel endpoint for one kind of top-up. It belongs under `signedInApi`, since it
 * counts on a person being there.
 */
const cancelling =
  (from: string): Endpoint =>
  ({ world, person, data }) => {
    // The search covers the person's own top-ups of this kind, so an id of somebody else's or of
    // the other kind counts as not found.
    const topUp = topUpsOf(world, person!.id, from).find(({ payable }) => String(payable.id) === data.id)
    if (!topUp) return fail('订单不存在')
    return cancel(topUp.payable) ? ok() : fail('当前订单不能取消')
  }

export default defineArea({
  title: '电费与话费',

  api: {
    'wikeyun/product'({ world, person }) {
      // Guests may see the products too; they have no earlier top-ups, so their `cardinfo` stays
      // empty.
      const earlier = person ? topUpsOf(world, person.id, 'electricityBill') : []
      return ok(
        grids.map(({ name, desc, types }, at) => {
          // `grid.type` is the company's place in `grids`, counted from 0, while the `id` sent
          // below counts from 1.
          const last = earlier.find(({ grid }) => grid!.type === at)
          return {
            id: at + 1,
            name,
            desc,
            types: Object.keys(types),
            pro: Object.entries(types).flatMap(([type, products]) => products.map((one) => ({ ...onWire(one), type }))),
            plat: {
              title: '电费充值须知',
              content: notes(
                '慢充72小时内到账，快充2小时内到账。',
                '请核对户号，充错无法退回。',
                '未到账的部分将原路退款。',
              ),
            },
            cardinfo: last ? { card_num: last.account, ...last.grid } : {},
          }
        }),
      )
    },
    'chengyang/nature'({ data: { mobile } }) {
      // The operator follows from the number, but the province is the same for every number.
      const isp = ispOf(mobile)
      return isp ? ok({ isp, prov: '浙江', ispname: operators[isp]![0] }) : fail('暂不支持该号段')
    },
    'chengyang/product'({ data }) {
      const { fast, slow } = phoneShelves(data.isp)
      return ok({
        plat: {
          content: notes(
            '快充10分钟内到账，慢充24小时内到账。',
            '携号转网、空号和欠费停机的号码请勿充值。',
            '充值失败将原路退款。',
          ),
        },
        pro: {
          fast: fast.map((one) => ({ ...onWire(one), paytype: 2 })),
          slow: slow.map((one) => ({ ...onWire(one), paytype: '1' })),
        },
      })
    },
  },

  signedInApi: {
    'wikeyun/create'({ world, person, data }) {
      const { province = '', city = '', card_num = '', user_ext } = data
      // A missing type becomes NaN, which finds no company and ends in the failure for an unknown
      // product.
      const type = Number(data.type)
      // `paytype` '1' takes the products of charge type 2, and anything else those of type 1. The
      // second company has no type 2, so that choice finds nothing there.
      const products = grids[type]?.types[data.paytype === '1' ? 2 : 1]
      const product = products?.find(({ id }) => String(id) === data.livepay_id)
      if (!product) return fail('产品不存在')
      // The city must lie in the named province; two valid names that do not belong together are
      // refused.
      if (!provinces.some((one) => one.name === province && one.city.some(({ name }) => name === city)))
        return fail('请选择省份')
      if (!/^\d{6,16}$/.test(card_num)) return fail('户号不正确')
      // Type 1 is the second company, which also wants six characters: five digits and then a
      // digit or X. The first company takes orders without them.
      if (type === 1 && !/^\d{5}[\dXx]$/.test(user_ext ?? '')) return fail('身份证后六位不正确')
      const { face, cash } = product
      const grid = { type, province, city, user_ext }
      const made = bookTopUp(world, {
        person: person!.id,
        face,
        cash,
        account: card_num,
        name: `${face / 100}元`,
        grid,
      })
      return ok({ order_id: made.payable.id })
    },
    'chengyang/create'({ world, person, data: { id, code_name, mobile = '' } }) {
      // The length is checked here because `ispOf` looks at the prefix alone.
      const isp = /^\d{11}$/.test(mobile) && ispOf(mobile)
      if (!isp || isp !== code_name) return fail('号码与运营商不符')
      // The shelves follow the number's own operator, so an id from another operator's shelf is
      // not found.
      const product = Object.values(phoneShelves(isp))
        .flat()
        .find((one) => String(one.id) === id)
      if (!product) return fail('产品不存在')
      const { face, cash } = product
      const name = `${operators[isp]![0]}话费${face / 100}元`
      return ok({ order_id: bookTopUp(world, { person: person!.id, face, cash, account: mobile, name }).payable.id })
    },
    'wikeyun/cancel': cancelling('electricityBill'),
    'chengyang/cancel': cancelling('telephoneBill'),
  },

  actions: {
    topUpResult: {
      title: '供应商回报最近付款的一笔充值',
      fields: {
        result: { label: '结果', options: { all: '全部到账', half: '到账一半', none: '失败退款' }, chosen: 'all' },
      },
      run(world, { result }) {
        const topUp = topUps(world).find(({ payable }) => payable.state === 'paid')
        if (!topUp) return '没有已付款的充值'
        // A failure refunds the payable and leaves `arrived` alone. Otherwise `arrived` is in fen
        // like `face`: half of a 100 yuan top-up is 5000.
        if (result === 'none') refund(world, topUp.payable)
        else topUp.arrived = result === 'half' ? topUp.face / 2 : topUp.face
        return topUp.payable.sn
      },
    },
  },
})
