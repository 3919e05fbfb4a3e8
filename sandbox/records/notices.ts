import { picture, records, type World } from '../kit'
import { orders } from './orders'

/** The kinds of notices in the message centre, which the app knows by these names. */
export type NoticeType = 'system' | 'order' | 'prepaidCard'

export interface Notice {
  id: number
  /** Whose it is. */
  person: number
  type: NoticeType
  read: '0' | '1'
  title: string
  content: string
  create_time: string
  /** What it is about, and the page that it leads to; without them it leads to its own text. */
  scene?: string
  pages?: string
  param?: { face_value: string }
  GoodsInfo?: { image: string; goods_name: string }
}

/** The time so many hours ago, such as "2026-03-14 09:00". */
export const timeText = (hoursAgo = 0): string =>
  new Date(Date.now() - (hoursAgo - 8) * 3_600_000).toISOString().slice(0, 16).replace('T', ' ')

type Written = Pick<Notice, 'title' | 'content'> & Partial<Notice>

const cardList = '/packagePageA/pages/my/club-card/club-card-list'

/** Of an order that the world begins with, by the first words of its goods. */
function aboutOrder(world: World, name: string, scene: string) {
  const order = orders(world).findLast(({ lines }) => lines[0]!.name.startsWith(name))!
  const GoodsInfo = { image: order.lines[0]!.image, goods_name: order.lines[0]!.name }
  return { scene, GoodsInfo, pages: `/onlinePages/pages/order/order-detail?id=${order.id}` }
}

const first = (world: World): [type: NoticeType, hoursAgo: number, Written][] => [
  ['system', 2, { title: '春茶与鲜食会场开启', content: '明前龙井、时令鲜果限时优惠，领会场券再减60元。', read: '0' }],
  [
    'order',
    17,
    {
      title: '订单已发货',
      content: '您的包裹已由顺丰揽收，预计明天送达。',
      read: '0',
      ...aboutOrder(world, '阿克苏', '104'),
    },
  ],
  [
    'order',
    44,
    {
      title: '订单已发货',
      content: '您的包裹正在派送途中，请保持电话畅通。',
      read: '0',
      ...aboutOrder(world, '每日坚果', '104'),
    },
  ],
  [
    'system',
    70,
    {
      title: '优惠券已到账',
      content: '一张满129元可用的商城优惠券已放入您的卡包。',
      scene: '120',
      param: { face_value: '15' },
      pages: '/packagePageA/pages/my/coupon/coupon-list',
    },
  ],
  [
    'prepaidCard',
    90,
    {
      title: '充值成功',
      content: '您在“龙井人家”的会员卡充值1000元，赠送100元已到账。',
      scene: '121',
      pages: cardList,
    },
  ],
  ['system', 146, { title: '积分即将到期', content: '您有320积分将于月底到期，可在积分优选兑换好物。' }],
  [
    'system',
    150,
    {
      title: '您的专属客服已上线',
      content: '有任何问题，都可以随时找我。',
      pages: '/packagePageC/pages/kefu/index?kefu_id=1&shop_id=0&user_id=10086',
    },
  ],
  [
    'system',
    160,
    {
      title: '订单动态不再错过',
      content: '付款、发货与签收，都会在订单通知里告诉您。',
      pages: '/otherPages/pages/message/order',
    },
  ],
  [
    'system',
    161,
    { title: '会员卡通知已开通', content: '充值与消费记录，都会及时告诉您。', pages: '/otherPages/pages/message/vip' },
  ],
  [
    'order',
    168,
    { title: '订单已签收', content: '感谢您的惠顾，评价晒单可以帮到更多人。', ...aboutOrder(world, '明前西湖', '105') },
  ],
  [
    'order',
    216,
    { title: '支付成功', content: '商家正在为您备货，发货后会通知您。', ...aboutOrder(world, '明前西湖', '103') },
  ],
]

/** The newest first. */
export const notices = records<Notice[]>((world) =>
  first(world).map(([type, hours, written], index) => ({
    id: index + 1,
    person: 10086,
    type,
    read: '1',
    create_time: timeText(hours),
    ...written,
  })),
)

const kinds: [type: NoticeType, title: string, thing: string][] = [
  ['order', '订单通知', 'package'],
  ['prepaidCard', '会员卡通知', 'credit-card'],
  ['system', '系统通知', 'bell'],
]

/** One row a kind, as `notice/index` sends them. */
export interface NoticeKind {
  type: NoticeType
  img: string
  title: string
  /** The latest notice. */
  content: string
  /** Unread ones. */
  num: number
}

export const noticeKinds = (world: World, person: number): NoticeKind[] =>
  kinds.map(([type, title, thing]) => {
    const own = notices(world).filter((notice) => notice.person === person && notice.type === type)
    return {
      type,
      img: picture(world, `entry:${thing}`),
      title,
      content: own[0]?.title ?? '暂无消息',
      num: own.filter((notice) => notice.read === '0').length,
    }
  })
