import { defineArea, ok, orNone, pageOf, type World } from '../kit'
import { platforms } from '../records/channels'
import { couponRow, shopCoupons } from '../records/coupons'
import { goods, goodsRow, isLocal, mallCategories, priceNow, type Goods } from '../records/goods'
import { openOnlineShops } from '../records/jointShops'
import { goodsOfShop } from '../records/onlineShops'
import { findShops } from '../records/shops'

const matching = (world: World, shopId: unknown, word = '') =>
  goodsOfShop(world, shopId).filter((item) => item.name.includes(word))

const ranks: Record<string, (item: Goods) => number> = {
  sales: (item) => item.sold,
  price: priceNow,
}

export default defineArea({
  title: '全站搜索',

  api: {
    'search/searchClassify': () =>
      ok([
        { channel_code: 'offline_shop', class_name: '周边商家' },
        { channel_code: 'vorlix_shop', class_name: 'Tovani商城' },
        ...platforms.map(({ code, name }) => ({ channel_code: code, class_name: name })),
      ]),

    'shop/getShopListInquireNews'({ world, data }) {
      const { keywords = '' } = data
      const found = findShops(world, { ...data, keywords: '' }).filter(
        (shop) => `${shop.name} ${shop.type_name}`.includes(keywords) || matching(world, shop.id, keywords).length,
      )
      const list = pageOf(found, data).map((shop) => {
        const hits = matching(world, shop.id, keywords)
        const byGoods = hits.length > 0 && !shop.name.includes(keywords)
        return { ...shop, is_goods: Number(byGoods), search_desc: byGoods ? `店内有售：${hits[0]!.name}` : '' }
      })
      return ok({ list, page_no: Math.ceil(found.length / 10) })
    },
    'shop/getShopGoodsInquireNews': ({ world, data }) =>
      ok(matching(world, data.shop_id, data.keywords).map((item) => goodsRow(world, item))),
    'search/recommendShopList'({ world, data }) {
      const found = findShops(world, { ...data, field: 'user_num' }).slice(0, 16)
      return ok({ list: pageOf(found, data), count: found.length })
    },

    'search/vorlixShopSearch'({ world, data }) {
      const { keywords = '', field = '', sort } = data
      const aisles = mallCategories(world).flatMap(({ id, name }) => (name.includes(keywords) ? id : []))
      const found = goods(world).filter(
        (item) => !isLocal(item) && (item.name.includes(keywords) || aisles.includes(item.category)),
      )
      const rank = ranks[field]
      // Only prices run both ways.
      if (rank) found.sort((a, b) => (rank(a) - rank(b)) * (field === 'price' && sort === 'asc' ? 1 : -1))
      const rows = pageOf(found, data).map((item) => {
        const { id, name, ...row } = goodsRow(world, item)
        return { ...row, goods_id: id, goods_name: name }
      })
      return ok(orNone(rows))
    },
    'vorlix/Search/shopSearchList'({ world, data, person }) {
      const { keywords = '' } = data
      const found = openOnlineShops(world).filter(
        (shop) => shop.name.includes(keywords) || matching(world, shop.id, keywords).length,
      )
      return ok(
        pageOf(found, data).map((shop) => ({
          ...shop,
          coupon_list: shopCoupons(world, shop.id).map((coupon) => couponRow(world, coupon, person)),
          goods_list: [...new Set([...matching(world, shop.id, keywords), ...goodsOfShop(world, shop.id)])]
            .slice(0, 6)
            .map((item) => goodsRow(world, item)),
        })),
      )
    },
  },
})
