import type { CaseStep } from './afterSales'

/* The orders that 小满 has when a world begins, the newest first. */

export interface FirstOrder {
  days: number
  /** The beginnings of names, or ids; "*3" after one for three pieces. */
  goods: string
  reached: 'unpaid' | 'paid' | 'partly' | 'sent' | 'done' | 'reviewed' | 'cancelled'
  delivery?: 1 | 2 | 3
  /** An after-sale case, and how far it has come. */
  refund?: { returns?: true; steps: CaseStep[] }
}

const returned = (...steps: CaseStep[]) => ({ returns: true as const, steps })

export const firstOrders: FirstOrder[] = [
  { days: 0, goods: '五常稻花香大米', reached: 'unpaid' },
  { days: 0.1, goods: '10101*3', reached: 'paid', delivery: 3 },
  { days: 0.2, goods: '10111*2 10113', reached: 'paid', delivery: 1 },
  { days: 0.4, goods: '丹东99草莓 云南蓝莓*2', reached: 'paid' },
  { days: 0.6, goods: '湖畔小笼馆*2', reached: 'paid', delivery: 3 },
  { days: 1, goods: '阿克苏冰糖心苹果', reached: 'sent' },
  { days: 1.5, goods: '折叠晴雨伞', reached: 'paid', refund: { steps: [] } },
  { days: 2.2, goods: '每日坚果混合装 手工黄油曲奇 桂花绿豆糕', reached: 'sent' },
  { days: 2.6, goods: '可水洗原木抽纸 天然植物洗衣液', reached: 'partly' },
  { days: 3, goods: 'stay', reached: 'paid', delivery: 3 },
  { days: 3.5, goods: '10111*2', reached: 'done', delivery: 2 },
  { days: 4, goods: '头戴式降噪耳机', reached: 'cancelled' },
  { days: 5, goods: '轻便缓震跑步鞋', reached: 'reviewed', refund: returned('accept') },
  { days: 5.5, goods: '羊毛混纺围巾', reached: 'reviewed', refund: returned('accept', 'send') },
  { days: 6, goods: '无线静音鼠标', reached: 'reviewed', refund: returned('accept', 'send', 'accept') },
  { days: 6.5, goods: '电动牙刷', reached: 'done', refund: { steps: ['refuse'] } },
  { days: 7, goods: '香氛蜡烛', reached: 'done', refund: returned('accept', 'send', 'refuse') },
  { days: 7.5, goods: '北欧落地台灯', reached: 'done', refund: returned('accept', 'send', 'accept', 'pay') },
  { days: 8, goods: '挂耳咖啡', reached: 'paid', refund: { steps: ['accept', 'pay'] } },
  { days: 9, goods: '明前西湖龙井', reached: 'done' },
]
