import type { FlashGoods } from './api'

/** The flash sale has names of its own for what all goods have. */
export const asGoods = (row: FlashGoods) => ({
  id: row.goods_id,
  name: row.goods_name,
  image: row.goods_image,
  min_price: row.seckill_price,
  market_price: row.goods_min_price,
})

export const soldPercent = ({ stock, seckill_total: sold }: FlashGoods): string =>
  stock > 0 ? ((sold / (stock + sold)) * 100).toFixed(2) : '100'
