import { openMallGoods } from '../../domain/goods/product'
import { openShop } from '../../domain/shop/shopList'
import { navigateTo } from '../../engine/stack'
import { toast } from '../../ui/feedback'
import type { FavouriteGoods, FollowedShop } from './api'

export function toDetail(goods: FavouriteGoods): void {
  if (!goods.is_valid) return toast(goods.stock === 0 ? '商品库存不足' : '商品已失效')
  if (goods.is_recuperate || goods.shoptype !== 1) return openMallGoods(goods)
  navigateTo('packagePageA/pages/index/card/card_detail', { shopData: { id: goods.id, shopId: goods.shop_id } })
}

export function toStore(shop: FollowedShop): void {
  if (shop.is_freeze) return toast('店铺已冻结')
  if (shop.is_run === 0) return toast('店铺暂停营业')
  openShop(shop)
}
