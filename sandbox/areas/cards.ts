/*
 * Runs a person's shop cards, type 0 being membership cards and type 1 welfare cards. At a till,
 * the `cardTill` action stores a sale in `sales`, the socket handler asks the phone for the
 * password, `card/confirmPayment` charges the card, and a later socket call reports the result.
 * For a top-up, `card/cardRechargeInfo` offers packages, `card/rechargeCard` books a payable, and
 * the card is credited only once that payable's `onPaid` runs. Amounts are whole fen inside and
 * become yuan on the way out.
 */
import { barPicture, qrPicture } from '../draw/codes'
import { defineArea, fail, ok, orNone, pageOf, records, type Call, type World } from '../kit'
import { refundOf } from '../records/cardRefunds'
import {
  aboutCardIn,
  bookBill,
  cardFrom,
  cards,
  cardsOf,
  inOrder,
  isSupervised,
  payOrders,
  type Card,
} from '../records/cards'
import { anyShopRow, jointShops, rechargeOffersOf } from '../records/jointShops'
import { clockText, day, fen, now, serial, yuanText } from '../records/money'
import { onlineShops, shopSummary } from '../records/onlineShops'
import { bookPayable, nextId } from '../records/payables'
import { accountOf, people } from '../records/people'
import { bookPoints } from '../records/points'
import { shopOf, shops, type RechargeOffer } from '../records/shops'
import { passwordRefusal } from '../records/wallet'

/** What a till has rung up. It asks for the password until it gets it or gives up, and tells a result once. */
interface Sale {
  /**
   * Links the phone's answer to this sale, and becomes both `sn` and `orderSn` of the bill when
   * the card is charged.
   */
  sn: string
  card: Card
  amount: number
  /**
   * Moves only forward: `charge` sets 'paid', the socket handler sets 'told'. A sale rung up
   * without a password is charged before it is stored, so the phone never sees it asking.
   */
  state: 'asking' | 'paid' | 'told'
  /**
   * Both the password and the telling of the result are timed from here, not from the payment.
   * Rung up at 1000, a sale is still good at 1120 and stale at 1121.
   */
  time: number
}
/**
 * Newest first, because `cardTill` puts sales at the front. With several open, the socket handler
 * therefore picks the latest.
 */
const sales = records<Sale[]>(() => [])
const tillPatience = 120

/** An order names only its package, so those of welfare cards have ids of their own. */
const welfareIds = 1_000_000

function shopLink(world: World, id: number) {
  const { name, logo, shoptype } = shopSummary(world, id)
  const { give_credit_growth } = anyShopRow(world, id)
  return { id, name, logo, shoptype, is_recuperation: shopOf(world, id)?.is_recuperation ?? 0, give_credit_growth }
}

/** A card that only its own shop takes has no list. */
const unionOf = (world: World, shop: number) => {
  // A lone id is turned into an empty list, so callers that send the length report 0 rather than
  // 1.
  const ids = jointShops(world, shop)
  return ids.length > 1 ? ids.map((id) => shopLink(world, id)) : []
}

/**
 * The fields shared by the card list, the details and the payment settings. The refunded amount is
 * looked up only for a card whose status is not 1, and credit growth is passed on only for welfare
 * cards.
 */
function cardRow(world: World, card: Card) {
  const shop = shopLink(world, card.shop)
  return {
    id: card.id,
    user_card_no: card.no,
    card_type: card.type,
    shop_id: shop.id,
    shop_type: shop.shoptype,
    shop_name: shop.name,
    shop_logo: shop.logo,
    is_recuperation: shop.is_recuperation,
    status: card.status,
    balance: yuanText(card.balance),
    shop_card_refund: yuanText(card.status === 1 ? 0 : refundOf(card).paidOut),
    activity_list: rechargeOffersOf(world, shop.id),
    give_credit_growth: card.type === 1 ? shop.give_credit_growth : 0,
  }
}

const rules = `<p>1. 本卡为记名单用途预付卡，不计息、不透支、不设有效期。</p><p>2. 充值资金由银行存管，商家停业时未消费的本金全额退还。</p>
<p>3. 充值后第二个自然日 10:00 起可申请退卡，赠送金额不予退还。</p><p>4. 发票在消费时由商家开具，充值时不另行开票。</p>`

const aboutCard = aboutCardIn('user_card_no')

/** Why this holder can't buy a package now. */
function obstacleTo(offer: RechargeOffer, card?: Card): string {
  // An empty text means the package may be bought. Having no card at this shop is no obstacle, so
  // a first top-up passes both checks.
  if (card && card.status !== 1) return '退卡处理中，暂不能充值'
  // Both limits must be reached: with 500.00 on the card a 2000 yuan package is refused, while
  // 499.99 on the card or a 1999 yuan package passes.
  return card && card.balance >= 500_00 && fen(offer.recharge_amount) >= 2000_00 ? '卡内余额较多，暂不能购买此套餐' : ''
}

/**
 * Request values are text, hence the conversion. A missing shop or type becomes NaN, which equals
 * nothing, so no card is found.
 */
const heldAt = ({ world, person }: Call, shop: unknown, type: unknown) =>
  cardsOf(world, person!.id).find((card) => card.shop === Number(shop) && card.type === Number(type))

/**
 * Returns the refusal, or undefined once the card is charged. Status and balance are checked here
 * because they may have changed since the sale was rung up. A refused sale stays 'asking', so the
 * holder can try again within the time allowed.
 */
function charge(sale: Sale): string | undefined {
  const { card, amount, sn } = sale
  if (card.status !== 1) return '会员卡不可用'
  if (card.balance < amount) return '会员卡余额不足'
  bookBill(card, { type: 0, amount: -amount, shop: card.shop, sn, orderSn: sn })
  sale.state = 'paid'
  return undefined
}

function readSale(socket_json = ''): Record<string, unknown> {
  try {
    // The spread turns valid JSON that is no object, such as `null`, into an empty object.
    // Unreadable text ends up the same, and the caller then finds no sale.
    return { ...JSON.parse(socket_json) }
  } catch {
    return {}
  }
}

export default defineArea({
  title: '会员卡与福利卡',

  signedInApi: {
    'card/newUserCardList'({ world, person, data }) {
      const rows = cardsOf(world, person!.id)
        .filter((card) => card.type === Number(data.card_type))
        .map((card) => {
          const union = unionOf(world, card.shop)
          // The count covers the whole union but the list is cut: seven shops give `card_num` 7
          // and four entries.
          return { ...cardRow(world, card), card_num: union.length, card_list: union.slice(0, 4) }
        })
      return ok(orNone(rows))
    },
    'card/cardDetails': aboutCard(({ world }, card) => {
      const union = unionOf(world, card.shop)
      return ok({
        ...cardRow(world, card),
        cardNums: union.length,
        cardList: union,
        supervision_platform: Number(card.supervised),
        is_click: Number(now() >= card.refundableFrom),
        qrcode: qrPicture(world, card.no),
        barcode: barPicture(world, card.no),
        card_use_explain: `<p>到店结账时打开${card.name}，由店员收款；线上下单时可直接抵扣。</p>`,
        content_text: rules,
      })
    }),
    'card/delCard': aboutCard((_, card) => {
      if (card.balance) return fail('卡内还有余额，不能删除')
      // The card is only marked, so its record and bills stay.
      card.removed = true
      return ok()
    }),

    'card/confirmPayment'({ world, person, data }) {
      const told = readSale(data.socket_json)
      // The holder is compared too, so the number of somebody else's sale reads as unknown.
      const sale = sales(world).find(({ sn, card }) => sn === told.out_trade_no && card.person === person!.id)
      if (!sale) return fail('订单不存在')
      // Catches 'paid' and 'told' alike, which keeps a repeated confirmation from charging the
      // card twice.
      if (sale.state !== 'asking') return fail('订单已支付')
      if (now() > sale.time + tillPatience) return fail('付款已超时，请让商家重新收款')
      // `charge` runs only if the password check returns nothing, so a wrong password leaves the
      // card untouched.
      const refusal = passwordRefusal(world, person!, told) ?? charge(sale)
      return refusal ? fail(refusal) : ok({}, '付款成功')
    },

    'card/cardOrderList'(call) {
      const { data } = call
      const card = heldAt(call, data.shop_id, data.card_type)
      if (!card) return fail('会员卡不存在')
      // '-1' asks for all bills; otherwise 0 selects spending and 1 top-ups, as `charge` and
      // `onPaid` book them.
      const bills = card.bills.filter(({ type }) => data.bill_type === '-1' || type === Number(data.bill_type))
      // The request says `pageSize` where `pageOf` takes `page_size`. The count sent along is that
      // of the filtered bills before paging.
      const lists = pageOf(bills, { ...data, page_size: data.pageSize ?? '' }).map((bill) => ({
        id: bill.id,
        bill_type: bill.type,
        is_shop: bill.place,
        out_trade_no: bill.sn,
        order_id: bill.orderId,
        order_sn: bill.orderSn,
        order_amount: yuanText(Math.abs(bill.amount)),
        create_time: clockText(bill.time),
      }))
      return ok({ balance: yuanText(card.balance), lists, count: bills.length })
    },
    'card/cardOrderInfo'({ world, person, data: { out_trade_no } }) {
      const card = cardsOf(world, person!.id).find(({ bills }) => bills.some(({ sn }) => sn === out_trade_no))
      const bill = card?.bills.find(({ sn }) => sn === out_trade_no)
      if (!card || !bill) return fail('订单不存在')
      const { gift = 0, points = 0 } = bill.type === 1 ? bill : {}
      // A top-up bill holds cash and gift together, so the gift comes off again: 110000 fen with a
      // gift of 10000 shows the 100000 paid. Spending is booked negative, and -3680 shows as 3680
      // fen.
      const order_amount = yuanText(Math.abs(bill.amount) - gift)
      const Shop = shopLink(world, bill.shop || card.shop)
      const bought = { recharge_amount: Number(order_amount), gift_amount: gift / 100, gift_integral: points }
      return ok({
        bill_type: bill.type,
        create_time: clockText(bill.time),
        is_recuperation: Shop.is_recuperation,
        order_amount,
        balance: yuanText(card.balance),
        order: {
          order_sn: bill.orderSn,
          order_amount,
          gift_amount: yuanText(gift),
          gift_integral: points,
          from_id: `LL${bill.sn}`,
          transaction_id: `4200${bill.sn}`,
          Shop,
          Template: gift ? bought : null,
        },
      })
    },

    'card/cardRechargeInfo'(call) {
      const { world, person, data } = call
      const offers = rechargeOffersOf(world, data.shop_id)
      if (!offers.length) return fail('该商家暂未开通充值', 4001)
      // Whatever is not '1' counts as a membership card.
      const type = data.card_type === '1' ? 1 : 0
      const shop = shopLink(world, Number(data.shop_id))
      const card = heldAt(call, shop.id, type)
      const { is_certification, is_activate } = accountOf(world, person!)
      // Package ids carry the card type: package 12 goes out as 12 for a membership card and as
      // 1000012 for a welfare card. `card/rechargeCard` takes them apart again, so both must
      // change together.
      return ok({
        ShopTable: shop,
        card_no: card?.no ?? '',
        cardBalance: yuanText(card?.balance ?? 0),
        supervision_text: !type && isSupervised(shop.id) ? '本卡资金由杭州市预付卡监管平台存管' : '',
        cardList: unionOf(world, shop.id),
        activityLists: offers.map((offer) => ({
          ...offer,
          id: offer.id + type * welfareIds,
          is_recharge: obstacleTo(offer, card) ? 0 : 1,
          msg: obstacleTo(offer, card),
          explain_one: `送${offer.gift_amount}元+${offer.gift_integral}积分`,
        })),
        remark: '赠送金额随本金一起到账，退卡时不予退还。',
        content_text: rules,
        give_credit_growth: type ? shop.give_credit_growth : 0,
        is_certification,
        is_activate,
        activity_id: shop.id * 10 + type,
      })
    },
    'card/rechargeCard'(call) {
      const { world, person, data } = call
      if (!accountOf(world, person!).is_certification) return fail('请先完成实名认证', 405)
      // The remainder strips the card type, 1000012 giving 12. This works only while package ids
      // stay below `welfareIds`.
      const offerOf = (shop: { id: number }) =>
        rechargeOffersOf(world, shop.id).find(({ id }) => id === Number(data.template_id) % welfareIds)
      // The request is not asked for a shop, so the first one offering the package is taken.
      // Package ids must therefore differ between shops.
      const shop = [...shops(world), ...onlineShops(world)].find(offerOf)
      if (!shop) return fail('充值套餐不存在')
      const offer = offerOf(shop)!
      const type = Number(data.template_id) > welfareIds ? 1 : 0
      // A function rather than a result, so that `bookPayable` can be handed the same check and it
      // looks at the card as it stands when called.
      const obstacle = () => obstacleTo(offer, heldAt(call, shop.id, type))
      if (obstacle()) return fail(obstacle())

      const [cash, gift, points] = [fen(offer.recharge_amount), fen(offer.gift_amount), Number(offer.gift_integral)]
      const { id: orderId, sn: orderSn } = bookPayable(world, {
        from: 'recharge',
        person: person!.id,
        shop: shop.id,
        cash,
        obstacle,
        // Uses `orderId` and `orderSn`, which exist only after `bookPayable` has returned, so it
        // must not be called during booking. The card is fetched here, so an unpaid top-up credits
        // nothing. Each top-up also moves `refundableFrom` for the whole card, including money
        // already on it.
        onPaid() {
          const card = cardFrom(world, person!.id, shop, type)
          bookBill(card, { type: 1, amount: cash + gift, gift, points, shop: shop.id, orderId, orderSn })
          bookPoints(world, { person: person!.id, points, msg: '充值赠送积分', source: 0, shop: shop.id })
          card.refundableFrom = now() + day
        },
      })
      return ok({ order_sn: orderSn })
    },

    'setting/getCardLists'({ world, person }) {
      const order = payOrders(world).get(person!.id)
      const usable = cardsOf(world, person!.id).filter(({ status }) => status === 1)
      const card_lists = inOrder(usable, order?.ids).map((card) => cardRow(world, card))
      return ok(card_lists.length ? { vip_card: order?.on ? 1 : 0, card_lists } : {})
    },
    'setting/setCardPaySort'({ world, person, data: { is_open, ids = '' } }) {
      // Replaces the earlier setting as a whole. The ids arrive in one text, so '3,1' is kept as
      // [3, 1].
      payOrders(world).set(person!.id, { on: is_open === '1', ids: ids.split(',').map(Number) })
      return ok({}, '设置成功')
    },
  },

  socket: {
    card_scan_code(world, person) {
      const sale = sales(world).find(
        ({ card, state, time }) => card.person === person.id && state !== 'told' && now() <= time + tillPatience,
      )
      if (!sale) return undefined
      const { id: shop_id, name: shop_name } = shopSummary(world, sale.card.shop)
      const told = { out_trade_no: sale.sn, shop_id, shop_name, amount: yuanText(sale.amount) }
      // An open sale is announced at each call until it is paid or too old; only the paid result
      // is marked as told.
      if (sale.state === 'asking') return { operate: 'OpenKey', ...told }
      sale.state = 'told'
      return { operate: 'Paid', ...told }
    },
  },

  actions: {
    cardTill: {
      title: '商家收银台用卡收款',
      fields(world) {
        const usable = people(world).flatMap(({ id, nickname }) =>
          cardsOf(world, id)
            .filter((card) => card.status === 1 && card.balance)
            .map((card) => [card.no, `${nickname} ${card.name}`]),
        )
        return {
          card: { label: '卡', options: Object.fromEntries(usable), chosen: usable[0]?.[0] ?? '' },
          amount: '36.80',
          password: { label: '支付密码', options: { yes: '需要', no: '不需要' }, chosen: 'yes' },
        }
      },
      run(world, { card: no, amount = '36.80', password = 'yes' }) {
        const card = cards(world).find((one) => !no || one.no === no)
        // `charge` books the negated amount, so an amount below zero would add money to the card.
        if (!card || fen(amount) <= 0) return '卡号或金额不对'
        const sale: Sale = { sn: serial(nextId(world)), card, amount: fen(amount), state: 'asking', time: now() }
        // False when a password is wanted, which leaves the sale open for the phone. Otherwise the
        // card is charged at once, and a refused sale is never stored.
        const refusal = password === 'no' && charge(sale)
        if (refusal) return refusal
        sales(world).unshift(sale)
        return { out_trade_no: sale.sn }
      },
    },
  },
})
