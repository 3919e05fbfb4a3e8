import type { World } from '../kit'
import { goods, type Goods } from './goods'
import { isRecuperationGoods } from './onlineShops'
import type { Shop } from './shops'

/** Sorts goods by words in their names. */
interface Shelf {
  id: number
  name: string
  takes: RegExp
}

export const travelCategories = (
  [
    ['湖畔疗养', 'hot-springs', /临水|摇橹|富春|湘湖|温泉/],
    ['山居静养', 'national-park', /山景|竹海|茶园|漂流/],
    ['海岛假日', 'palm-tree', /岛|接机|含早/],
    ['古镇慢游', 'houses', /古镇|古村/],
    ['红色研学', 'classical-building', /研学/],
    ['茶乡体验', 'herb', /茶/],
  ] as const
).map(([name, thing, takes], at) => ({ id: 501 + at, name, thing, takes }))

/** The categories inside a travel shop. */
export const shopClasses: Shelf[] = [
  { id: 513, name: '职工疗休养专享线路', takes: /疗休养|研学/ },
  { id: 511, name: '客房住宿', takes: /一晚/ },
  { id: 512, name: '游玩体验', takes: /体验|小时|票|一日行/ },
]

export const trips = (world: World): Goods[] => goods(world).filter((item) => isRecuperationGoods(world, item))

export const introOf = ({ name, address, offers }: Shop): string =>
  `${name}位于${address}，是市级职工疗休养定点单位。推荐${offers.map((offer) => offer.name).join('、')}。` +
  '下单后请提前两天电话预约，未预约随时可退；单位团队可开具疗休养发票。'
