import { defineArea, fail, ok, pageOf, picture, type World } from '../kit'
import { brandOf, brands, classes, goodsOfClass, goodsPage, mallGoods, originOf, sortGoods } from '../records/catalogue'
import { goods, goodsRow, isForPoints, priceNow, type Goods } from '../records/goods'
import { cateringVouchers, goodsOfShop, isRecuperationGoods, shopSummary } from '../records/onlineShops'

type Fields = Record<string, string>

const logoOf = (world: World, brand: (typeof brands)[number]) =>
  picture(world, `logo:${brand.name.slice(0, 2)}:${brand.thing}`, brand.brand_id)

const matches = (item: Goods, keywords = '') =>
  keywords.split(/\s+/).every((word) => [...word.toLowerCase()].every((sign) => item.name.toLowerCase().includes(sign)))

function found(world: World, { search_type, keywords }: Fields) {
  if (search_type !== 'class') return mallGoods(world).filter((item) => matches(item, keywords))
  // The heading of the activity areas asks for a class without an id.
  return keywords ? goodsOfClass(world, keywords) : mallGoods(world).filter((item) => item.promotion)
}

function goodsTypeOf(world: World, item: Goods) {
  if (item.bonded) return { goods_type: 3, name: '保税进口' }
  return shopSummary(world, item.shop).type === 1
    ? { goods_type: 1, name: '平台自营' }
    : { goods_type: 2, name: '品牌商家' }
}

/** The filter options of some goods, each once. */
const options = <Option extends { name: string }>(all: (Option | undefined)[]) => [
  ...new Map(all.flatMap((one) => (one ? [[one.name, one] as const] : []))).values(),
]

const boards: Record<string, (list: Goods[]) => Goods[]> = {
  is_hot: (list) => sortGoods(list, { field: 'sales' }).slice(0, 12),
  is_recommend: (list) => list.filter((item) => item.points > 2),
  is_new: (list) => list.slice(-8),
  is_hot_sale: (list) => list.filter((item) => item.promotion || priceNow(item) / item.market < 0.63),
}

const pointTiers = [
  { name: '全部', field: 'all', quite: '' },
  { name: '5000分以下', field: 'between', quite: '0,5000' },
  { name: '5000-1万分', field: 'between', quite: '5000,10000' },
  { name: '1万-2万分', field: 'between', quite: '10000,20000' },
  { name: '2万分以上', field: 'between', quite: '20000,9999999' },
]

export default defineArea({
  title: '商城分类与搜索',

  api: {
    /** With more than nine classes, the last entry leads to all of them. */
    'vorlix/Classify/recommendClassifyList'({ world, data }) {
      const groups = classes(world).tree.find((top) => top.id === Number(data.classify_id))?.sons ?? []
      const lists = groups.flatMap((group) => group.sons).map(({ id, name, image }) => ({ id, name, image }))
      if (lists.length > 9) lists.push({ id: -1, name: '更多', image: picture(world, 'entry:card-index-dividers') })
      return ok({ lists, count: lists.length })
    },
    'vorlix/Classify/sellingList': ({ world, data }) =>
      ok(goodsPage(world, sortGoods(goodsOfClass(world, data.classify_id), { field: 'sales' }), { page_size: '6' })),
    'vorlix/Classify/brandList'({ world, data }) {
      const makers = brands.filter((brand) => brand.categories.includes(Number(data.classify_id)))
      return ok({ lists: makers.map((one) => ({ brand_id: one.brand_id, name: one.name, image: logoOf(world, one) })) })
    },
    'vorlix/Classify/goodsList': ({ world, data }) =>
      ok(goodsPage(world, sortGoods(goodsOfClass(world, data.classify_id), {}), data)),
    'vorlix/Classify/activityArea': () => ok([{ activity_id: 1, name: '春茶与鲜食' }]),

    'vorlix/search/filterList'({ world, data }) {
      const list = found(world, data)
      return ok({
        goods_type_list: options(list.map((item) => goodsTypeOf(world, item))),
        brand_list: options(list.map(brandOf)).map(({ brand_id, name }) => ({ brand_id, name })),
        countries_list: list.some((item) => item.bonded) ? options(list.map(originOf)) : {},
      })
    },
    'vorlix/search/goodsSearchList'({ world, data }) {
      const among = (field: string, id?: number) => !data[field] || data[field].split(',').includes(String(id))
      const list = found(world, data).filter(
        (item) =>
          among('shop_type', goodsTypeOf(world, item).goods_type) &&
          among('brand_id', brandOf(item)?.brand_id) &&
          among('origin_id', originOf(item).origin_id),
      )
      return ok(goodsPage(world, sortGoods(list, data), data))
    },
    'vorlix/shop/shopGoodsSetList'({ world, data }) {
      if (data.keywords === 'catering_voucher')
        return ok(goodsPage(world, sortGoods(cateringVouchers(world, data.shop_cate_id), data), data))
      const all = goodsOfShop(world, data.shop_id)
      const list = (boards[data.type ?? '']?.(all) ?? all).filter(
        (item) => matches(item, data.keywords) && (!data.shop_cate_id || item.category === Number(data.shop_cate_id)),
      )
      return ok(goodsPage(world, data.field ? sortGoods(list, data) : list, data))
    },

    'vorlix/goods/brandDetails'({ world, data }) {
      const brand = brands.find((one) => one.brand_id === Number(data.brand_id))
      if (!brand) return fail('品牌不存在')
      const made = mallGoods(world).filter((item) => brandOf(item) === brand)
      return ok({
        name: brand.name,
        image: logoOf(world, brand),
        bg_img: picture(world, `backdrop:${brand.tone}`),
        label_data: brand.motto,
        remark: `${brand.name}创立于杭州，十年来只做一件事：${brand.motto}。每一件商品都由团队亲自到源头挑选，经过三轮试用才会上架；入仓前逐批检测，报告随货可查。我们不做多余的包装，把省下来的钱留给用料，也留给你。`,
        goods_list: goodsPage(world, sortGoods(made, data), data),
      })
    },
    'vorlix/goods/integralList': () => ok(pointTiers),
    /** Its rows stand under `data`. */
    'vorlix/goods/integralPreferred'({ world, data }) {
      const [from = 0, to = Infinity] = data.field === 'between' ? data.quite!.split(',').map(Number) : []
      const points = (item: Goods) => Math.round(priceNow(item) * 100)
      const offered = goods(world).filter((item) => item.stock && isForPoints(item))
      const list = sortGoods(offered, {}).filter((item) => points(item) >= from && points(item) < to)
      const rows = pageOf(list, data).map((item) => {
        const { type, shoptype, other_type } = shopSummary(world, item.shop)
        return {
          ...goodsRow(world, item),
          goods_price_integral: points(item),
          is_recuperate: Number(isRecuperationGoods(world, item)),
          shop: { type, shoptype, other_type: other_type.join() },
        }
      })
      return ok({ data: rows, count: list.length })
    },
  },
})
