import { barPicture, qrPicture } from '../draw/codes'
import { defineArea, fail, ok, pageOf, picture, type Call, type World } from '../kit'
import { platforms } from '../records/channels'
import { jointShops } from '../records/jointShops'
import { clockText, sum, yuanText } from '../records/money'
import { shopSummary } from '../records/onlineShops'
import { ordersOf, orderStatus, type Order } from '../records/orders'
import { outsideOrders } from '../records/outsideOrders'
import { pointsLedger, pointsOf } from '../records/points'
import { pointsCardCode, pointsCards, shopPoints } from '../records/shopPoints'

const guide =
  '<h3>怎样获得积分？</h3><p>在商城下单、到店扫码付款，或从导购页去合作平台购物，都能获得积分。</p>' +
  '<h3>积分什么时候到账？</h3><p>到店付款即时到账；商城订单在确认收货后到账；合作平台的订单在结算后到账。</p>' +
  '<h3>积分怎么用？</h3><p>100积分抵1元，下单时勾选即可，每单最多抵商品金额的10%；积分优选的商品可全额兑换。</p>'

const page = <T>(rows: T[], { page = '', limit = '' }: Call['data']) => ({
  lists: pageOf(rows, { page_no: page, page_size: limit }),
  count: rows.length,
})

const pendingOn = (world: World, order: Order) =>
  sum(pointsLedger(world), (row) => (row.pending && row.orderId === order.id ? row.points : 0))

const ownOrders = (world: World, person: number, local: boolean) =>
  ordersOf(world, person)
    .filter((order) => pendingOn(world, order) > 0 && (order.seller.shoptype === 1) === local)
    .map((order) => ({
      id: order.id,
      pay_time: order.payTime ?? 0,
      total_amount: yuanText(sum(order.lines, (line) => line.price * line.num)),
      give_credit: pendingOn(world, order),
      shop: { name: order.seller.name },
      order_goods: order.lines.map(({ image, name }) => ({ image, goods_name: name })),
    }))

const ownChannels = [
  { code: 'vorlixs', name: '线上商城' },
  { code: 'vorlixs_x', name: '周边商家' },
]

/** Those of the first person's orders elsewhere that wait for their reward. */
const unsettled = (world: World, person: number, code: string) =>
  (outsideOrders(world)[code] ?? [])
    .filter(({ tab }) => person === 10086 && tab === '1')
    .map(({ record }) => record as { promotion_forecast_credit: number })

const pendingInAll = (world: World, person: number) =>
  sum(ordersOf(world, person), (order) => pendingOn(world, order)) +
  sum(
    platforms.flatMap(({ code }) => unsettled(world, person, code)),
    (order) => order.promotion_forecast_credit,
  )

const boundOf = (world: World, person: number) => shopPoints(world).filter((row) => row.person === person)
const cardWith = (world: World, key?: string) => pointsCards(world).find((card) => card.key === key)

export default defineArea({
  title: '积分',

  signedInApi: {
    'credit/getusercredit'({ world, person }) {
      const sent = ordersOf(world, person!.id).find((order) => orderStatus(order) === 2)
      return ok({
        credit_integral: pointsOf(world, person!.id),
        recordedCredit: pendingInAll(world, person!.id),
        order: sent ? { give_credit: pendingOn(world, sent) } : null,
        special_credit_desc: guide,
      })
    },

    'credit/getcreditlist'({ world, data, person }) {
      const month = `${data.year}-${data.month?.padStart(2, '0')}`
      const rows = pointsLedger(world)
        .filter((row) => row.person === person!.id && !row.pending && clockText(row.time).startsWith(month))
        .filter((row) => !data.ctype || row.points < 0 === (data.ctype === '1'))
      const told = rows.map(({ id, shop, msg, time, points, source, orderId }) => ({
        id,
        uselogo: shop ? shopSummary(world, shop).logo : picture(world, 'entry:coin'),
        shopname: shop ? shopSummary(world, shop).name : '',
        msg,
        create_time: clockText(time),
        credit: points > 0 ? `+${points}` : String(points),
        ctype: Number(points < 0),
        order_soure: source,
        order_id: orderId,
        remark: '',
      }))
      const total = (sign: number) => sum(rows, ({ points }) => Math.max(0, sign * points)) || ''
      return ok({ ...page(told, data), increasecredit: total(1), reducecredit: total(-1) })
    },

    'credit/get_recorded_order': ({ world, person }) =>
      ok({
        recordedCredit: pendingInAll(world, person!.id),
        tablist: [...ownChannels, ...platforms].map(({ code, name }) => ({ channel_code: code, channel_name: name })),
      }),
    'credit/get_recored_order_list'({ world, data, person }) {
      const { type = '' } = data
      if (!ownChannels.some(({ code }) => code === type)) return ok(page(unsettled(world, person!.id, type), data))
      return ok(page(ownOrders(world, person!.id, type !== 'vorlixs'), data))
    },

    'credit/getSpecialCreditDetail'({ world, data, person }) {
      const own = boundOf(world, person!.id)
      const rows = own.map(({ shop, points }) => {
        const [{ logo, name } = shopSummary(world, shop), ...related] = jointShops(world, shop).map((id) =>
          shopSummary(world, id),
        )
        const relationshop = related.map((one) => ({ id: one.id, logo: one.logo, sspname: one.name }))
        return { shopid: shop, logo, name, credit: points.toFixed(2), relationshop }
      })
      return ok({ special_credit: sum(own, (row) => row.points).toFixed(2), list: page(rows, data) })
    },

    'credit/integralcard'({ world, data }) {
      const card = cardWith(world, data.key)
      if (!card) return fail('积分卡不存在')
      return ok({ name: shopSummary(world, card.shop).name, card_no: card.card_no, amount: card.amount.toFixed(2) })
    },
    'credit/integralexchange'({ world, data, person }) {
      const card = cardWith(world, data.key)
      if (!card || card.used) return fail(card ? '该积分卡已被兑入' : '积分卡不存在')
      card.used = true
      const held = boundOf(world, person!.id).find(({ shop }) => shop === card.shop)
      if (held) held.points += card.amount
      else shopPoints(world).push({ person: person!.id, shop: card.shop, points: card.amount })
      return ok({}, '兑入成功')
    },
    'credit/shopcredit'({ world, data, person }) {
      const held = boundOf(world, person!.id).find(({ shop }) => shop === Number(data.shop_id))
      if (!held) return fail('您还没有该商家的积分')
      const card_no = `66${held.shop}${held.person}`
      const codes = { qrcode: qrPicture(world, card_no), barcode: barPicture(world, card_no) }
      return ok({ name: shopSummary(world, held.shop).name, card_no, credit: held.points.toFixed(2), ...codes })
    },
  },

  actions: {
    pointsCards: {
      title: '还能兑入的积分卡',
      live: true,
      run: (world) =>
        pointsCards(world)
          .flatMap(({ key, used }) => (used ? [] : pointsCardCode(world, key)))
          .join(' '),
    },
  },
})
