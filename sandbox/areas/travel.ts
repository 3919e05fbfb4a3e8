/*
 * Lists trips and the shops that offer them. Requests for trips choose a set by category or by
 * shop, and `goodsPage` then filters it by name and cuts out the page. Shops are filtered first,
 * turned into tiles that carry their cheapest trip, then sorted and paged.
 */
import { defineArea, ok, orNone, pageOf, picture, type Call, type World } from '../kit'
import { goodsRow, type Goods } from '../records/goods'
import { shopLogo, shopOf, shopRow, shops, type Shop } from '../records/shops'
import { shopClasses, travelCategories, trips } from '../records/travel'

/**
 * The ids are 521 and 522. The app sends one back as `category_id`, and its name is compared with
 * the shop's `type_name`.
 */
const kinds = ['民宿', '酒店'].map((name, at) => ({ id: 521 + at, name }))

/**
 * `shop` may be a raw request value. A missing one becomes NaN, which equals no shop, so the list
 * is empty.
 */
const tripsOf = (world: World, shop: unknown) => trips(world).filter((item) => item.shop === Number(shop))

/**
 * `takes` narrows by name. Left undefined it matches any name that is not empty, so nothing is
 * narrowed.
 */
function goodsPage({ world, data }: Call, all: Goods[], takes = /./) {
  const found = all.filter(({ name }) => takes.test(name) && name.includes(data.keywords ?? ''))
  return ok(orNone(pageOf(found, data).map((item) => goodsRow(world, item))))
}

function shopTile({ world, data }: Call, shop: Shop) {
  const { id, name, logo, distance, type_name } = shopRow(world, shop, data)
  // `tripsOf` filters into a new array, so this sort leaves the order of `trips` alone. A shop
  // without trips gets an empty list as `goods_info`.
  const [cheapest] = tripsOf(world, id).sort((a, b) => a.price - b.price)
  return {
    id,
    name,
    logo,
    distance,
    type_name,
    cover_image: picture(world, shop.offers[0]!.thing, id),
    is_recommend: id % 2 ? 0 : 1,
    goods_info: cheapest ? goodsRow(world, cheapest) : [],
  }
}

export default defineArea({
  title: '疗休养',

  api: {
    'goods_category/recuperationClassList': ({ world }) =>
      ok({
        channel_data: { name: '职工疗休养', bg_image: picture(world, 'backdrop:mint:242') },
        lists: travelCategories.map(({ id, name }) => ({ id, name, bg_image: '' })),
      }),
    'goods_category/recuperationClassGoodsList'(call) {
      const category = travelCategories.find(({ id }) => id === Number(call.data.second_cate_id))
      // An unknown category gives an empty page, whereas an unknown shelf in `shop/shopGoodsLists`
      // gives all the shop's trips.
      return goodsPage(call, category ? trips(call.world) : [], category?.takes)
    },
    'shop/getTravelShopClass': () => ok(kinds),
    'shop/getTravelShopLists'(call) {
      const { category_id, keywords = '', field } = call.data
      const kind = kinds.find(({ id }) => id === Number(category_id))
      // A shop stays if its own name or that of one of its offers contains the keywords; empty
      // keywords keep every shop. The tiles start in order of `user_num`, highest first.
      const tiles = shops(call.world)
        .filter((shop) => shop.is_recuperation && (!kind || shop.type_name === kind.name))
        .filter((shop) => [shop, ...shop.offers].some(({ name }) => name.includes(keywords)))
        .sort((a, b) => b.user_num - a.user_num)
        .map((shop) => shopTile(call, shop))
      // Even ids are the recommended ones. The sort is stable, so within each group the order by
      // `user_num` remains.
      if (field === 'recommend') tiles.sort((a, b) => b.is_recommend - a.is_recommend)
      if (field === 'distance') tiles.sort((a, b) => Number(a.distance) - Number(b.distance))
      // `count` is the number of all matches, not of those on this page.
      return ok({ list: orNone(pageOf(tiles, call.data)), count: tiles.length })
    },
    'shop/shopClassLists'({ world, data }) {
      const sold = tripsOf(world, data.shop_id)
      // Classes that none of the shop's trips fit are left out, so no listed class opens empty.
      const filled = shopClasses.filter(({ takes }) => sold.some(({ name }) => takes.test(name)))
      return ok(filled.map(({ id, name }) => ({ id, name })))
    },
    'shop/shopGoodsLists'(call) {
      const shelf = shopClasses.find(({ id }) => id === Number(call.data.shop_cate_id))
      return goodsPage(call, tripsOf(call.world, call.data.shop_id), shelf?.takes)
    },
  },

  signedInApi: {
    'card/newCanUseCardList'({ world, data }) {
      const shop = shopOf(world, data.shop_id)
      // An unknown shop is not an error here: the answer is an empty `card_recharge`.
      if (!shop) return ok({ card_recharge: {} })
      const activityLists = shop.recharge_list.map(({ id, recharge_amount, gift_amount }) => ({
        id,
        explain_one: `充${recharge_amount}元送${gift_amount}元`,
      }))
      return ok({ card_recharge: { id: shop.id, name: shop.name, logo: shopLogo(world, shop), activityLists } })
    },
  },
})
