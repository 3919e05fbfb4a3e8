/*
 * Takes payment for whatever a person owes, be it orders or other payables. `named` finds the
 * records, `aboutDue` passes on the unpaid ones or explains why nothing is due, and `unifiedpay`
 * runs the checks. It then settles at once if no cash is left to pay, or else announces a prepay
 * and returns what the app needs to start WeChat or Alipay. `lianlian/payQuery` and
 * `pay/getPayInfo` tell the outcome afterwards, and `app-pay` sends its own kind of payable
 * through the same `unifiedpay`.
 */
import { defineArea, fail, ok, type Answer, type Call, type Endpoint, type Person, type World } from '../kit'
import { cardBalance } from '../records/cards'
import { fen, sum, yuanText } from '../records/money'
import { orders, type Order } from '../records/orders'
import { bookPayable, cardPart, obstacleTo, payables, settle, stateOf, type Payable } from '../records/payables'
import { accountOf, people, personWith } from '../records/people'
import { pointsOf } from '../records/points'
import { announce, channels, hold, isHeld, prepayIn, wechatFields } from '../records/prepays'
import { passwordRefusal } from '../records/wallet'

const isOrder = (payable: Payable): payable is Order => payable.from === 'order'
/**
 * A single bonded order makes the whole payment count as bonded.
 */
const isBonded = (due: Payable[]) => due.some((one) => isOrder(one) && one.seller.shoptype === 3)
/**
 * Other payables have no seller or coupon fields, so they are left out of the sum.
 */
const total = (due: Payable[], of: (order: Order) => number) => sum(due.filter(isOrder), of)

/** All that a kind and an id or number name; several for a trade. */
function named(world: World, from: unknown, key: unknown): Payable[] {
  // A trade number is shared by the orders placed together, so this can return several.
  if (from === 'trade') return orders(world).filter((order) => order.trade === Number(key))
  // The key may be the id or the number, but it counts only together with the right kind.
  return [...orders(world), ...payables(world)].filter(
    (one) => one.from === from && [String(one.id), one.sn].includes(String(key)),
  )
}

const unpaidOf = (all: Payable[]) => all.filter((one) => stateOf(one) === 'unpaid')
/**
 * A trade with one order paid and the other cancelled counts as paid. An empty list does not,
 * since at least one must be paid.
 */
const isPaid = (all: Payable[]) => !unpaidOf(all).length && all.some((one) => one.state === 'paid')

/** Why nothing is due. */
function closedText(all: Payable[]): string {
  // Meant for lists with nothing unpaid. The order matters: paid wins over refunded, and cancelled
  // is what remains.
  if (!all.length) return '订单不存在'
  if (isPaid(all)) return '订单已支付'
  return all.some((one) => one.state === 'refunded') ? '订单已退款' : '订单已取消'
}

/**
 * Somebody else's records are filtered out, so asking for them reads as an order that does not
 * exist.
 */
const askedFor = ({ world, person, data }: Call) =>
  named(world, data.from, data.order_id).filter((one) => one.person === person!.id)

/** An endpoint about what the signed-in person still owes. */
const aboutDue =
  (answer: (call: Call, due: Payable[]) => Answer): Endpoint =>
  (call) => {
    // In a partly paid trade only the orders still unpaid reach the endpoint, so nothing is
    // charged again.
    const all = askedFor(call)
    return unpaidOf(all).length ? answer(call, unpaidOf(all)) : fail(closedText(all))
  }

const pendingText = '支付处理中，请稍后查询'

/** Whatever keeps a payment from starting. */
function refusalOf(world: World, person: Person, due: Payable[], secret: object): Answer | undefined {
  // A payment whose news is held back comes first, so that the same debt cannot be paid a second
  // time meanwhile.
  const obstacle = isHeld(world, due) ? pendingText : obstacleTo(world, due)
  if (obstacle) return fail(obstacle)
  const account = accountOf(world, person)
  const byCards = sum(due, cardPart)
  // Only the part paid by cards counts towards this limit, and exactly 800.00 still passes.
  if (byCards > 800_00 && !account.certification_info.is_card_url) return fail('请上传身份证件', 4003)
  // The agreement frees a person from the password only if no points are used. Without it, 250
  // yuan by card needs the password; 150 yuan does not, even with points.
  const passwordFree = account.protocol_status && !due.some((one) => one.points)
  const refusal = byCards > 200_00 && !passwordFree && passwordRefusal(world, person, secret)
  return refusal ? fail(refusal) : undefined
}

function unifiedpay({ world, person, data }: Call, due: Payable[]): Answer {
  const refusal = refusalOf(world, person!, due, data)
  if (refusal) return refusal
  const way = data.pay_way === '2' ? 'alipay' : 'wechat'
  // Relies on a list that is not empty, which `aboutDue` and `app-pay` both check before calling.
  const first = due[0]!

  // Cards, points or coupons have covered everything, so there is nothing to send to a payment
  // channel and the debt is settled here.
  if (!sum(due, (one) => one.cash)) {
    settle(world, due, 'balance')
    if (first.smartCard && !first.cards.length) return ok('EasyTongPay')
    if (way === 'wechat') return ok({ order_sn: first.sn })
    // Built with `fail` because of its code, yet by now the payment has been made, as the text
    // says.
    return first.from === 'telephoneBill' || data.orderAli ? fail('支付成功', 20001) : ok()
  }

  const prepay = announce(world, way, due)
  if (way === 'wechat') return ok(wechatFields(prepay))
  // Bonded orders paid with `orderAli` get the bare trade number; other Alipay payments get an
  // address to open.
  if (data.orderAli && isBonded(due)) return ok({ trade_no: prepay.token })
  const query = `out_trade_no=${prepay.token}&total_amount=${yuanText(prepay.amount)}`
  return ok({ gateway_url: `https://openapi.alipay.example/gateway.do?${query}` })
}

/** Another app's ordering service, for which the mini program takes the payment. */
const ordering =
  (wrap: (fields: object) => object): Endpoint =>
  ({ world, data }) => {
    if (!data.openid) return fail('缺少 openid')
    // The prepay is announced with an empty list of debts, so its amount must come from the
    // request; a missing one counts as 0.
    const prepay = announce(world, 'wechat', [], fen(data.amount ?? 0))
    const order_id = data.order_id ?? 60_000 + channels(world).prepays.length
    return ok({ code: 1, order_id, total_amount: yuanText(prepay.amount), data: wrap(wechatFields(prepay)) })
  }

export default defineArea({
  title: '支付',

  signedInApi: {
    'order/getPayWay': aboutDue(({ world, person }, due) => {
      const [cash, byCards] = [sum(due, (one) => one.cash), sum(due, cardPart)]
      // One offline order is enough for 'offline', and the earliest `cancelTime` applies to the
      // payment as a whole. The total shown is only the cash, with the card part given separately.
      return ok({
        shop_type: total(due, (order) => Number(order.seller.shoptype === 1)) ? 'offline' : 'online',
        shoptype: isBonded(due) ? 3 : (due.find(isOrder)?.seller.shoptype ?? 0),
        cancel_time: Math.min(...due.map((one) => one.cancelTime)),
        total_amount: yuanText(cash),
        order_amount: yuanText(cash),
        card_amount: yuanText(byCards),
        card_amount_all: byCards / 100,
        is_card: byCards ? '1' : '0',
        is_integral: due.some((one) => one.points) ? '1' : '0',
        user_info: { protocol_status: String(accountOf(world, person!).protocol_status) },
      })
    }),
    'pay/unifiedpay': aboutDue(unifiedpay),
    'lianlian/payQuery'(call) {
      const all = askedFor(call)
      if (isPaid(all)) return ok({}, '支付成功')
      // Must come before the unpaid case: a held payment is still unpaid in the books and would be
      // reported as never made.
      if (isHeld(call.world, all)) return fail(pendingText)
      return fail(unpaidOf(all).length ? '订单未支付' : closedText(all))
    },
  },

  api: {
    'pay/getPayInfo'({ world, data: { out_trade_no = '' } }) {
      // The number may be that of a prepay, which can cover several debts, or that of a single
      // order.
      const due = prepayIn(world, out_trade_no)?.due ?? orders(world).filter((order) => order.sn === out_trade_no)
      // This endpoint needs no sign-in and tells only of paid debts; an unpaid one reads as not
      // existing.
      if (!isPaid(due)) return fail('订单不存在')
      const first = due[0]!
      const trade = due.length > 1 && due.find(isOrder)?.trade
      // These parts add up to `lianlian_total_amount`: 50 in cash, 30 by card, 2 in points and 8
      // by coupon give 90.00. A new part added here enters the total and the answer by itself.
      const parts = {
        order_amount: sum(due, (one) => one.cash),
        card_amount: sum(due, (one) => cardPart(one) + one.smartCard),
        credit_discount_amount: sum(due, (one) => one.pointsAmount),
        discount_amount: total(due, (order) => order.couponDiscount),
        platform_coupon_price: total(due, (order) => order.platformDiscount),
      }
      return ok({
        order_type: trade ? 'trade' : first.from,
        order_id: trade || (first.from === 'voucher' ? first.sn : first.id),
        shop_id: first.shop,
        lianlian_total_amount: yuanText(sum(Object.values(parts), Number)),
        ...Object.fromEntries(Object.entries(parts).map(([name, amount]) => [name, yuanText(amount)])),
      })
    },
    'ordering/supply/submit_order': ordering((fields) => fields),
    'ordering/supply/get_pay_way': ordering((fields) => fields),
    'ordering/shopOrder/create_order': ordering((payload) => ({ payload })),
  },

  pay: {
    /** Pays what scan-to-pay has booked as "aggregatePay": by WeChat where an open id comes along, else by Alipay. */
    'pay/api/pay/app-pay'(world, body) {
      const all = named(world, 'aggregatePay', body.orderSn)
      const due = unpaidOf(all)
      if (!due.length) return fail(closedText(all), 400)
      // The request names no person, so the owner of the debt is taken as the payer.
      const person = people(world).find(({ id }) => id === due[0]!.person)!
      const call = { world, person, data: { ...body, pay_way: body.openid ? '1' : '2' } }
      // The call is put together by hand with just the three fields `unifiedpay` reads, hence the
      // cast. Reading another one there would break this caller.
      const { code, msg, data } = unifiedpay(call as unknown as Call, due)
      if (code !== 1) return fail(msg, 400)
      // These callers expect 200 for success where the other endpoints use 1, and the WeChat
      // fields as one JSON text.
      return { code: 200, msg, data: body.openid ? { payload: JSON.stringify(data) } : data }
    },
  },

  actions: {
    channelNews: {
      title: '支付结果通知',
      fields: (world) => ({
        arrives: {
          label: '微信、支付宝的到账通知',
          options: { now: '立即送达', held: '暂不送达' },
          chosen: channels(world).holds ? 'held' : 'now',
        },
      }),
      run: (world, { arrives }) => hold(world, arrives === 'held'),
    },
    payable: {
      title: '记一笔待付款（充值、缴费等）',
      fields: { mobile: '13800000001', from: 'voucher', cash: '45' },
      run(world, { mobile, from = 'voucher', cash = '45' }) {
        const { id, sn } = bookPayable(world, { from, person: personWith(world, mobile).id, cash: fen(cash) })
        return { id, sn }
      },
    },
    books: {
      title: '小满的账目',
      live: true,
      run(world, { mobile }) {
        const { id } = personWith(world, mobile)
        // Everything no longer open counts as taken, including payments later returned, which are
        // added up separately.
        const taken = channels(world).prepays.filter(({ state }) => state !== 'open')
        const returned = sum(
          taken.flatMap(({ due }) => due),
          (one) => one.cashBack ?? 0,
        )
        // `returned` appears only once some cash has gone back.
        return {
          cards: yuanText(cardBalance(world, id)),
          points: pointsOf(world, id),
          taken: taken.map(({ way, amount }) => `${way} ${yuanText(amount)}`),
          ...(returned > 0 && { returned: yuanText(returned) }),
        }
      },
    },
  },
})
