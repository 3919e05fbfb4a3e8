import { qrPicture } from '../draw/codes'
import { defineArea, fail, ok, tellPhone, type Person, type World } from '../kit'
import { clockText, sum, yuanText } from '../records/money'
import { cardPart, settle } from '../records/payables'
import { personWith } from '../records/people'
import { freshKey, previewPrinted } from '../records/printedCards'
import {
  bookScanOrder,
  isWaiting,
  lianLianIdOf,
  namesOf,
  payeeName,
  priceScan,
  scanOrders,
  shopNamed,
  waitingOf,
  type ScanOrder,
} from '../records/scanOrders'
import { shopLogo, shopOf } from '../records/shops'

const billsOf = (world: World, person: Person) =>
  scanOrders(world).filter((order) => order.person === person.id && order.payTime)

/** "2026-03" */
const monthOf = (order: ScanOrder) => clockText(order.payTime).slice(0, 7)

const billRow = (world: World, order: ScanOrder) => ({
  id: order.id,
  logo: shopLogo(world, shopOf(world, order.shop)!),
  name: payeeName(world, order),
  shop_name: payeeName(world, order),
  create_time: clockText(order.payTime ?? order.createTime),
  order_amount: yuanText(order.amount),
  card: yuanText(cardPart(order)),
  confirm_flag: order.writeOff ? 1 : 0,
  confirm_status: order.writeOff?.done ? 1 : 0,
  bill_type: order.state === 'refunded' ? 2 : 0,
  pay_no: order.sn,
})

/** What is printed on counters and cards: each one's name and text. */
function printedCodes(world: World): Record<string, [name: string, text: string]> {
  const address = `${world.base}api/qrCodeVorlix/`
  const counter = (name: string, note: string): [string, string] => {
    const shop = shopNamed(world, name)
    return [`${name}（${note}）`, `${address}Shop?lianLianId=${lianLianIdOf(shop)}&shopId=${shop.id}`]
  }
  const card = (name: string, key: string): [string, string] => [name, `${address}WelfareCard?key=${key}`]
  return {
    member: counter('龙井人家', '有会员卡'),
    plain: counter('南宋胡记', '没有会员卡'),
    writeOff: counter('湖畔小笼馆', '需要核销'),
    fresh: card('新的福利卡', freshKey(world)),
    used: card('用过的福利卡', 'used-1'),
    refused: card('被拒绝的福利卡', 'refused-2'),
    failing: card('出故障的福利卡', 'failing-3'),
    foreign: ['别处的码', 'https://other.example/pay?shop=1'],
  }
}

export default defineArea({
  title: '扫码付款',

  signedInApi: {
    'codedetail/own'({ world, person }) {
      const list: Record<string, string[]> = {}
      for (const month of [...new Set(billsOf(world, person!).map(monthOf))].sort())
        (list[month.slice(0, 4)] ??= []).push(month.slice(5))
      return ok({ year: Object.keys(list).map(Number), list })
    },
    'codedetail/lists'({ world, person, data: { page = '1', limit = '15', year, month } }) {
      const bills = billsOf(world, person!).filter((order) => monthOf(order) === `${year}-${month}`)
      const kept = bills.filter(({ state }) => state === 'paid')
      const byCards = sum(kept, cardPart)
      return ok({
        list: bills.slice((+page - 1) * +limit, +page * +limit).map((order) => billRow(world, order)),
        count: bills.length,
        fee: yuanText(sum(kept, (order) => order.cash + order.smartCard)),
        card_fee: byCards / 100,
      })
    },
    'codedetail/info'({ world, person, data }) {
      const order = scanOrders(world).find((one) => one.person === person!.id && one.id === Number(data.id))
      if (!order) return fail('账单不存在')
      const names = namesOf(world, order)
      return ok({
        ...billRow(world, order),
        status: { unpaid: 0, paid: 1, refunded: 1, cancelled: 2 }[order.state],
        shop_name: names.store,
        shop_code: names.storeCode,
        point_money: yuanText(order.pointsAmount),
        card_shop_name: names.card,
        ewallet_amount: order.smartCard ? yuanText(order.smartCard) : null,
        coupon: yuanText(order.coupon),
        plat_coupon_money: yuanText(order.platform),
        money: yuanText(order.cash),
        give_point: order.givesPoints,
      })
    },
    'card/cardCashInactivateTips': ({ world, person, data }) => previewPrinted(world, person!, data.key),
  },

  actions: {
    holdCode: {
      title: '把码举到扫码框前',
      pictures: (world) =>
        Object.fromEntries(Object.values(printedCodes(world)).map(([name, text]) => [name, qrPicture(world, text)])),
      fields(world) {
        const codes = Object.entries(printedCodes(world))
        const options = { none: '不举', ...Object.fromEntries(codes.map(([key, [name]]) => [key, name])) }
        const chosen = codes.find(([, [, text]]) => text === world.phone.facing)?.[0] ?? 'none'
        return { code: { label: '对着相机', options, chosen } }
      },
      run(world, { code = 'none' }) {
        world.phone.facing = printedCodes(world)[code]?.[1]
        tellPhone(world)
        return world.phone.facing
      },
    },
    writeOff: {
      title: '商家扫核销码',
      run(world) {
        const order = scanOrders(world)
          .filter((one) => isWaiting(one) && one.writeOff!.code)
          .sort((a, b) => b.writeOff!.codeEnds! - a.writeOff!.codeEnds!)[0]
        if (!order) return '没有人出示核销码'
        order.writeOff!.done = true
        return `已核销 ￥${yuanText(order.amount)}`
      },
    },
    storeOrder: {
      title: '在需要核销的门店付款',
      fields: { mobile: '13800000001', count: '1' },
      run(world, { mobile, count = '1' }) {
        const [person, shop] = [personWith(world, mobile), shopNamed(world, '湖畔小笼馆')]
        for (let made = 0; made < Math.min(Number(count), 40); made++) {
          const price = priceScan(world, person, shop, 4600 + made * 350, {})
          settle(world, [bookScanOrder(world, person, shop, price, ['WECHAT_WXA'])], 'wechat')
        }
        return waitingOf(world, person)[0]?.sn
      },
    },
  },
})
