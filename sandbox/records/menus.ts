/*
 * Keeps the merchants' menus as text and parses them into goods on demand. dishesOf picks the text
 * by the shop's category and builds new objects on each call; ids and sales figures follow from
 * the shop's id and a dish's place, so they come out the same every time. The small rules before
 * it tell which shops show offers and what an order must at least amount to.
 */
import type { Goods } from './goods'
import type { Shop } from './shops'

/*
 * What merchants sell through their cart: one menu for each category. A line: name, what the picture shows, price,
 * ordinary price and a remark; "*" marks several specifications, "<2" the most pieces in one order.
 */

const meals = `
# 招牌点心
鲜肉小笼包 dumpling 15.5 18 现包现蒸，一笼八只
虾肉大馄饨 steaming-bowl 22 26 整颗河虾仁，紫菜蛋皮汤底 *
蟹黄汤包 crab 32 42 每日限量，每单限两份 <2
葱包桧 burrito 8 10
# 面饭主食
雪菜笋片肉丝面 steaming-bowl 19.9 24 倒笃菜配当季鲜笋 *
东坡肉盖饭配时蔬与当日例汤（加量不加价） curry-rice 29.8 36 文火慢炖三小时
扬州炒饭 cooked-rice 18 22
# 小菜
桂花糯米藕 lotus 16 20 冷食
凉拌黄瓜 cucumber 9 12
茶叶蛋 egg 2.5 3 龙井茶汤卤制
# 汤饮
现磨豆浆 glass-of-milk 5 6 *
酸梅汤 tropical-drink 8 10 古法熬制`

const drinks = `
# 人气必喝
桂花拿铁 hot-beverage 22 28 满觉陇金桂 *
龙井奶茶 bubble-tea 18 22 明前茶底，鲜奶现萃 *
鲜橙美式 tangerine 19.9 26 每单限两杯 <2
# 鲜果茶
多肉葡萄 grapes 23 28 手剥巨峰葡萄 *
手打柠檬茶 lemon 15.5 18
# 配点甜的
巴斯克蛋糕 shortcake 26 32 当日现烤
黄油可颂 croissant 12 15
燕麦曲奇 cookie 8 10`

const bakery = `
# 今日现烤
黄油可颂 croissant 12 15 每天三炉
生吐司 bread 22 28 不加一滴水 *
蓝莓贝果 bagel 11 14
# 蛋糕甜点
草莓奶油蛋糕 shortcake 32 39 动物奶油 *
焦糖布丁 custard 9.9 15 每单限两份 <2
甜甜圈 doughnut 8 10
# 饮品
鲜牛奶 glass-of-milk 8 10
热可可 hot-beverage 15.5 18`

const grill = `
# 招牌
香辣蟹煲 crab 88 108 配年糕和鸡爪 *
蒜蓉小龙虾 lobster 68 88 每单限两份 <2
# 烤串
羊肉串5串 oden 20 25 *
蜜汁鸡翅 poultry-leg 15.5 18
烤玉米 ear-of-corn 6 8
# 酒水主食
精酿啤酒 beer-mug 16 20
米饭 cooked-rice 2 3`

const grocery = `
# 时令水果
红富士苹果 red-apple 12.8 16 脆甜多汁 *
海南香蕉 banana 6.9 9
奶油草莓 strawberry 19.9 32 今日特价，每单限两盒 <2
# 新鲜蔬菜
本地小青菜 leafy-green 3.9 5 清晨采摘
沙瓤番茄 tomato 7.5 9 *
# 水饮乳品
山泉水 potable-water 15.5 20 送水上门
鲜牛奶 glass-of-milk 12.9 16`

/**
 * Keyed by the shop's category. One without an entry here, such as 6, gets no dishes.
 */
const menus: Record<number, string> = { 1: meals, 2: drinks, 3: bakery, 4: grill, 5: grocery }

/** Some merchants only hand out coupons and cards; the theatre has nothing but its address. */
export const isBare = (shop: Shop): boolean => shop.id === 111
/**
 * Governs the offers below; dishesOf doesn't ask it, but goes by shop_method and category.
 */
export const sellsGoods = (shop: Shop): boolean => !isBare(shop) && shop.id !== 104 && shop.category !== 6
export const offersOf = (shop: Shop): Shop['offers'] => (sellsGoods(shop) ? shop.offers : [])

/** The least goods amount of an order, in yuan. */
export const minimumOf = (shop: Shop): number => (shop.shop_method.includes(1) ? 20 : 0)

export function dishesOf(shop: Shop): Goods[] {
  // Also true of an empty shop_method, as `every` holds for an empty list.
  if (shop.shop_method.every((way) => way === 3)) return []
  const dishes: Goods[] = []
  let menu = ''
  for (const line of menus[shop.category]?.trim().split('\n') ?? []) {
    // Single spaces part the fields, so a name can't contain one, and a remark would be cut at its
    // first.
    const [name, thing, price, market, ...rest] = line.split(' ') as [string, string, ...string[]]
    if (name === '#') {
      menu = thing
      continue
    }
    // Headings don't count: shop 101 has 10111, 10112 and so on. A line inserted in a menu shifts
    // the ids of the dishes after it, and with them their `sold`, which for 10111 is 30 + 607 =
    // 637.
    const id = shop.id * 100 + 11 + dishes.length
    dishes.push({
      id,
      name,
      thing,
      price: Number(price),
      market: Number(market),
      stock: 99,
      sold: 30 + ((id * 37) % 900),
      points: Math.floor((Number(price) * shop.give_credit_growth) / 100),
      label: 0,
      category: 0,
      bonded: false,
      shop: shop.id,
      shopWay: 0,
      specType: rest.includes('*') ? 2 : 1,
      menu,
      remark: rest.find((word) => !/^[*<]/.test(word)),
      packaging: Number(price) > 15 ? 1 : 0,
      maxBuy: rest.includes('<2') ? 2 : 0,
    })
  }
  return dishes
}
