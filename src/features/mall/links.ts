import type { Id } from '../../base/types'
import { openMallGoods } from '../../domain/goods/product'
import { offlineShop } from '../../domain/shop/merchants'
import { openWeb } from '../../domain/web/links'
import { navigateTo } from '../../engine/stack'
import type { MallClass, MallLink } from './api'

export const openClass = ({ id, name }: Pick<MallClass, 'id' | 'name'>) =>
  navigateTo('onlinePages/pages/velmoraShop/list', {
    data: { searchType: 'class', word: name, keywords: id, from: 'category' },
  })
export const openAllClasses = () => navigateTo('onlinePages/pages/classfiy/index')
export const openActivityArea = (id: Id) => navigateTo('onlinePages/pages/velmoraShop/special', { id })
export const openBrand = (id: Id) => navigateTo('onlinePages/pages/velmoraShop/brand-detail', { id })
export const openFlashSale = () => navigateTo('onlinePages/pages/velmoraShop/seckill')
export const openHotSale = () => navigateTo('onlinePages/pages/velmoraShop/hotSale')

/** Follows a banner, a grid entry or a poster. */
export function toCategory({ link_type, jump_type, extra: id, link, bg_image }: MallLink): void {
  if (link_type !== 1) return openWeb(link)
  switch (jump_type) {
    case 'get_coupon':
      return navigateTo('onlinePages/pages/velmoraShop/get-coupon-centre', {
        data: { from: 'home', bjImage: bg_image },
      })
    case 'goods_spike':
      return openFlashSale()
    case 'active_list_hot':
      return openHotSale()
    case 'integral_goods':
      return navigateTo('onlinePages/pages/velmoraShop/integral')
    case 'lao_zi_hao':
      return navigateTo('page_other/pages/qualityGoods/index')
    case 'all_class':
      return openAllClasses()
  }
  if (!id) return
  switch (jump_type) {
    case 'active_list_new':
    case 'activity_area':
      return openActivityArea(id)
    case 'shop_street':
      return offlineShop({ id })
    case 'shop_street_online':
      return navigateTo('onlinePages/pages/store/index', { id })
    case 'brand_info':
      return openBrand(id)
    case 'goods_info':
      return openMallGoods({ id })
  }
}
