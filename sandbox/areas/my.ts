import { defineArea, fail, ok, records, type Person, type World } from '../kit'
import { bookBill, cardBalance, cardFrom } from '../records/cards'
import { claimedCards } from '../records/claimedCards'
import { heldBy } from '../records/coupons'
import { jointShops } from '../records/jointShops'
import { fen, yuanText } from '../records/money'
import { orderCounts } from '../records/orders'
import { accountOf, certified, personWith, type Account } from '../records/people'
import { pointsOf } from '../records/points'
import { isPrinted, redeemPrinted } from '../records/printedCards'
import { shops } from '../records/shops'
import { poster } from '../draw/pictures'

/** The answer of `user/center`. */
interface UserCenter extends Pick<Account, 'sn' | 'avatar'> {
  id: number
  mobile: string
  nickname: string
  card_balance: string
  integral: string
  voucher: string
  coupon: string
}

/** A welfare card that a merchant issued to a mobile number and that waits to be claimed. */
interface PendingCard {
  key: string
  card_amount: string
  ShopTable: { name: string }
  import_mobile: string
}

/** A badge on the order shortcuts. */
interface OrderCount {
  name: string
  num: number
}

interface UserAdvert {
  image: string
  /** A path inside the operator's mini program. */
  link: string
}

const pending = records(() => ({ issued: 0, cards: [] as PendingCard[] }))
const issuerOf = (world: World, card: PendingCard) =>
  shops(world).find(({ name }) => name.startsWith(card.ShopTable.name)) ?? shops(world)[0]!

function figuresOf(world: World, person: Person) {
  const balance = cardBalance(world, person.id)
  const held = (type: 0 | 1) => heldBy(world, person, 'valid').filter(({ coupon }) => coupon.data_type === type)
  return {
    card_balance: balance ? yuanText(balance) : '0',
    integral: String(pointsOf(world, person.id)),
    coupon: String(held(0).length),
    voucher: String(held(1).length),
  }
}

const adverts = (world: World): UserAdvert[] => [
  {
    image: poster(world, {
      size: [702, 180],
      tone: 'gold',
      title: '邀好友 得红包',
      subtitle: '每邀1人得8元，最高188元',
      things: ['red-envelope', 'coin'],
    }),
    link: '/pages/invite/index',
  },
  {
    image: poster(world, {
      size: [702, 180],
      tone: 'sky',
      title: '会员卡充值节',
      subtitle: '充1000送200，全城通用',
      things: ['credit-card', 'wrapped-gift'],
    }),
    link: '/pages/recharge/index?scene=my',
  },
]

const copywriting =
  '<p><b>为什么需要实名认证？</b></p><p>根据预付卡管理的有关规定，使用会员卡、福利卡前需要核验您的身份。</p>' +
  '<p>您的身份信息将加密保存，仅用于身份核验，不作其他用途。</p>'

export default defineArea({
  title: '我的',

  signedInApi: {
    'user/center'({ world, person }) {
      const { sn, avatar } = accountOf(world, person!)
      const center: UserCenter = {
        id: person!.id,
        mobile: person!.mobile,
        nickname: person!.nickname,
        sn,
        avatar,
        ...figuresOf(world, person!),
      }
      return ok(center)
    },
    'user/info'({ world, person }) {
      const { id, mobile, nickname } = person!
      return ok({
        id,
        mobile,
        nickname,
        mnp_config: { openid: `mini-${id}` },
        copywriting,
        ...accountOf(world, person!),
        ...figuresOf(world, person!),
      })
    },

    'order/orderstat'({ world, person }) {
      return ok(Object.entries(orderCounts(world, person!.id)).map(([name, num]): OrderCount => ({ name, num })))
    },
    'credit/getshopcredit_list': () => ok([]),
    useradv: ({ world }) => ok(adverts(world)),

    'card/checkCardCashInactivateData'({ world, person }) {
      const own = pending(world).cards.filter((card) => card.import_mobile === person!.mobile)
      const shop_num = (card: PendingCard) => jointShops(world, issuerOf(world, card).id).length
      return ok(own.length ? own.map((card) => ({ ...card, shop_num: shop_num(card) })) : {})
    },
    /** Only someone with a verified name and a payment password can claim a card. */
    'card/cardCashInactivate'({ world, person, data: { key } }) {
      if (isPrinted(key)) return redeemPrinted(world, person!, key!)
      const { cards } = pending(world)
      const at = cards.findIndex((card) => card.key === key && card.import_mobile === person!.mobile)
      const account = accountOf(world, person!)
      if (at < 0) return fail('福利卡已被领取或已失效')
      if (!account.is_certification || !account.is_activate) return fail('请先完成实名认证并设置支付密码')
      const [card] = cards.splice(at, 1)
      const shop = issuerOf(world, card!)
      const claimed = cardFrom(world, person!.id, shop, 1)
      bookBill(claimed, { type: 1, amount: fen(card!.card_amount), shop: shop.id })
      const card_number = `6688${key!.padStart(12, '0')}`
      claimedCards(world).set(card_number, { person: person!.id, shop: shop.id, amount: card!.card_amount })
      return ok({ card_number, user_card_no: claimed.no }, '领取成功')
    },
  },

  api: {
    'setting/getPlatformCustomerService': ({ world }) =>
      ok({ customer_service_link: `${world.base}web/service`, enterprise_id: 'ww-lumiq' }),
  },

  actions: {
    issueWelfareCard: {
      title: '发放福利卡',
      fields: { mobile: '13800000001', amount: '200', shop: '龙井人家' },
      run(world, { mobile = '13800000001', amount = '200', shop = '龙井人家' }) {
        const { cards } = pending(world)
        const key = String(++pending(world).issued)
        cards.push({ key, card_amount: amount, ShopTable: { name: shop }, import_mobile: mobile })
      },
    },
    account: {
      title: '用户状态',
      fields: {
        mobile: '13800000001',
        is_certification: { label: '实名认证', options: { 0: '没有', 1: '已认证' }, chosen: '1' },
        is_activate: { label: '支付密码', options: { 0: '没有', 1: '已设置' }, chosen: '1' },
        protocol_status: { label: '免密支付', options: { 0: '关闭', 1: '开启' }, chosen: '0' },
        distribution_member: {
          label: '团长',
          options: { '-1': '未申请', 0: '审核中', 1: '已通过', 2: '被拒绝' },
          chosen: '-1',
        },
      },
      run(world, { mobile, is_certification, is_activate, protocol_status, distribution_member }) {
        const account = accountOf(world, personWith(world, mobile))
        if (is_certification) account.is_certification = Number(is_certification) as 0 | 1
        if (!account.is_certification) account.certification_info = {}
        else if (!account.certification_info.num) account.certification_info = certified('林小满', '330106199405212048')
        if (protocol_status) account.protocol_status = Number(protocol_status) as 0 | 1
        if (is_activate) account.is_activate = Number(is_activate) as 0 | 1
        if (!distribution_member) return
        account.distribution_member = distribution_member as typeof account.distribution_member
        account.distribution_denial_reason = distribution_member === '2' ? '资料不完整，请补充后再申请' : ''
      },
    },
  },
})
