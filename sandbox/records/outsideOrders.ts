/*
 * Makes up past orders for each channel and keeps them by channel code. `series` sets the times,
 * numbers and statuses that all channels share, and calls the channel's report for the fields in
 * its own naming. For the shopping platforms `rebateOrders` feeds those reports with goods from
 * the platform's stock; the other channels write their fields in place. The result is a list of
 * `Listed`, where `record` is what gets sent and the rest serves the filters.
 */
import type { PlatformCode } from '../../src/domain/channel/channels'
import { records, type World } from '../kit'
import { clockText, day, daysAgo, serial, yuanText } from './money'
import { outsideGoods, type OutsideGoods } from './outsideGoods'
import { linkOf } from './outsideShapes'

/* What the first person has ordered elsewhere, as each platform reports it. */

/** An order as the list's filters see it, with what is sent for it. */
export interface Listed {
  sn: string
  time: number
  /** The `type` of its status tab. */
  tab: string
  record: object
}

type Report = (goods: OutsideGoods, time: number, paid: string) => object

/**
 * The type demands a report for each platform code. `time` is in seconds and `paid` is text in
 * yuan; each report turns them into its own form.
 */
const rebateReports: Record<PlatformCode, Report> = {
  taobao: (goods, time, paid) => ({
    tk_paid_time: clockText(time),
    item_img: goods.pictures[0],
    title: goods.title,
    alipay_total_price: paid,
    goods_sku: goods.id,
  }),
  jd: (goods, time, paid) => ({
    orderTime: clockText(time),
    skuName: goods.title,
    estimateCosPrice: Number(paid),
    goods_sku: goods.id,
  }),
  // The prefix matches `goods_sign` in the goods' shape. `findOutsideGoods` still finds the goods,
  // as it only looks for the id within the text.
  pdd: (goods, time, paid) => ({
    order_pay_time: time,
    goods_thumbnail_url: goods.pictures[0],
    goods_name: goods.title,
    order_amount: paid,
    goods_sku: `E9X_${goods.id}`,
  }),
  // Milliseconds here, where the others send seconds or clock text.
  vip: (goods, time, paid) => ({
    orderTime: time * 1000,
    totalCost: paid,
    goods: [{ goodsId: goods.id, goodsThumb: goods.pictures[0], goodsName: goods.title }],
  }),
  suning: (goods, time, paid) => ({
    orderSubmitTime: clockText(time),
    pictureUrl: goods.pictures[0],
    productName: goods.title,
    payAmount: paid,
    goodsNum: goods.id,
    sellerCode: '0070088010',
  }),
  kaola: (goods, time, paid) => ({
    payTime: clockText(time),
    payAmount: paid,
    goods: [{ goodsId: goods.id, goodsName: goods.title }],
  }),
  // No id is sent; the goods can be told only by the link, which contains it.
  mogu: (goods, time, price) => ({
    add_time: String(time),
    goods: [{ mainImg: goods.pictures[0], name: goods.title, price, productUrl: linkOf('mogu', goods) }],
  }),
  douyin: (goods, time, paid) => ({
    pay_time: time,
    item_img: goods.pictures[0],
    item_title: goods.title,
    pay_price: paid,
  }),
}

/** One every six days. The latest wait for their reward, and some were returned. */
const series = (count: number, report: (at: number, time: number, sn: string) => object): Listed[] =>
  Array.from({ length: count }, (_, at) => {
    const [id, time] = [5001 + at, daysAgo(1.3 + at * 6.1)]
    // Places 0 to 4 get 1, 1, 2, 0, 2: 1 waits for its reward and 0 was returned. From then on
    // each fifth is a 0 and the rest are 2.
    const [sn, user_status] = [serial(id, time), at % 5 === 3 ? 0 : at < 2 ? 1 : 2]
    const points = { promotion_forecast_credit: 18 + at * 7, promotion_user: 18 + at * 7 }
    // The report is spread last, so a field of the same name in it would replace the shared one.
    const record = { id, order_sn: sn, user_status, update_time: time + 5 * day, ...points, ...report(at, time, sn) }
    return { sn, time, tab: String(user_status), record }
  })

const rebateOrders = (world: World, code: string, report: Report) =>
  series(code === 'taobao' ? 24 : 4, (at, time) => {
    // At most 24 orders are made, so they stay within the first 45 goods, where no bargain occurs.
    const goods = outsideGoods(world, code)[at]!
    return report(goods, time, yuanText(goods.endPrice))
  })

/** By channel code. */
export const outsideOrders = records<Record<string, Listed[] | undefined>>((world) => ({
  ...Object.fromEntries(
    Object.entries(rebateReports).map(([code, report]) => [code, rebateOrders(world, code, report)]),
  ),
  meituan: series(4, (at, paytime) => ({
    paytime,
    smstitle: ['外婆小厨（湖滨店）', '半糖茶饮（武林店）', '老杭州片儿川', '鲜丰果园'][at],
    payprice: yuanText(2380 + at * 650),
  })),
  kfc: series(3, (at, time, order_no) => ({
    order_no,
    type: 1 + (at % 2),
    order_time: clockText(time),
    local_name: '汉堡炸鸡（庆春路店）',
    product_detail: '吮指原味鸡2块 + 老北京鸡肉卷',
    restaurant_address: '杭州市西湖区文三路90号',
    take_meal_code: `K${208 + at}`,
    order_status_name: at < 2 ? '已出餐' : '已完成',
    settle_price: '29.90',
  })),
  taxi: series(2, (at, time) => ({
    pay_time: clockText(time),
    status_desc: '待结算',
    act_name: '打车出行 快车',
    pay_price: yuanText(1860 + at * 940),
  })),
}))
