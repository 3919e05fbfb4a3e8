import { picture, records, type World } from '../kit'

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
}

/** The time so many hours ago, such as "2026-03-14 09:00". */
export const timeText = (hoursAgo = 0): string =>
  new Date(Date.now() - (hoursAgo - 8) * 3_600_000).toISOString().slice(0, 16).replace('T', ' ')

const first: [type: NoticeType, title: string, content: string, hoursAgo: number, read?: true][] = [
  ['system', '春茶与鲜食会场开启', '明前龙井、时令鲜果限时优惠，领会场券再减60元。', 2],
  ['order', '订单已发货', '您购买的“阿克苏冰糖心苹果”已由顺丰揽收，预计明天送达。', 17],
  ['order', '请及时核销', '湖畔小笼馆的团购券将于7天后到期，到店出示券码即可使用。', 44],
  ['prepaidCard', '充值成功', '您在“龙井人家”的会员卡充值1000元，赠送100元已到账。', 90, true],
  ['system', '积分即将到期', '您有320积分将于月底到期，可在积分优选兑换好物。', 146, true],
  ['order', '退款已完成', '退款29.90元已原路退回，请留意账户变动。', 221, true],
]

export const notices = records<Notice[]>(() =>
  first.map(([type, title, content, hours, read], index) => ({
    id: index + 1,
    person: 10086,
    type,
    read: read ? '1' : '0',
    title,
    content,
    create_time: timeText(hours),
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
