import { openMallGoods } from '../../domain/goods/product'
import { Delivery, openOffer, type SoldBy } from '../../domain/order/order'
import { offlineShop } from '../../domain/shop/merchants'
import type { ReviewLine } from './api'
import type { ReviewFormEntry } from './pages'

export const formEntry = (line: ReviewLine): ReviewFormEntry => ({
  id: line.id,
  isComment: line.is_comment,
  name: line.goods_name,
  price: line.goods_price,
  spec: line.spec_value,
  image: line.image,
  num: line.goods_num,
})

/** What a merchant delivers or hands over has no page of its own: it stands in the shop's menu. */
export function toGoods({ shop }: SoldBy, delivery: number, goodsId: string): void {
  if (shop.shoptype !== 1) openMallGoods({ id: goodsId })
  else if (delivery === Delivery.inStore) openOffer(goodsId, shop.id)
  else offlineShop({ id: shop.id })
}
