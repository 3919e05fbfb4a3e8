import { defineArea, ok, pageOf, type World } from '../kit'
import { favouritesOf } from '../records/favourites'
import { goods, goodsRow } from '../records/goods'
import { isRecuperationGoods, onlineShopOf, shopSummary } from '../records/onlineShops'
import { shopOf } from '../records/shops'

function toggle(marked: Set<number>, id: unknown) {
  if (marked.delete(Number(id))) return ok({}, '取消收藏')
  marked.add(Number(id))
  return ok({}, '收藏成功')
}

function collectedRow(world: World, id: number) {
  const item = goods(world).find((one) => one.id === id)
  if (!item) return []
  return {
    ...goodsRow(world, item),
    is_valid: item.stock ? 1 : 0,
    is_recuperate: Number(isRecuperationGoods(world, item)),
  }
}

function followedRow(world: World, id: number) {
  const online = onlineShopOf(world, id)
  const local = shopOf(world, id)
  if (!online && !local) return []
  return {
    ...shopSummary(world, id),
    score: String(online?.score ?? 4.8),
    is_freeze: online?.frozen ? 1 : 0,
    // It is open for business, if not at this hour.
    is_run: 1,
    is_recuperation: local?.is_recuperation ?? 0,
  }
}

/** The newest first. */
function listed<Row>(ids: Set<number>, data: Record<string, string>, rowOf: (id: number) => Row | never[]) {
  const rows = [...ids].reverse().flatMap(rowOf)
  return ok({ lists: pageOf(rows, data), count: rows.length })
}

export default defineArea({
  title: '收藏',

  signedInApi: {
    'goods_collect/changeStatus': ({ world, person, data }) =>
      toggle(favouritesOf(world, person!).goods, data.goods_id),
    'goods_collect/changeStatusBatch'({ world, person, data }) {
      for (const id of data.goods_id?.split(',') ?? []) favouritesOf(world, person!).goods.add(Number(id))
      return ok({}, '收藏成功')
    },
    'goods_collect/lists': ({ world, person, data }) =>
      listed(favouritesOf(world, person!).goods, data, (id) => collectedRow(world, id)),
    'shop_follow/changeStatus': ({ world, person, data }) => toggle(favouritesOf(world, person!).shops, data.shop_id),
    'shop_follow/lists': ({ world, person, data }) =>
      listed(favouritesOf(world, person!).shops, data, (id) => followedRow(world, id)),
  },
})
