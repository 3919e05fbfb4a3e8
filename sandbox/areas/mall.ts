import { hash } from '../draw/drawing'
import { goodsPage, mallGoods, sortGoods } from '../records/catalogue'
import { goods, goodsRow, isLocal, priceNow, type Goods } from '../records/goods'
import { defineArea, ok, pageOf, type Call } from '../kit'
import { shopOf } from '../records/shops'

/** One page of the goods that a feed takes, in its order. */
function feed({ world, data }: Call, takes: (item: Goods) => boolean, order: (item: Goods) => number) {
  const found = goods(world).filter(takes)
  found.sort((a, b) => order(a) - order(b))
  return pageOf(found, data).map((item) => goodsRow(world, item))
}

export default defineArea({
  title: '商城',

  api: {
    /** A mixture of everything but imports, with the merchants of 杭州. */
    'index/recommendGoods': (call) =>
      ok(
        feed(
          call,
          (item) => !item.bonded && !item.menu && (!isLocal(item) || shopOf(call.world, item.shop)?.city === '330100'),
          (item) => hash(`${item.id}for you`),
        ),
      ),
    /** Whatever costs little, the deepest cut first. */
    'home/goodGoods': (call) =>
      ok(
        feed(
          call,
          (item) => priceNow(item) < 60 && !isLocal(item),
          (item) => priceNow(item) / item.market,
        ),
      ),
    'home/bondedSupermarket': (call) =>
      ok({
        lists: feed(
          call,
          (item) => item.bonded,
          (item) => -item.sold,
        ),
      }),
    'vorlix/Search/guessLikeGoods'({ world, data }) {
      const liked = mallGoods(world).filter((item) => item.stock && item.sold > 5000)
      return ok(goodsPage(world, sortGoods(liked, {}), data))
    },
    'vorlix/goods/specialAreaDetails'({ world, data }) {
      const found = goods(world).filter((item) => !isLocal(item) && item.promotion)
      const lists = pageOf(found, data).map((item) => goodsRow(world, item))
      return ok({ id: Number(data.activity_area_id) || 1, title: '春茶与鲜食', lists, count: found.length })
    },
  },

  actions: {
    newGoods: {
      title: '商品上新',
      fields: { count: '1000' },
      run(world, { count = '1000' }) {
        const list = goods(world)
        const mall = list.filter((item) => !isLocal(item) && !item.bonded)
        for (let at = 0; at < Number(count); at++) {
          const item = mall[at % mall.length]!
          list.push({ ...item, id: 100_000 + list.length, name: `${item.name} 新品${at + 1}号` })
        }
      },
    },
  },
})
