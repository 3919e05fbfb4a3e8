/*
 * Sorts and pages lists of goods, and derives from the goods themselves the class tree, brand and
 * origin by which they are looked up. A class is no field of an item: while the tree is built from
 * the word table, a test for each class id is stored beside it, and looking up a class runs that
 * test over the mall's goods. Brands follow from an item's category and id, origins from the start
 * of its name, so renaming an item can move it to another class or origin.
 */
import { hash, type ToneName } from '../draw/drawing'
import { pageOf, picture, records, type World } from '../kit'
import { goods, goodsRow, isLocal, mallCategories, mallCategoryId, priceNow, type Goods } from './goods'

export const mallGoods = (world: World): Goods[] => goods(world).filter((item) => !isLocal(item))

/** In the order of a request's `field` and `sort`; only the price has two directions. */
export function sortGoods(list: Goods[], { field, sort }: Record<string, string>): Goods[] {
  const rank = (item: Goods) => {
    if (field === 'price') return sort === 'desc' ? -priceNow(item) : priceNow(item)
    if (field === 'sales') return -item.sold
    // Sold-out goods share the largest rank and go last; the others are shuffled by a hash of
    // their id, so the order stays the same from one page to the next.
    return item.stock ? hash(`${item.id}recommended`) : Number.MAX_SAFE_INTEGER
  }
  // A sorted copy, which leaves the caller's list as it was.
  return list.toSorted((a, b) => rank(a) - rank(b))
}

/** The page of a list that a request asks for. */
export const goodsPage = (world: World, list: Goods[], data: Record<string, string>) => ({
  lists: pageOf(list, data).map((item) => goodsRow(world, item)),
  count: list.length,
})

/** Below each category its groups, and their classes: words that stand in the names of their goods. */
const classTable: Record<string, string> = {
  新鲜水果: '时令鲜果 苹果 蜜桔 水蜜桃 脐橙 西瓜 | 莓果提子 草莓 蓝莓 樱桃 葡萄 | 热带风味 贵妃芒 凤梨 猕猴桃',
  肉蛋水产: '肉禽蛋 土鸡 牛排 鸡蛋 | 海鲜水产 虾仁 六月黄 小黄鱼 小龙虾 鱼头',
  粮油调味: '米面杂粮 大米 挂面 杂粮 | 油品调味 葵花籽油 酱油 蜂蜜',
  休闲零食: '坚果炒货 坚果 山核桃 爆米花 | 糕点糖巧 曲奇 绿豆糕 蛋卷 巧克力 软糖',
  茶酒饮品: '名茶好酒 龙井 白茶 花雕 | 乳品冲饮 果汁 咖啡 牛奶',
  居家日用: '清洁收纳 抽纸 洗衣液 收纳篮 晴雨伞 | 厨房家居 炒锅 茶具 四件套 台灯 蜡烛 盆栽',
  美妆个护: '彩妆护肤 口红 指甲油 洁面乳 | 个人护理 牙刷 茶籽皂 剃须刀',
  服饰鞋包: '服装鞋袜 T恤 跑步鞋 中筒袜 | 箱包配饰 手提包 电脑包 登机箱 围巾 太阳镜',
  数码家电: '智能数码 耳机 手表 相机 | 配件小家电 移动电源 鼠标 空气炸锅',
  母婴玩具: '宝宝用品 纸尿裤 抱枕 | 益智玩具 水彩 积木 滑步车',
  运动文具: '运动健身 羽毛球拍 足球 瑜伽垫 | 文具 手账本 标记笔',
  进口好物: '环球美食 干红 车厘子 三文鱼 曲奇 巧克力 橄榄油 咖啡 | 母婴保健 奶粉 维生素 红参 | 个护 眼罩 护手霜 牙膏',
  餐饮卡券: '到店美食 代金券 套餐券 饮品',
}

export interface MallClass {
  id: number
  name: string
  image: string
  sons: MallClass[]
}

/** The three levels of classes, and the goods that each of them holds. */
export const classes = records((world) => {
  const holds = new Map<number, (item: Goods) => boolean>()
  const make = (id: number, name: string, top: number, words: string[], sons: MallClass[] = []): MallClass => {
    // The category test comes first because words recur: 曲奇 is a class both of 休闲零食 and of 进口好物.
    holds.set(id, (item) => item.category === top && words.some((word) => item.name.includes(word)))
    const thing = goods(world).find(holds.get(id)!)?.thing.split('+')[0] ?? 'shopping-bags'
    return { id, name, image: picture(world, `entry:${thing}`, id), sons }
  }
  const tree = mallCategories(world).map((top) => {
    holds.set(top.id, (item) => item.category === top.id)
    const sons = (classTable[top.name]?.split(' | ') ?? []).map((group, at) => {
      const [name = '', ...words] = group.split(' ')
      // Category 3 has groups 30, 31 and so on, and the third word of group 31 gets 3102. An
      // eleventh group would take 40, the first id of category 4.
      const id = top.id * 10 + at
      const leaves = words.map((word, n) => make(id * 100 + n, word, top.id, [word]))
      return make(id, name, top.id, words, leaves)
    })
    return { ...top, sons }
  })
  return { tree, holds }
})

/**
 * An unknown id finds no test and gives an empty list.
 */
export const goodsOfClass = (world: World, id: unknown): Goods[] =>
  mallGoods(world).filter(classes(world).holds.get(Number(id)) ?? (() => false))

/** Name, logo, colours, motto, and the categories that it makes goods for. */
export const brands = [
  '青禾农场 seedling tea 从田间到餐桌 新鲜水果 肉蛋水产 粮油调味',
  '四季鲜语 cherries peach 只卖当季的味道 新鲜水果 肉蛋水产',
  '稻香里 sheaf-of-rice cream 老手艺，慢慢做 粮油调味 休闲零食 餐饮卡券',
  '云栖茶舍 teapot mint 一盏江南春色 茶酒饮品 休闲零食',
  '木白生活 potted-plant tea 把日子过得简单些 居家日用 服饰鞋包 母婴玩具',
  '花间集 blossom rose 取自草木的温柔 美妆个护 居家日用',
  '跃行 running-shoe sky 轻装上阵 服饰鞋包 运动文具 数码家电',
  '星屿 headphone lilac 好设计，不必贵 数码家电 母婴玩具 运动文具',
  '远洋优选 ship sky 原产地直采 进口好物',
  '南十字牧场 cow mint 来自南半球的阳光 进口好物 新鲜水果',
].map((line, at) => {
  // Spaces separate the fields, so a motto can't contain one; whatever follows it is read as
  // categories.
  const [name = '', thing = '', tone = '', motto = '', ...categories] = line.split(' ')
  return { brand_id: at + 1, name, thing, tone: tone as ToneName, motto, categories: categories.map(mallCategoryId) }
})

export function brandOf(item: Goods) {
  const makers = brands.filter((brand) => brand.categories.includes(item.category))
  // The id picks among the makers: with three, item 7 gets the second. Reordering the brands
  // therefore changes whose goods these are.
  return makers[item.id % makers.length]
}

const countries = '中国大陆 澳洲 新西兰 法国 日本 韩国 德国 美国 泰国 香港 其他'.split(' ')

/** Imports tell in their names where they come from. */
export function originOf(item: Goods) {
  const name = item.bonded ? (countries.find((one) => item.name.startsWith(one)) ?? '其他') : '中国大陆'
  // Ids count from 1 in the order of the list, so 中国大陆 is 1 and 其他 11.
  return { origin_id: countries.indexOf(name) + 1, name }
}
