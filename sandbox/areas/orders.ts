/*
 * Serves a signed-in buyer's orders and offers actions that book, advance and scan orders from the
 * merchant's side. Calls about one order pass through aboutOrder, which finds it among the
 * caller's own before the handler runs. Scanning leaves code ids and an order id in the scans map,
 * keyed by person; the socket handlers hand them out and loading an order's detail clears them.
 * Amounts are in fen inside, while the action fields take yuan.
 */
import { defineArea, fail, ok, pageOf, records, type Answer, type Call, type Endpoint, type World } from '../kit'
import { isRunning, liveCases, unusedCodes } from '../records/afterSales'
import { cardFrom, bookBill } from '../records/cards'
import { goods, goodsOf, isLocal, type Goods } from '../records/goods'
import { fen } from '../records/money'
import { lineRow, orderDetail, orderRow } from '../records/orderRows'
import * as book from '../records/orders'
import { parcelsOf } from '../records/parcels'
import { cancel, payables, refund, settle } from '../records/payables'
import { personWith } from '../records/people'

/**
 * Wraps a handler so that it receives a found order. An id outside the caller's own orders gets
 * the same refusal as one that doesn't exist.
 */
const aboutOrder =
  (answer: (order: book.Order, call: Call) => Answer): Endpoint =>
  (call) => {
    // Either field name may carry the id. With neither, Number gives NaN, which equals no id, so
    // the call ends in the refusal.
    const id = Number(call.data.id ?? call.data.order_id)
    const order = book.ordersOf(call.world, call.person!.id).find((one) => one.id === id)
    return order ? answer(order, call) : fail('订单不存在')
  }

/** What tills have scanned, until the buyer's phone asks or loads an order anew. */
const scans = records(() => new Map<number, { codes: number[]; order?: number }>())

/**
 * Marks the codes first, because the last step asks which are still unused and finishes the order
 * once none remain.
 */
function scan(world: World, order: book.Order, codes: book.OrderCode[], all: boolean): void {
  for (const code of codes) code.used = true
  // Codes not yet told are kept in front of the new ones: 5 waiting and 6 scanned gives [5, 6].
  // The order id isn't kept, so a single scan after a full one clears it.
  const untold = scans(world).get(order.person)?.codes ?? []
  scans(world).set(order.person, {
    codes: [...untold, ...codes.map(({ id }) => id)],
    order: all ? order.id : undefined,
  })
  if (!unusedCodes(order).length) book.finishOrder(world, order)
}

/**
 * Tests by which unpaidOrder picks the first fitting item. Local goods count from shop 101 alone.
 */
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
      // Cleared before the result is known, so a failed lookup drops the waiting scans as well.
      scans(world).delete(person!.id)
      if (order) return ok(orderDetail(world, order))
      // A bill without goods is confirmed with an empty answer, since there is no order to
      // describe.
      return payables(world).some((one) => one.id === id) ? ok() : fail('订单不存在')
    },
    'order/lists'({ world, person, data }) {
      // No type means all orders; an unknown type matches nothing and gives an empty list instead
      // of an error.
      const found = book.ordersOf(world, person!.id).filter(book.orderKinds[data.type ?? 'all'] ?? (() => false))
      return ok({ list: pageOf(found, data).map(orderRow), count: found.length })
    },
    'order/cancel': aboutOrder((order) => (cancel(order) ? ok({}, '取消成功') : fail('订单状态已变化，无法取消'))),
    'order/del': aboutOrder((order) => {
      // Both checks are needed: an order may have reached status 3 or 4 while an after-sales case
      // still runs. Deleting sets a flag and leaves the record in place.
      if (![3, 4].includes(book.orderStatus(order))) return fail('订单尚未结束，不能删除')
      if (order.cases.some(isRunning)) return fail('售后处理中，不能删除订单')
      order.deleted = true
      return ok({}, '删除成功')
    }),
    'order/confirm': aboutOrder((order, { world }) => {
      if (order.cases.some(isRunning)) return fail('订单有售后正在处理')
      // finishOrder runs only at status 2, and its own result can still turn the answer into a
      // refusal.
      return book.orderStatus(order) === 2 && book.finishOrder(world, order) ? ok() : fail('订单不是待收货状态')
    }),
    'order/urge': aboutOrder((order) => (book.orderKinds.shipping!(order) ? ok() : fail('订单不是待发货状态'))),
    'order/orderTraces': aboutOrder((order) => {
      // Gives one entry for each parcel, with its line wrapped in a list. The title follows the
      // whole order's doneTime, not the single parcel.
      const shipping = parcelsOf(order).map(({ line, courier, number, traces }) => ({
        sendgoods: [lineRow(line)],
        shipping_name: courier,
        invoice_no: number,
        traces,
      }))
      return ok({ delivery: { title: order.doneTime ? '已签收' : '运输中', shipping } })
    }),
  },

  socket: {
    offcode_scan_code(world, person) {
      // shift takes one id out per call, so two scanned codes are told in two calls, oldest first.
      const offcode_id = scans(world).get(person.id)?.codes.shift()
      return offcode_id && { offcode_id }
    },
    offcode_scan_code_all(world, person) {
      const order_id = scans(world).get(person.id)?.order
      // Deleting the entry makes the order id be told once, and drops code ids still queued in it.
      if (order_id) scans(world).delete(person.id)
      return order_id && { order_id }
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
        // Books the full amount, not the gap: with 500 fen on the card and 1000 to pay, 1000 is
        // added.
        if (purse && purse.balance < amount) bookBill(purse, { type: 1, amount, shop: seller.id })
        // The line's price is the sum of its parts, so they cover it exactly. Cash 38.5, card 10
        // and 200 points make 3850 + 1000 + 200 = 5050 fen.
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
        // The payInfo JSON is percent-encoded because its quotes and braces would otherwise break
        // the query.
        return { sn, payInfo, open: `${cashier}?payInfo=${encodeURIComponent(JSON.stringify(payInfo))}` }
      },
    },
    paidOrder: {
      title: '下一笔已付款订单（湖畔小笼馆，可用其会员卡）',
      fields: {
        delivery: { label: '方式', options: { 3: '到店消费', 1: '自提', 2: '同城配送', 0: '快递' }, chosen: '3' },
        num: '3',
        card: '0',
      },
      run(world, { delivery = '3', num = '3', card = '0' }) {
        const item = goodsOf(world, delivery === '3' ? 10101 : 10111)!
        const fields = book.orderFor(world, [[item, Number(num)]], Number(delivery) as book.Order['delivery'])
        // The card pays at most what the order costs: for 6000 fen, a card field of 100 yuan is
        // cut to 6000 and leaves no cash.
        const amount = Math.min(fields.cash, fen(card))
        const cards = amount ? [{ id: cardFrom(world, fields.person, fields.seller, 0).id, amount }] : []
        const order = book.bookOrder(world, { ...fields, cards, cash: fields.cash - amount })
        // If settle returns nothing, the order's id and number are shown instead.
        return settle(world, [order], 'wechat') ?? { id: order.id, sn: order.sn }
      },
    },
    orderStep: {
      title: '商家处理订单（不填订单号则为最近一笔可以这样处理的）',
      fields: {
        step: {
          label: '操作',
          options: { send: '发货', partly: '部分发货', finish: '完成或交付自提', refund: '整单退款' },
          chosen: 'send',
        },
        sn: '',
      },
      run(world, { sn, step }) {
        // some stops at the first order on which the step succeeds, so one run changes one order.
        const done = book.orders(world).some((order) => {
          // A given number singles out that order, even with a case running; without one, orders
          // with a running case are passed over.
          if (sn ? order.sn !== sn : order.cases.some(isRunning)) return false
          if (step === 'refund') return !liveCases(order).length && refund(world, order)
          return step === 'finish' ? book.finishOrder(world, order) : book.sendOrder(order, step === 'partly')
        })
        return done ? undefined : '没有可以这样处理的订单'
      },
    },
    scanOrderCode: {
      title: '收银台扫订单的券码（不填券码则为最近一笔待使用的订单）',
      fields: { which: { label: '扫', options: { one: '一张', all: '统一核销码' }, chosen: 'one' }, code: '' },
      run(world, { which, code }) {
        for (const order of book.orders(world).filter(book.orderKinds.is_use!)) {
          // A typed code overrules the choice of one or all: it counts as "all" when it equals the
          // order's own code.
          const all = code ? code === book.ownCode(order) : which === 'all'
          const codes = unusedCodes(order).filter(({ text }) => all || !code || text === code)
          // Unless all are meant, the first match alone is scanned, even if an empty code field
          // let every unused code through.
          if (codes.length) return scan(world, order, all ? codes : codes.slice(0, 1), all)
          // An order with delivery 1 may have no codes to mark, so its own code finishes it
          // directly. void makes the action return undefined, as after a scan; text comes back
          // only when nothing fitted.
          if (code && all && order.delivery === 1) return void book.finishOrder(world, order)
        }
        return '没有可核销的券码'
      },
    },
  },
})
