/*
 * Turns one `OutsideGoods` into the fields that a given platform's answers carry. Each function is
 * a plain mapping without state, and most build on the helpers for yuan, saving, points and links.
 * What differs between platforms is the form of an amount: fen or yuan, number or text, with or
 * without fixed decimals. Keep these differences when changing a field, since none of the shapes
 * is converted any further here.
 */
import type { OutsideGoods } from './outsideGoods'

/* Goods as each outside platform writes them. */

const yuan = (fen: number) => fen / 100
/**
 * The credit stays text, so goods that earn nothing send "0.00", which is truthy.
 */
const earning = (goods: OutsideGoods) => ({ expectCredit: goods.credit, step_desc: '次月25日' })
/**
 * Subtracts in whole fen and divides last, which keeps fractions exact to the fen. It is 0 when a
 * coupon exists but doesn't apply to a single piece.
 */
const saving = (goods: OutsideGoods) => yuan(goods.price - goods.endPrice)

/** A point is worth a fen. */
export const giftOf = (goods: OutsideGoods) => ({ gift_price: yuan(goods.gift), gprice_to_credit: goods.gift })

/**
 * Must contain the id, because `findOutsideGoods` recognises goods in a link by it.
 */
export const linkOf = (code: string, goods: OutsideGoods) => `https://${code}.example.com/item/${goods.id}`

export const taobao = (goods: OutsideGoods) => ({
  itemid: goods.id,
  itemtitle: goods.title,
  itempic: goods.pictures[0],
  taobao_image: goods.pictures.join(','),
  itemprice: String(yuan(goods.price)),
  itemendprice: String(yuan(goods.endPrice)),
  couponmoney: String(saving(goods)),
  itemsale: String(goods.sales),
  sellernick: goods.shop,
  ...earning(goods),
})

/** As the server prepares the topics of Taobao and Mogujie. */
export const prepared = (goods: OutsideGoods) => ({
  item_id: goods.id,
  pict_url: goods.pictures[0],
  title: goods.title,
  sub_title: goods.note,
  level_one_category_name: goods.category,
  zk_final_price: String(yuan(goods.price)),
  coupon_amount: saving(goods),
  coupon_total_count: goods.coupon.left,
  nick: goods.shop,
  expectCredit: goods.credit,
})

/**
 * Amounts stay in fen here, and no end price is sent, only the coupon's value, threshold and
 * number left. Sales of 23456 read "2.3万", while exactly 10000 is still written out.
 */
export const pdd = (goods: OutsideGoods) => ({
  goods_sign: `E9X_${goods.id}`,
  search_id: 'search-1',
  goods_name: goods.title,
  goods_desc: goods.note,
  goods_image_url: goods.pictures[0],
  goods_thumbnail_url: goods.pictures[0],
  goods_gallery_urls: goods.pictures,
  category_name: goods.category,
  mall_name: goods.shop,
  mall_img_url: goods.pictures[1],
  min_group_price: goods.price,
  coupon_discount: goods.coupon.value,
  coupon_min_order_amount: goods.coupon.threshold,
  coupon_remain_quantity: goods.coupon.left,
  sales_tip: goods.sales > 10000 ? `${(goods.sales / 10000).toFixed(1)}万` : String(goods.sales),
  ...earning(goods),
})

/**
 * Mixes forms: `zk_final_price` from `prepared` is text, but `itemendprice` is a number.
 */
export const pddPrepared = (goods: OutsideGoods) => ({
  ...prepared(goods),
  goodsSign: pdd(goods).goods_sign,
  itemendprice: yuan(goods.endPrice),
  sellNum: goods.sales,
})

export const jd = (goods: OutsideGoods) => ({
  skuId: goods.id,
  skuName: goods.title,
  brandName: goods.brand,
  materialUrl: linkOf('jd', goods),
  imageInfo: { whiteImage: '', imageList: goods.pictures.map((url) => ({ url })) },
  priceInfo: { price: yuan(goods.price), lowestCouponPrice: yuan(goods.endPrice) },
  resourceInfo: { eliteName: goods.category },
  shopInfo: { shopName: goods.shop },
  inOrderCount30Days: goods.sales,
  expectCredit: goods.credit,
})

/**
 * Gives only the price before the coupon. The detail pictures travel as one string of HTML, not as
 * a list.
 */
export const jdDetail = (goods: OutsideGoods) => ({
  goodsName: goods.title,
  imgUrl: goods.pictures[0],
  unitPrice: yuan(goods.price),
  inOrderCount: goods.sales,
  materialUrl: linkOf('jd', goods),
  baseBigFieldInfo: { wdis: goods.pictures.map((url) => `<img src="${url}" width="750">`).join('') },
  ...earning(goods),
})

/**
 * Prices are text with two decimals, such as "139.00" after the coupon and "159.00" before it. A
 * saving of 0 becomes an empty text, and goods without sales have null as their arrival price.
 */
export const suning = (goods: OutsideGoods) => ({
  commodityInfo: {
    commodityCode: goods.id,
    supplierCode: '0070088010',
    commodityName: goods.title,
    supplierName: goods.shop,
    sellingPoint: goods.note,
    pictureUrl: goods.pictures.map((picUrl) => ({ picUrl })),
    commodityPrice: yuan(goods.endPrice).toFixed(2),
    snPrice: yuan(goods.price).toFixed(2),
    monthSales: goods.sales,
    ...earning(goods),
  },
  categoryInfo: { thirdSaleCategoryName: goods.category },
  couponInfo: { couponValue: saving(goods) || '' },
  arrivalPrice: goods.sales ? yuan(goods.endPrice) : null,
})

/**
 * The price before the coupon isn't sent: the end price stands beside the maker's price, 139
 * beside 223 for goods of 159 yuan. `vip` pairs them likewise, but as text.
 */
export const kaola = (goods: OutsideGoods) => ({
  goodsId: goods.id,
  baseInfo: {
    goodsTitle: goods.title,
    goodsSubTitle: goods.note,
    brandName: goods.brand,
    imageList: goods.pictures,
    detailImgList: goods.pictures.slice(1),
  },
  priceInfo: { currentPrice: yuan(goods.endPrice), marketPrice: yuan(goods.market) },
  linkInfo: { goodsDetailUrl: linkOf('kaola', goods) },
  categoryInfo: [{ categoryName: goods.category }],
  ...earning(goods),
})

export const vip = (goods: OutsideGoods) => ({
  goodsId: goods.id,
  goodsName: goods.title,
  goodsDesc: goods.note,
  categoryName: goods.category,
  goodsMainPicture: goods.pictures[0],
  goodsCarouselPictures: goods.pictures,
  goodsDetailPictures: goods.pictures.slice(1),
  vipPrice: String(yuan(goods.endPrice)),
  marketPrice: String(yuan(goods.market)),
  storeInfo: { storeName: goods.shop },
  ...earning(goods),
})

/**
 * While coupons are left the amount is what they really save, so one for larger orders shows 0.
 * Once they are used up the saving is 0 as well, and the coupon's face value is sent instead.
 */
export const mogu = (goods: OutsideGoods) => ({
  itemId: goods.id,
  itemUrl: linkOf('mogu', goods),
  title: goods.title,
  shopTitle: goods.shop,
  pictUrl: goods.pictures[0],
  pictUrlForH5: goods.pictures[0],
  afterCouponPrice: String(yuan(goods.endPrice)),
  zkPrice: String(yuan(goods.price)),
  couponAmount: goods.coupon.left ? saving(goods) : yuan(goods.coupon.value),
  couponLeftCount: goods.coupon.left,
  biz30day: goods.sales,
  ...earning(goods),
})

/**
 * Only `coupon_price` is text. For a one-cent buy it is nearly the whole price: 4290 fen less 1
 * gives "42.89", beside an `end_price` of 0.01.
 */
export const douyin = (goods: OutsideGoods) => ({
  itemid: goods.id,
  item_pic: goods.pictures[0],
  itemtitle: goods.title,
  product_title: goods.title,
  douyin_images: goods.pictures,
  price: yuan(goods.price),
  max_price: yuan(goods.market),
  end_price: yuan(goods.endPrice),
  coupon_price: saving(goods).toFixed(2),
  shop_name: goods.shop,
  sales: goods.sales,
  ...earning(goods),
})

/**
 * The same goods under other names: the id is `product_id` here and `itemid` in `douyin`, and the
 * coupon isn't sent.
 */
export const douyinRanked = (goods: OutsideGoods) => ({
  product_id: goods.id,
  itempic: goods.pictures[0],
  itemtitle: goods.title,
  itemendprice: yuan(goods.endPrice),
  itemprice: yuan(goods.price),
  shop_name: goods.shop,
  sales: goods.sales,
  expectCredit: goods.credit,
})
