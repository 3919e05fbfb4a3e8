/*
 * Turns one order from an outside platform into the row its card shows. A table keyed by channel
 * code reads each platform's own field names, and the result is laid over the fields that all
 * platforms share before the row is shaped. A code that the table lacks falls back on the card
 * kind the record itself names.
 */
import { num, text } from '../../platform/clean'
import { toFen, yuan } from '../../ui/format'
import { basics, each, format, rewardText, row, type ChannelOrderRow, type Sent } from './rowShapes'

/* Goods that were bought on an outside platform. */

const rebates: Record<string, ((one: Sent, goods: Sent[]) => object) | undefined> = {
  pdd: (one) => ({
    payTime: format(one.order_pay_time),
    goods: [{ image: one.goods_thumbnail_url, title: one.goods_name }],
    price: one.order_amount,
    goodsSign: one.goods_sku,
  }),
  jd: (one) => ({
    payTime: one.orderTime,
    goods: [{ title: one.skuName }],
    price: one.estimateCosPrice,
    skuIds: one.goods_sku,
  }),
  taobao: (one) => ({
    payTime: one.tk_paid_time,
    goods: [{ image: one.item_img, title: one.title }],
    price: one.alipay_total_price,
    itemId: one.goods_sku,
  }),
  kaola: (one, goods) => ({
    payTime: one.payTime,
    goods: goods.map(({ goodsName }) => ({ title: goodsName })),
    price: one.payAmount,
    goodsId: goods[0]?.goodsId,
  }),
  // The order time comes in milliseconds here, while format takes seconds.
  vip: (one, goods) => ({
    payTime: format(num(one.orderTime) / 1000),
    goods: goods.map(({ goodsThumb, goodsName }) => ({ image: goodsThumb, title: goodsName })),
    price: one.totalCost,
    goodsId: goods[0]?.goodsId,
  }),
  suning: (one) => ({
    payTime: one.orderSubmitTime,
    goods: [{ image: one.pictureUrl, title: one.productName }],
    price: one.payAmount,
    commCode: one.goodsNum,
    mertCode: one.sellerCode,
    commodityStr: `${text(one.goodsNum)}-${text(one.sellerCode)}`,
  }),
  // The price is summed in whole fen, so fractions can't drift: 19.90, 0.1 and 0.2 give 1990 + 10
  // + 20 = 2020, shown as 20.20.
  mogu: (one, goods) => ({
    payTime: format(one.add_time),
    goods: goods.map(({ mainImg, name }) => ({ image: mainImg, title: name })),
    price: yuan(goods.reduce((sum, { price }) => sum + toFen(text(price)), 0)),
    url: goods[0]?.productUrl,
  }),
  douyin: (one) => ({
    payTime: format(one.pay_time),
    goods: [{ image: one.item_img, title: one.item_title }],
    price: one.pay_price,
  }),
}

export function rebate(one: Sent, code: string): ChannelOrderRow | undefined {
  const own = rebates[code]?.(one, each(one.goods))
  if (own) {
    // Without a credit the card shows 0 rather than a blank.
    const integral = one.promotion_forecast_credit || 0
    const updateTime = format(one.update_time)
    return row('rebate', { ...basics(one), statusDesc: rewardText(one), updateTime, integral, ...own })
  }
  // A platform that came after this app can send finished rows.
  const meal = text(one.old) === '1' ? 'outsideMeal' : 'ownMeal'
  // A showType other than 1, 2 or 3 gives no card, and so no row.
  const card = ({ 1: 'rebate', 2: meal, 3: 'phoneBill' } as const)[num(one.showType)]
  return card && row(card, one)
}
