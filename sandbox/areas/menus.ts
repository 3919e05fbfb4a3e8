import { film } from '../draw/film'
import { defineArea, fail, ok, picture, type World } from '../kit'
import { isCollected } from '../records/favourites'
import { goods, goodsImage, goodsOf, goodsRow, isForPoints, type Goods } from '../records/goods'
import { itemsOf, skuRow, specOf } from '../records/items'
import { shopOf } from '../records/shops'

const classNameOf = (item: Goods) => item.menu ?? (item.shopWay ? '到店套餐' : '店长推荐')

/** What goes into the cart comes first. */
function menuOf(world: World, shopId: unknown) {
  const sold = goods(world).filter((item) => item.shop === Number(shopId))
  sold.sort((a, b) => a.shopWay - b.shopWay)
  return [...new Set(sold.map(classNameOf))].map((name, at) => ({
    id: Number(shopId) * 100 + at,
    name,
    goods: sold.filter((item) => classNameOf(item) === name),
  }))
}

const menuRow = (world: World, item: Goods) => ({
  ...goodsRow(world, item),
  item_id: itemsOf(world, item)[0]!.id,
  remark: item.remark ?? '',
})

const lines = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('')

function detailOf(world: World, item: Goods) {
  const shop = shopOf(world, item.shop)
  const image = goodsImage(world, item)
  return {
    ...menuRow(world, item),
    shop: shop ? { id: shop.id, name: shop.name, other: shop.other } : {},
    goods_image: [
      ...(item.id % 100 === 1 ? [{ type: 'video', uri: image, video: film(world) }] : []),
      ...[image, picture(world, item.thing, item.id + 1)].map((uri) => ({ type: 'image', uri })),
    ],
    sales_sum: item.sold,
    packaging_fee: (item.packaging ?? 0).toFixed(2),
    credit_discount_total: isForPoints(item) ? Math.round(item.price * 100) : 0,
    content: `${lines(`${item.name}，${item.remark ?? '本店人气之选'}。`)}<img src="${image}">`,
    copywriting: lines(
      '价格说明',
      '划线价：门店的挂牌价或曾经展示过的销售价，仅供参考。',
      '未划线价：实时标价，最终成交价以订单结算页为准。',
      '使用优惠券、会员卡或积分后，实付金额会低于标价。',
      '图片仅供参考，请以实物为准。',
      '如有疑问，请在购买前联系商家。',
    ),
    use_explain: item.shopWay
      ? lines('<b>有效期</b>', '购买后90天内有效', '<b>使用规则</b>', '到店出示券码即可使用，不与店内其他优惠同享')
      : '',
  }
}

export default defineArea({
  title: '商家菜单',

  api: {
    'shop/shopProductListClass': ({ world, data }) =>
      ok(menuOf(world, data.shop_id).map(({ id, name }) => ({ id, name }))),
    'shop/shopProductListNew'({ world, data }) {
      const found = menuOf(world, data.shop_id).find(({ id }) => id === Number(data.shop_cate_id))
      return ok(found?.goods.map((item) => menuRow(world, item)) ?? [])
    },
    'shop/getGoodsSku'({ world, data }) {
      const found = goodsOf(world, data.goods_id)
      if (!found) return fail('商品不存在或已下架')
      const item = itemsOf(world, found).map((one) => skuRow(world, one))
      return ok({ name: found.name, spec: specOf(world, found), item })
    },
    'goods/getGoodsDetail'({ world, data, person }) {
      const found = goodsOf(world, data.goods_id)
      if (!found) return fail('商品不存在或已下架')
      return ok({ ...detailOf(world, found), is_collect: isCollected(world, person, found.id) })
    },
  },

  actions: {
    longMenu: {
      title: '给商家加一份长菜单',
      fields: { shop: '101', count: '300' },
      run(world, { shop = '101', count = '300' }) {
        const list = goods(world)
        const dishes = list.filter((item) => item.shop === Number(shop) && item.menu)
        for (let at = 0; dishes.length && at < Number(count); at++) {
          const dish = dishes[at % dishes.length]!
          const menu = `时令第${Math.floor(at / 25) + 1}季`
          list.push({ ...dish, id: 200_000 + list.length, name: `${dish.name} ${at + 1}号`, menu })
        }
      },
    },
  },
})
