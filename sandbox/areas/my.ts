import { defineArea, fail, ok, records, type Person, type World } from '../kit'
import { noticeKinds, notices, timeText, type NoticeType } from '../notices'
import { accountOf, personWith, type Account } from '../people'
import { poster } from '../pictures'

/** The answer of `user/center`. */
export interface UserCenter extends Pick<Account, 'sn' | 'avatar'> {
  id: number
  nickname: string
  card_balance: string
  integral: string
  voucher: string
  coupon: string
}

/** A welfare card that a merchant issued to a mobile number and that waits to be claimed. */
export interface PendingCard {
  key: string
  card_amount: string
  ShopTable: { name: string }
  import_mobile: string
}

/** The all-in-one canteen card: `status` 0 none, 1 found and not bound yet, 2 bound. */
export interface EasyCard {
  status: 0 | 1 | 2
  title: string
  EasyConfigId: number
  mobile: string
  employee_name: string
  employee_num: string
  logo: string
  easy_card_txt: string
}

/** A badge on the order shortcuts. */
export interface OrderCount {
  name: string
  num: number
}

export interface UserAdvert {
  image: string
  /** A path inside the operator's mini program. */
  link: string
}

const pending = records(() => ({ issued: 0, cards: [] as PendingCard[] }))
const easyCards = records(() => new Map<string, EasyCard['status']>())
const orders = records(
  () =>
    new Map([
      [
        10086,
        new Map([
          ['待付款', 1],
          ['待收货', 2],
          ['待入住', 1],
        ]),
      ],
    ]),
)

const ordersOf = (world: World, person: Person) => orders(world).get(person.id) ?? new Map<string, number>()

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

export default defineArea({
  title: '我的',

  signedInApi: {
    'user/center'({ world, person }) {
      const { sn, avatar, card_balance, integral, voucher, coupon } = accountOf(world, person!)
      const center: UserCenter = {
        id: person!.id,
        nickname: person!.nickname,
        sn,
        avatar,
        card_balance: card_balance ? card_balance.toFixed(2) : '0',
        integral: String(integral),
        voucher: String(voucher),
        coupon: String(coupon),
      }
      return ok(center)
    },
    'user/info'({ world, person }) {
      const { id, mobile, nickname } = person!
      return ok({ id, mobile, nickname, mnp_config: { openid: `mini-${id}` }, ...accountOf(world, person!) })
    },

    'order/orderstat'({ world, person }) {
      const counts = ordersOf(world, person!)
      const names = ['待付款', '待发货', '待收货', '待使用', '待评价', '退款/售后']
      return ok(names.map((name): OrderCount => ({ name, num: counts.get(name) ?? 0 })))
    },
    'hotel/hotelOrder/hotelOrderTraces': ({ world, person }) =>
      ok({ num: ordersOf(world, person!).get('待入住') ?? 0 }),
    'credit/getshopcredit_list': () => ok([]),
    useradv: ({ world }) => ok(adverts(world)),

    'card/checkCardCashInactivateData'({ world, person }) {
      const own = pending(world).cards.filter((card) => card.import_mobile === person!.mobile)
      return ok(own.length ? own : {})
    },
    /** Only someone with a verified name and a payment password can claim a card. */
    'card/cardCashInactivate'({ world, person, data: { key } }) {
      const { cards } = pending(world)
      const at = cards.findIndex((card) => card.key === key && card.import_mobile === person!.mobile)
      const account = accountOf(world, person!)
      if (at < 0) return fail('福利卡已被领取或已失效')
      if (!account.is_certification || !account.is_activate) return fail('请先完成实名认证并设置支付密码')
      const [card] = cards.splice(at, 1)
      account.card_balance += Number(card!.card_amount)
      return ok(
        { card_number: `6688${key!.padStart(12, '0')}`, user_card_no: `FL${key!.padStart(8, '0')}` },
        '领取成功',
      )
    },
    'EasyCard/checkCard'({ world, person }) {
      const card: EasyCard = {
        status: easyCards(world).get(person!.mobile) ?? 0,
        title: '西湖文旅员工一卡通',
        EasyConfigId: 1,
        mobile: person!.mobile,
        employee_name: person!.nickname,
        employee_num: `XH${person!.id}`,
        logo: '',
        easy_card_txt: '绑定后可在员工食堂刷码用餐，余额与实体卡同步。',
      }
      return ok(card)
    },

    'notice/index': ({ world, person }) => ok(noticeKinds(world, person!.id)),
    /** Notice "0" is all of its kind. */
    'notice/markRead'({ world, person, data: { id, type } }) {
      for (const notice of notices(world)) {
        const meant = Number(id) === 0 ? notice.type === type : notice.id === Number(id)
        if (meant && notice.person === person!.id) notice.read = '1'
      }
      return ok()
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
    easyCard: {
      title: '一卡通状态',
      fields: { mobile: '13800000001', status: '1' },
      run: (world, { mobile = '13800000001', status }) =>
        void easyCards(world).set(mobile, Number(status) as EasyCard['status']),
    },
    orderCount: {
      title: '改变订单角标',
      fields: { mobile: '13800000001', name: '待收货', num: '3' },
      run(world, { mobile, name = '待收货', num }) {
        const person = personWith(world, mobile)
        orders(world).set(person.id, new Map(ordersOf(world, person)).set(name, Number(num)))
      },
    },
    account: {
      title: '改变用户状态',
      fields: {
        mobile: '13800000001',
        is_certification: '1',
        is_activate: '1',
        distribution_member: '-1',
        distribution_denial_reason: '',
      },
      run(world, { mobile, distribution_member, distribution_denial_reason, ...numbers }) {
        const account = accountOf(world, personWith(world, mobile))
        const changed = Object.entries(numbers).map(([name, value]) => [name, Number(value)])
        Object.assign(account, Object.fromEntries(changed))
        if (distribution_member) Object.assign(account, { distribution_member, distribution_denial_reason })
      },
    },
    notice: {
      title: '发送站内通知',
      fields: { mobile: '13800000001', type: 'system', title: '会员日双倍积分', content: '今天到店付款，积分翻倍。' },
      run(world, { mobile, type = 'system', title = '系统通知', content = '' }) {
        const list = notices(world)
        list.unshift({
          id: 1 + Math.max(...list.map(({ id }) => id)),
          person: personWith(world, mobile).id,
          type: type as NoticeType,
          read: '0',
          title,
          content,
          create_time: timeText(),
        })
      },
    },
    readNotices: {
      title: '清空未读消息',
      run: (world) => notices(world).forEach((notice) => (notice.read = '1')),
    },
  },
})
