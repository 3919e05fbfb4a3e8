import type { World } from '../kit'
import { onlineShopOf, onlineShops, shopSummary } from './onlineShops'
import { shopOf, shopRow, shops, type RechargeOffer } from './shops'

/* The shops that sell cards, and those that take each other's. */

const alliances = [
  '龙井人家 花港渔家小灶 茅家埠草坪下午茶 玉泉路老面馆 黄龙羽毛球馆 西溪摇橹人家 运河边江南菜 桥西慢咖啡 湘湖渔家 良渚玉鸟小馆 太湖渔港 拾光生活馆',
  '南山画廊咖啡 曲院荷风咖啡 江南里咖啡实验室 老外滩咖啡馆',
].map((names) => names.split(' '))

/** The ids of all shops that take a shop's card, its own first. */
export function jointShops(world: World, shopId: unknown): number[] {
  const all = [...shops(world), ...onlineShops(world)]
  const own = all.find((shop) => shop.id === Number(shopId))
  const allies = alliances.find((names) => own && names.includes(own.name)) ?? []
  return own ? [own.id, ...all.filter((shop) => shop !== own && allies.includes(shop.name)).map(({ id }) => id)] : []
}

export function rechargeOffersOf(world: World, shopId: unknown): RechargeOffer[] {
  const online = onlineShopOf(world, shopId)
  if (!online || online.frozen) return shopOf(world, shopId)?.recharge_list ?? []
  if (online.recharge_list.length) return online.recharge_list
  return [200, 500, 1000].map((pay, at) => ({
    id: online.id * 10 + at + 1,
    recharge_amount: String(pay),
    gift_amount: String((pay * (5 + at + (online.id % 3))) / 100),
    gift_integral: String(pay / 10),
  }))
}

/** The online shops' classes, by their shops. */
export const onlineClasses = [
  { id: 21, name: '食品生鲜', thing: 'red-apple', shops: [9001, 9002, 9004] },
  { id: 22, name: '进口好物', thing: 'globe-showing-asia-australia', shops: [9003] },
  { id: 23, name: '居家生活', thing: 'handbag', shops: [9007] },
  { id: 24, name: '餐饮卡券', thing: 'ticket', shops: [9005] },
]

/** A local merchant or an online shop as a row of the lists that mix them; `category` is that of its own kind. */
export function anyShopRow(world: World, id: number, from: { lng?: string; lat?: string } = {}) {
  const local = shopOf(world, id)
  if (local) return { ...shopRow(world, local, from), category: local.category }
  const { id: category = 0, name: type_name = '综合' } = onlineClasses.find((one) => one.shops.includes(id)) ?? {}
  return { ...shopSummary(world, id), category, type_name, address: '全国配送', is_welfare: 1, give_credit_growth: 3 }
}

export const openOnlineShops = (world: World) =>
  onlineShops(world)
    .filter((shop) => !shop.frozen)
    .map(({ id }) => anyShopRow(world, id))

/** What the card directory tells about a shop besides its row. */
export const cardFields = (world: World, id: number) => ({
  recharge_list: rechargeOffersOf(world, id).map((offer) => ({
    ...offer,
    explain_one: `充${offer.recharge_amount}元送${offer.gift_amount}元`,
  })),
  card_list: (jointShops(world, id).length > 1 ? jointShops(world, id) : []).map((one) => ({
    id: one,
    logo: shopSummary(world, one).logo,
    shoptype: shopSummary(world, one).shoptype,
    is_recuperation: shopOf(world, one)?.is_recuperation ?? 0,
  })),
})
