/** What the platform tells about goods in its lists. */
export interface Goods {
  id: number | string
  name: string
  image: string
  stock: number | string
  min_price: number | string
  max_price?: number | string
  market_price?: number | string
  gift_integral?: number | string
  /** Where they come from: 1 imported, 2 overseas, 3 Hong Kong, 4 "拼", 5 general trade. */
  goods_label?: number | string
  ActivityInfoData?: Activity | Record<string, never>
}

/** The promotion that goods take part in. */
export interface Activity {
  activity_icon: string
  activity_price: number | string
}

/** `<ProductItem v-bind="productProps(goods)" />` */
export const productProps = (goods: Goods) => ({
  image: goods.image,
  name: goods.name,
  stock: goods.stock,
  minPrice: goods.min_price,
  maxPrice: goods.max_price,
  marketPrice: goods.market_price,
  giftIntegral: goods.gift_integral,
  goodsLabel: goods.goods_label,
  ActivityInfoData: goods.ActivityInfoData,
})
