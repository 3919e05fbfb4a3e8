import { defineArea, fail, ok, type World } from '../kit'
import { cardFrom, cards, bookBill } from '../records/cards'
import { goods, isLocal, type Goods } from '../records/goods'
import { clockText, fen, now, yuanText } from '../records/money'
import * as book from '../records/orders'
import { cardPart, payables, refund } from '../records/payables'
import { personWith } from '../records/people'

const payWays = { wechat: '微信支付', alipay: '支付宝支付', balance: '余额支付' }

function orderDetail(world: World, order: book.Order) {
  const status = book.orderStatus(order)
  return {
    id: order.id,
    order_sn: order.sn,
    order_status: status,
    delivery_type: order.delivery,
    distribution_type: order.delivery,
    is_recuperate: order.seller.is_recuperate,
    is_kaquan: Number(order.isKaquan),
    cancelTime_order: status === 0 ? order.cancelTime - now() : 0,
    consignee: order.consignee,
    mobile: order.mobile,
    delivery_address: order.address,
    shop_id: order.shop,
    shop: order.seller,
    order_goods: order.lines.map((line) => ({
      id: line.id,
      goods_id: line.goods,
      item_id: line.item,
      image: line.image,
      goods_name: line.name,
      spec_value: line.spec,
      goods_price: yuanText(line.price),
      goods_num: line.num,
      is_comment: line.reviewed,
      refund_status: line.refund,
    })),
    goods_price: yuanText(book.goodsAmount(order.lines)),
    shipping_price: yuanText(order.shipping),
    member_amount: yuanText(order.memberDiscount),
    discount_amount: yuanText(order.couponDiscount),
    platform_coupon_price: yuanText(order.platformDiscount),
    credit_discount_amount: yuanText(order.pointsAmount),
    card_name: order.cards.map((part) => cards(world).find(({ id }) => id === part.id)!.name).join('、'),
    card_amount: yuanText(cardPart(order)),
    smart_card_amount: yuanText(order.smartCard),
    total_amount: yuanText(order.cash),
    give_credit: order.givesPoints,
    user_remark: order.remark,
    pay_way: order.way ? payWays[order.way] : '',
    create_time: clockText(order.createTime),
    pay_time: clockText(order.payTime),
    shipping_time: clockText(order.sentTime),
    confirm_take_time: clockText(order.doneTime),
  }
}

const kinds: Record<string, (item: Goods) => boolean> = {
  local: (item) => isLocal(item) && item.shop === 101,
  mall: (item) => !isLocal(item) && !item.bonded,
  bonded: (item) => item.bonded,
}

export default defineArea({
  title: '订单',

  signedInApi: {
    /** The cashier also asks with the id of a trade, or of a bill that has no goods. */
    'order/getOrderDetail'({ world, person, data }) {
      const id = Number(data.id)
      const order = book.ordersOf(world, person!.id).find((one) => one.id === id || one.trade === id)
      if (order) return ok(orderDetail(world, order))
      return payables(world).some((one) => one.id === id) ? ok() : fail('订单不存在')
    },
  },

  actions: {
    /** The shop's card is topped up where it holds too little. Points count a fen each. */
    unpaidOrder: {
      title: '下一笔待付款订单',
      fields: {
        kind: { label: '商品', options: { local: '周边商家', mall: '商城', bonded: '保税' }, chosen: 'local' },
        mobile: '13800000001',
        cash: '38.5',
        card: '0',
        points: '0',
      },
      run(world, { mobile, kind = 'local', cash = '38.5', card = '0', points = '0' }) {
        const person = personWith(world, mobile).id
        const item = goods(world).find(kinds[kind]!)!
        const seller = book.sellerOf(world, item.shop, item.bonded)
        const [amount, spent] = [fen(card), Number(points)]
        const purse = amount ? cardFrom(world, person, seller, 0) : undefined
        if (purse && purse.balance < amount) bookBill(purse, { type: 1, amount, shop: seller.id })
        const { id, sn } = book.bookOrder(world, {
          ...book.receiver,
          person,
          seller,
          delivery: kind === 'local' ? 1 : 0,
          lines: [{ ...book.lineOf(world, item), price: fen(cash) + amount + spent }],
          cash: fen(cash),
          cards: purse ? [{ id: purse.id, amount }] : [],
          points: spent,
          pointsAmount: spent,
        })
        const payInfo = { orderId: id, orderType: 'order', from: kind === 'local' ? 'offline' : 'xsOrder' }
        const cashier = `${new URL(world.base).origin}/#/packagePageA/pages/index/order/order_pay`
        return { sn, payInfo, open: `${cashier}?payInfo=${encodeURIComponent(JSON.stringify(payInfo))}` }
      },
    },
    orderStep: {
      title: '商家处理订单（不填订单号则为最近付款的一笔）',
      fields: {
        step: { label: '操作', options: { send: '发货', finish: '完成或核销', refund: '退款' }, chosen: 'send' },
        sn: '',
      },
      run(world, { sn, step }) {
        const order = book.orders(world).find((one) => (sn ? one.sn === sn : one.state === 'paid'))
        if (!order) return '没有这笔订单'
        const done =
          step === 'refund'
            ? refund(world, order)
            : step === 'finish'
              ? book.finishOrder(world, order)
              : book.sendOrder(order)
        return done ? undefined : '订单现在不能这样处理'
      },
    },
  },
})
