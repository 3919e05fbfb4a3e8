/*
 * Prices, books and follows up what a payer owes at a merchant's counter. atCounter turns the ids
 * in a request into a payer, a shop and an amount, and priceScan works out how coupons, cards,
 * accounts and points share that amount. The query calls only report such a price; createOrder
 * works it out again, compares it with what the app showed and books an order. Later calls find
 * that order to report it, issue a write-off code or refund it. Amounts are fen inside and yuan
 * text in most answers.
 */
import { randomInt } from 'node:crypto'
import { defineArea, fail, type Answer, type Person, type World } from '../kit'
import type { HeldCoupon } from '../records/coupons'
import { clockText, fen, now, yuanText } from '../records/money'
import { cancel, cardPart, payables, refund, settle } from '../records/payables'
import { accountOf, people } from '../records/people'
import { pointsOf } from '../records/points'
import { isHeld } from '../records/prepays'
import {
  accountsFor,
  bookScanOrder,
  cardsFor,
  couponsAt,
  isWaiting,
  namesOf,
  payeeName,
  payeeOf,
  priceScan,
  reaches,
  scanOrderOf,
  scanOrders,
  takesSmartCards,
  unfinishedAt,
  waitingOf,
  writesOff,
  type ScanOrder,
  type ScanPrice,
} from '../records/scanOrders'
import { shopLogo, shopOf, type Shop } from '../records/shops'
import { passwordRefusal } from '../records/wallet'

/* The pay service of scan-to-pay. `app-pay` stands with the other ways of paying, in `cashier.ts`. */

type Body = Record<string, unknown>

const done = (data: unknown = {}): Answer => ({ code: 200, msg: '成功', data })
/**
 * Refusals carry code 400 by default; the write-off calls use fail with 500 for a used or expired
 * code.
 */
const refuse = (msg: string) => fail(msg, 400)
/**
 * Reads one key of a nested record and gives undefined when the record itself is missing.
 */
const inner = (body: Body, name: string, key: string) => (body[name] as Body | undefined)?.[key]

/**
 * What a handler can rely on once atCounter has let a call through; amount is in fen.
 */
interface Counter {
  world: World
  person: Person
  shop: Shop
  amount: number
}

/** A call that names a payer and a merchant. */
const atCounter = (answer: (counter: Counter, body: Body) => Answer) => (world: World, body: Body) => {
  // The id is compared with the account's sn, not the person's id, and may come under either of
  // two names.
  const person = people(world).find((one) => accountOf(world, one).sn === (body.userId ?? body.user_id))
  const shop = payeeOf(world, body.shopId)
  // If both are missing, the merchant's message wins.
  if (!person || !shop) return refuse(shop ? '用户不存在' : '商户不存在，请重新扫码')
  return answer({ world, person, shop, amount: fen(String(body.orderAmount)) }, body)
}

/**
 * An amount of 0 is passed on as undefined, so accounts can be listed before the payer has typed a
 * sum. An account with a refusal stays in the list, with useFlag 0 and the refusal as its rule.
 */
function ewalletOf({ world, person, shop, amount }: Counter) {
  const ewallets = accountsFor(world, person, shop, amount || undefined).map((account) => ({
    index: account.id,
    eWalletName: account.title,
    balance: yuanText(account.balance),
    useFlag: account.refusal ? 0 : 1,
    useRules: account.refusal ?? '',
    superCard: Number(account.advanceFunded),
  }))
  return { ewalletFlag: ewallets.length ? 1 : 0, easytongFlag: Number(takesSmartCards(shop)), ewallets }
}

/**
 * In fen, so 200 yuan. The comparison is strict: 20000 needs no password, 20001 may.
 */
const passwordAbove = 200_00

/** Whether the card's part needs the password of this payer. */
const isGuarded = (world: World, person: Person, byCard: number, points: number) =>
  byCard > passwordAbove && (!accountOf(world, person).protocol_status || points > 0)

/**
 * Point and card fields are left out when unused, while unused coupons are null. The smart card's
 * part is a number, 12.5 for 1250 fen, where the other sums are text. A point is worth one fen, so
 * yuanText can take the points as they are.
 */
const pricingOf = (price: ScanPrice) => ({
  money: yuanText(price.cash),
  giftPoint: price.givesPoints,
  ewalletMoney: price.smartCard / 100,
  ...(price.points && { point: price.points, pointMoney: yuanText(price.points) }),
  couponListId: price.usedCoupon?.id ?? null,
  platformCouponListId: price.usedPlatform?.id ?? null,
  ...(price.usedCard && { cardId: price.usedCard.id, prepaidMoney: yuanText(price.card) }),
  prepaidPassword: price.card > passwordAbove ? 1 : null,
})

/**
 * Splits coupon ids into usable and unusable. Each coupon lands in one of the lists, in the order
 * held.
 */
const sorted = (held: HeldCoupon[], isUsable: (one: HeldCoupon) => boolean) =>
  done({
    availableCouponId: held.filter(isUsable).map(({ id }) => id),
    disableCouponId: held.filter((one) => !isUsable(one)).map(({ id }) => id),
  })

function initialize(counter: Counter): Answer {
  const { world, person, shop } = counter
  const waiting = waitingOf(world, person).find((order) => order.shop === shop.id)
  // An order still waiting at this shop cuts the answer short: the app gets its number and none of
  // the payment choices.
  if (waiting) return done({ shopName: shop.name, orderSn: waiting.sn })
  const point = pointsOf(world, person.id)
  return done({
    shopName: shop.name,
    logo: shopLogo(world, shop),
    ip: '192.0.2.18',
    isSpecial: Number(writesOff(shop)),
    coupon: couponsAt(world, person, shop).map(({ id, coupon, expires }) => ({
      couponListId: id,
      couponType: coupon.shop_id ? 0 : 1,
      couponMoney: coupon.money,
      conditionMoney: coupon.condition_money,
      useTimeEnd: expires,
    })),
    prepaid: cardsFor(world, person, shop).map((card) => {
      // A card may have been issued by another shop, so its name and logo come from the issuer, or
      // from this shop if the issuer isn't found.
      const issuer = shopOf(world, card.shop) ?? shop
      const { id: cardId, type: cardType } = card
      return { cardId, cardType, balance: yuanText(card.balance), shopName: issuer.name, logo: shopLogo(world, issuer) }
    }),
    point,
    pointMoney: yuanText(point),
    ewallet: ewalletOf(counter),
  })
}

/**
 * The steps run from checks to changes: a refused request returns before an earlier order is
 * cancelled or a new one is booked.
 */
function createOrder({ world, person, shop, amount }: Counter, body: Body): Answer {
  if (amount <= 0) return refuse('请输入支付金额')
  // The price is worked out afresh from the chosen ids; the sums sent by the app are used for the
  // comparison alone.
  const price = priceScan(world, person, shop, amount, {
    coupon: body.couponListId,
    platform: inner(body, 'platCoupon', 'couponListId'),
    card: body.cardId,
    account: inner(body, 'ewallet', 'index'),
    points: Number(body.pointUsed) > 0,
  })
  const told = [body.money, body.prepaidMoney, body.pointMoney].map((yuan) => fen(String(yuan)))
  // Compares all three parts at once as text. For 40 yuan with 10 on the card, both sides must
  // read 3000,1000,0; a coupon that has meanwhile gone would change the first part.
  if (told.join() !== [price.cash, price.card, price.points].join()) return refuse('订单金额有变化，请重新确认')

  const account = accountOf(world, person)
  // Above 800 yuan by card, the account needs is_card_url. The reply is a success with ret_code
  // 4003, not a refusal, so the app has to look at ret_code.
  if (price.card > 800_00 && !account.certification_info.is_card_url) return done({ ret_code: '4003' })
  // The password is looked at only when the card's part is guarded; otherwise refusal is false and
  // the order goes on.
  const refusal =
    isGuarded(world, person, price.card, price.points) && passwordRefusal(world, person, body, { keep: true })
  if (refusal) return refuse(refusal)

  const before = unfinishedAt(world, person, shop)
  // A held earlier order may still turn out paid, so it blocks a new one. One that isn't held is
  // cancelled first, which keeps it from standing beside the new order.
  if (before && isHeld(world, [before])) return refuse('上一笔支付处理中，请稍后查询')
  if (before) cancel(before)
  const order = bookScanOrder(world, person, shop, price, body.payMethodsArr as string[])
  // If points, coupons or the smart card cover everything, nothing is left for the cashier: 500
  // fen paid wholly with points gives cash 0 and card 0, the order is settled here and app_pay is
  // 0. A card part still goes through app_pay 1.
  const isCovered = !price.cash && !price.card
  if (isCovered) settle(world, [order], 'balance')
  return done({ ret_code: '0000', app_pay: isCovered ? 0 : 1, txn_seqno: order.sn, user_id: account.sn })
}

/**
 * Explains why an order can't be used: a refunded one has its own message, and any other state or
 * a missing order reads as not found.
 */
const notWaiting = (order?: ScanOrder) => refuse(order?.state === 'refunded' ? '订单已退款' : '订单不存在')

export default defineArea({
  title: '支付服务',

  pay: {
    'pay/api/pay/initialize-query-pay': atCounter(initialize),
    'pay/api/pay/card-recharge': atCounter(({ world, person, shop }) => {
      // Answers 0 if the shop offers no recharge, 2 if it is a welfare shop and the payer has a
      // card of type 1 there, and 1 otherwise.
      if (!shop.recharge_list.length) return done(0)
      return done(shop.is_welfare && cardsFor(world, person, shop).some(({ type }) => type === 1) ? 2 : 1)
    }),

    'pay/api/pay/default-query-pay': atCounter((counter) => {
      const { world, person, shop, amount } = counter
      // An account is suggested only when none of the payer's cards has a balance, so a card with
      // money goes first.
      const account = cardsFor(world, person, shop).some(({ balance }) => balance) ? undefined : 'best'
      const price = priceScan(world, person, shop, amount, { coupon: 'best', platform: 'best', card: 'best', account })
      return done({ ...pricingOf(price), ewallet: ewalletOf(counter), ewalletIndex: price.account?.id ?? '' })
    }),
    'pay/api/pay/assign-query-pay': atCounter(({ world, person, shop, amount }, body) => {
      // Each id counts only together with its flag. A coupon id sent with isUseCoupon off gives a
      // falsy wish and is ignored.
      const wishes = {
        coupon: body.isUseCoupon && body.couponListId,
        platform: body.isUsePlatformCoupon && body.platformCouponListId,
        card: body.isUseCard && body.cardId,
        account: body.isUseEwallet && inner(body, 'ewallet', 'index'),
        points: Boolean(body.isUsePoint),
      }
      return done(pricingOf(priceScan(world, person, shop, amount, wishes)))
    }),
    'pay/api/pay/query-shop-coupon': atCounter(({ world, person, shop, amount }) => {
      const own = couponsAt(world, person, shop).filter(({ coupon }) => coupon.shop_id)
      return sorted(own, (one) => reaches(one, amount))
    }),
    'pay/api/pay/query-coupon': atCounter(({ world, person, shop, amount }, { couponListId }) => {
      const held = couponsAt(world, person, shop)
      // The chosen shop coupon is handed to reaches, so platform coupons are judged with it in
      // mind. Without a match it is undefined.
      const after = held.find(({ id }) => id === Number(couponListId))
      return sorted(
        held.filter(({ coupon }) => !coupon.shop_id),
        (one) => reaches(one, amount, after),
      )
    }),

    'pay/api/pay/app-tradecreate': atCounter(createOrder),
    /** While a channel's notice is on its way, the order is neither unfinished nor paid. */
    'pay/api/pay/ongoing-order': atCounter(({ world, person, shop }) => {
      const order = unfinishedAt(world, person, shop)
      // No open order is answered with an empty success, not an error, as this is a normal state.
      if (!order || isHeld(world, [order])) return done()
      return done({
        orderSn: order.sn,
        orderAmount: yuanText(order.amount),
        money: yuanText(order.cash),
        payMethodsArr: order.payMethods,
        prepaidPassword: isGuarded(world, person, cardPart(order), order.points) ? 'password' : '',
      })
    }),
    'pay/api/pay/query-order': (world, { orderSn }) =>
      done(payables(world).some(({ sn, state }) => sn === orderSn && state === 'paid')),
    'pay/api/pay/order-info'(world, { orderSn }) {
      const order = scanOrderOf(world, orderSn)
      // Also catches a missing order, so the code below can rely on a paid one.
      if (order?.state !== 'paid') return notWaiting(order)
      const names = namesOf(world, order)
      return done({
        txn_seqno: order.sn,
        orderSn: order.sn,
        orderAmount: yuanText(order.amount),
        pointAmount: yuanText(order.pointsAmount),
        ewalletAmount: yuanText(order.smartCard),
        cardAmount: yuanText(cardPart(order)),
        cardShopName: names.card,
        shopCardAmount: yuanText(order.coupon),
        platCardAmount: yuanText(order.platform),
        money: yuanText(order.cash),
        givePoint: order.givesPoints,
        dateTime: clockText(order.payTime),
        shopBranchName: payeeName(world, order),
        shop_code: names.storeCode,
      })
    },

    /** A code lasts a minute. */
    'pay/api/order/qr-code'(world, { orderSn }) {
      const order = scanOrderOf(world, orderSn)
      // Comes before the waiting check so that a used order gets its own message.
      if (order?.writeOff?.done) return fail('订单已核销', 500)
      if (!order || !isWaiting(order)) return notWaiting(order)
      const code = `HX${order.sn}${randomInt(100_000, 1_000_000)}`
      // Overwrites an earlier code, which no longer matches in qr-code-check. The random part has
      // six digits, since randomInt leaves out its upper bound.
      order.writeOff = { done: false, code, codeEnds: now() + 60 }
      return done({ qrCode: code, orderAmount: yuanText(order.amount) })
    },
    'pay/api/order/qr-code-check'(world, { qrCode }) {
      const order = scanOrders(world).find(({ writeOff }) => writeOff?.code === qrCode)
      // Tested before the time limit: a code used within its minute still reports success when the
      // app asks later.
      if (order?.writeOff!.done) return done('success')
      if (order && !isWaiting(order)) return notWaiting(order)
      return order && now() < order.writeOff!.codeEnds! ? done('waiting') : fail('核销码已失效', 500)
    },
    'pay/api/pay/offline-payee-refund'(world, { txnSeqno }) {
      const order = scanOrderOf(world, txnSeqno)
      if (order?.writeOff?.done) return refuse('订单已核销，不能退款')
      // refund runs only for a waiting order, and if it fails the answer is the same refusal as
      // for an order in the wrong state.
      return order && isWaiting(order) && refund(world, order) ? done() : notWaiting(order)
    },
  },
})
