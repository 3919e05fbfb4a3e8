import { mapTile } from '../draw/mapTiles'
import { defineArea, fail, ok, orNone, pageOf, picture, type Call, type Endpoint, type World } from '../kit'
import { gathering } from '../records/carts'
import { cityCodeOf, provinces } from '../records/cities'
import { appliesAt, couponOf, type Coupon } from '../records/coupons'
import { goodsRow } from '../records/goods'
import { anyShopRow, cardFields, jointShops, onlineClasses, openOnlineShops } from '../records/jointShops'
import { goodsOfShop, isRecuperationGoods } from '../records/onlineShops'
import { findShops, shopCategories, shopOf, shops } from '../records/shops'

const tints = ['#ffd9a8', '#ffd0c2', '#cdebc5', '#c9e2ff', '#e6d6ff']

/** The categories, local and online, that some of these shops are of. */
function classesOf(world: World, among: { category: number }[]) {
  const online = onlineClasses.map(({ id, name, thing }) => ({ id, name, image: picture(world, `entry:${thing}`, id) }))
  return [...shopCategories(world), ...online]
    .filter(({ id }) => among.some((shop) => shop.category === id))
    .map((one) => ({ ...one, image_click: one.image, bg_color: tints[one.id % tints.length] }))
}

const shopsIn = (world: World, adcode = '') =>
  shops(world).filter((shop) => !adcode || shop.city === cityCodeOf(adcode))

/** The shops that take a card, within the region asked for. Online shops serve every region. */
function cardShops({ world, data }: Call) {
  const canteens = () => shopsIn(world, '330100').flatMap((shop) => (shop.category <= 5 ? shop.id : []))
  return (Number(data.is_easy_card) ? canteens() : jointShops(world, data.shop_id))
    .filter((id) => {
      const { city = data.city_id, district = data.district_id } = shopOf(world, id) ?? {}
      return (!data.city_id || city === data.city_id) && (!data.district_id || district === data.district_id)
    })
    .map((id) => anyShopRow(world, id, data))
}

/** A second-level class is a kind of shop, known by the first shop of that kind. */
const kindOf = (world: World, name: string) => shops(world).find((shop) => shop.type_name === name)?.id

const aboutCoupon =
  (answer: (call: Call, coupon: Coupon) => unknown): Endpoint =>
  (call) => {
    const coupon = couponOf(call.world, call.data.coupon_id)
    return coupon ? ok(answer(call, coupon)) : fail('优惠券不存在')
  }

const couponShops = ({ world, data }: Call, coupon: Coupon) =>
  (data.shop_type === 'online' ? openOnlineShops(world) : shops(world)).filter(({ id }) => appliesAt(world, coupon, id))

/** The coupon lists count their pages by names of their own. */
const couponPage = <T>(rows: T[], { page = '', limit = '' }: Call['data']) =>
  pageOf(rows, { page_no: page, page_size: limit })

function onlineGoods({ world, data, person }: Call, coupon: Coupon) {
  const { found, rows: _, ...progress } = gathering(world, person, coupon)
  return { ...progress, goods: couponPage(found, data), count: found.length, coupon: { money: String(coupon.money) } }
}

function offlineGoods(call: Call, coupon: Coupon) {
  const { world, data } = call
  const found = couponShops(call, coupon)
    .filter((shop) => !data.first_cate_id || shop.category === Number(data.first_cate_id))
    .flatMap((shop) => goodsOfShop(world, shop.id).flatMap((item) => (item.menu ? [] : { shop, item })))
  return couponPage(found, data).map(({ shop, item }) => ({
    ...goodsRow(world, item),
    remark: `${shop.name} · ${shop.type_name}`,
    is_recuperate: Number(isRecuperationGoods(world, item)),
  }))
}

export default defineArea({
  title: '找商家',

  api: {
    'shop/getShopList'({ world, data }) {
      const { shop_type, shop_cate_id, keywords = '', api_scenes } = data
      const found =
        shop_type === '2'
          ? openOnlineShops(world).filter(
              ({ category, name }) => [0, category].includes(Number(shop_cate_id ?? 0)) && name.includes(keywords),
            )
          : findShops(world, data)
      const list = pageOf<{ id: number }>(found, data)
      return ok({
        list: api_scenes === 'rechargeCard' ? list.map((row) => ({ ...row, ...cardFields(world, row.id) })) : list,
        count: found.length,
      })
    },
    'shop_category/getList': ({ world, data }) => ok(classesOf(world, shopsIn(world, data.city_adcode))),
    'shop/shopClassList'({ world, data }) {
      const selling = shopsIn(world, data.city_code).filter((shop) => shop.recharge_list.length)
      return ok(orNone(classesOf(world, data.shop_type === '2' ? openOnlineShops(world) : selling)))
    },

    'card/jointShopClass'(call) {
      const found = cardShops(call)
      return ok(
        classesOf(call.world, found).map(({ id, ...look }) => ({
          ...look,
          class_id: id,
          son: [...new Set(found.filter((shop) => shop.category === id).map((shop) => shop.type_name))]
            .map((name) => ({ name, class_id: kindOf(call.world, name) }))
            .filter((son) => son.class_id),
        })),
      )
    },
    'card/cardShopLists'(call) {
      const { one_class, two_class, keywords = '' } = call.data
      const found = cardShops(call)
        .filter((shop) => !Number(one_class) || shop.category === Number(one_class))
        .filter((shop) => !two_class || kindOf(call.world, shop.type_name) === Number(two_class))
        .filter((shop) => shop.name.includes(keywords))
      return ok({ lists: pageOf(found, call.data) })
    },

    'coupon/shopDevRegion': aboutCoupon(({ world }, coupon) => {
      const served = new Set(shops(world).flatMap((shop) => (appliesAt(world, coupon, shop.id) ? shop.city : [])))
      const province = provinces.map(({ id, name, city }) => ({
        id: Number(id),
        name,
        city: city.filter((one) => served.has(one.id)).map((one) => ({ id: Number(one.id), name: one.name })),
      }))
      return { province: province.filter(({ city }) => city.length) }
    }),
    'shop/shopCategory': aboutCoupon((call, coupon) => orNone(classesOf(call.world, couponShops(call, coupon)))),
    'coupon/goodsCategory': aboutCoupon((call, coupon) => classesOf(call.world, couponShops(call, coupon))),
    'coupon/couponShopLists': aboutCoupon((call, coupon) => {
      const { world, data } = call
      const found = couponShops(call, coupon)
        .filter((shop) => !data.cid || shop.category === Number(data.cid))
        .filter((shop) => !data.city_id || shopOf(world, shop.id)?.city === data.city_id)
      return couponPage(found, data).map(({ id }) => ({
        ...anyShopRow(world, id, { lng: data.lag, lat: data.lat }),
        goods_count: goodsOfShop(world, id).length,
      }))
    }),
    'coupon/couponGoodsLists': aboutCoupon((call, coupon) =>
      call.data.shop_type === 'online' ? onlineGoods(call, coupon) : offlineGoods(call, coupon),
    ),
  },

  web: {
    'tiles/*'(_world, _query, path) {
      const [zoom, x, y] = path.match(/\d+/g)?.map(Number) ?? []
      const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' }
      return new Response(mapTile(zoom ?? 0, x ?? 0, y ?? 0), { headers })
    },
  },
})
