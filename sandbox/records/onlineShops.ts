import { picture, records, type World } from '../kit'
import { goods, type Goods } from './goods'
import { shopLogo, shopOf, type RechargeOffer } from './shops'

/* The shops of the online mall. Those with an odd id have a chat. */

export interface OnlineShop {
  id: number
  name: string
  /** What its logo shows. */
  thing: string
  /** 1 run by the platform itself. */
  type: 1 | 2
  /** 3 sells bonded imports. */
  shoptype: 2 | 3
  /** "1" among them is the "拼" mark. */
  other_type: string[]
  intro: string
  mobile: string
  score: number
  /** Shows its goods by the mall's categories. */
  hasCategories: boolean
  /** Sells catering vouchers, which are bought like a local merchant's offer. */
  is_coupon_shop: 0 | 1
  recharge_list: RechargeOffer[]
  is_welfare: 0 | 1
  /** Closed by the platform: it can't be visited, and sells nothing. */
  frozen: boolean
}

const shop = (id: number, name: string, thing: string, intro: string, more: Partial<OnlineShop> = {}): OnlineShop => ({
  id,
  name,
  thing,
  intro,
  type: 2,
  shoptype: 2,
  other_type: [],
  mobile: `0571-8866${id}`,
  score: 4.8,
  hasCategories: true,
  is_coupon_shop: 0,
  recharge_list: [],
  is_welfare: 0,
  frozen: false,
  ...more,
})

export const onlineShops = records<OnlineShop[]>(() => [
  shop(9001, 'Tovani自营旗舰店', 'shopping-bags', '平台自营，产地直采。生鲜当日采摘、冷链到家，坏果包赔。', {
    type: 1,
    other_type: ['1'],
    score: 4.9,
    is_welfare: 1,
    recharge_list: [300, 500, 1000].map((pay, at) => ({
      id: 90011 + at,
      recharge_amount: String(pay),
      gift_amount: String([15, 30, 80][at]),
      gift_integral: String(pay / 10),
    })),
  }),
  shop(9002, '狮峰茶酒行', 'teapot', '', { hasCategories: false, score: 4.6 }),
  shop(9003, '环球优选保税店', 'globe-showing-asia-australia', '杭州综合保税区直发，海关全程监管，每件商品可溯源。', {
    shoptype: 3,
  }),
  shop(9004, '山里人家土产铺', 'mushroom', '', { frozen: true, score: 3.9 }),
  shop(9005, '杭城食光餐饮券', 'fork-and-knife-with-plate', '杭州人气餐厅的代金券与套餐券，到店出示即可使用。', {
    is_coupon_shop: 1,
    score: 4.7,
  }),
  shop(9007, '拾光生活馆', 'handbag', '穿的、用的、玩的，每一件都是我们自己用过才上架的。', { other_type: ['1', '2'] }),
])

/** The kinds of catering vouchers. */
export const cateringCategories = [
  '小吃点心 dumpling',
  '杭帮菜 shrimp',
  '火锅 pot-of-food',
  '茶饮 bubble-tea',
  '烘焙 croissant',
].map((line, at) => {
  const [name, thing] = line.split(' ') as [string, string]
  return { id: 61 + at, name, thing }
})

export const onlineShopOf = (world: World, id: unknown): OnlineShop | undefined =>
  onlineShops(world).find((one) => one.id === Number(id))

export const goodsOfShop = (world: World, id: unknown): Goods[] =>
  goods(world).filter((item) => item.shop === Number(id))

/** A shop as it stands beside its goods, in carts and in orders; also a local merchant's. */
export function shopSummary(world: World, id: unknown) {
  const online = onlineShopOf(world, id)
  const local = shopOf(world, id)
  const { name = '', mobile = '' } = online ?? local ?? {}
  return {
    id: Number(id),
    name,
    mobile,
    logo: local
      ? shopLogo(world, local)
      : picture(world, `logo:${online?.type === 1 ? '自营' : name.slice(0, 2)}:${online?.thing ?? ''}`, Number(id)),
    type: online?.type ?? 2,
    shoptype: online?.shoptype ?? 1,
    other_type: online?.other_type ?? [],
    goods_on_sale: goodsOfShop(world, id).length,
  }
}

export const isVoucherGoods = (world: World, item: Goods): boolean => !!onlineShopOf(world, item.shop)?.is_coupon_shop

/** All of them, or one kind, which the first thing in a voucher's picture tells. */
export function cateringVouchers(world: World, kindId?: string): Goods[] {
  const kind = cateringCategories.find(({ id }) => id === Number(kindId))
  return goods(world).filter((item) => isVoucherGoods(world, item) && item.thing.startsWith(kind?.thing ?? ''))
}

/** The offers of the travel shops are sold through the mall's goods detail. */
export const isRecuperationGoods = (world: World, item: Goods): boolean => !!shopOf(world, item.shop)?.is_recuperation
