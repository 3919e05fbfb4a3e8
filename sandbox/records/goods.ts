import { picture, records, type World } from '../kit'
import { dishesOf, offersOf } from './menus'
import { shops } from './shops'

/*
 * What is sold: the mall's goods, bonded imports and the local merchants' offers. One line a goods: name, what the picture
 * shows, price, market price, stock, sold; then "@" the price of a running promotion, "+" points given, "L" a label.
 */

interface ActivityInfo {
  activity_icon: string
  activity_price: string
}

/** A goods in the lists of the mall and in the home page's feeds. */
export interface GoodsRow {
  id: number
  name: string
  image: string
  stock: number
  sales: number
  min_price: string
  max_price: string
  market_price: string
  /** "0" gives none. */
  gift_integral: string
  /** 0 none, 1 imported, 2 overseas, 3 Hong Kong, 4 "pin", 5 general trade. */
  goods_label: 0 | 1 | 2 | 3 | 4 | 5
  /** An empty record without a running promotion. */
  ActivityInfoData: Partial<ActivityInfo>
  /** 1 goods of a local merchant, 2 of the online mall. */
  shoptype: 1 | 2
  shop_id: number
  /** Of a local merchant's goods: 1 an offer used in the shop, 0 goods of its menu. */
  shop_way: 0 | 1
  /** 1 one specification, 2 several. */
  spec_type: 1 | 2
}

export interface Goods {
  id: number
  name: string
  /** What the picture shows. */
  thing: string
  price: number
  market: number
  stock: number
  sold: number
  promotion?: number
  points: number
  label: GoodsRow['goods_label']
  /** A category of `mallCategories`; 0 for a local merchant's offer. */
  category: number
  bonded: boolean
  shop: number
  shopWay: 0 | 1
  specType: 1 | 2
  /** Its class in a merchant's menu; a merchant's featured offers have none. */
  menu?: string
  remark?: string
  /** Packaging fee a piece, in yuan. */
  packaging?: number
  /** Most pieces in one order. */
  maxBuy?: number
}

const table = `
# 新鲜水果 cherries
阿克苏冰糖心苹果 5斤装 red-apple 32.8 49 320 12800 @26.8 +1
临海涌泉蜜桔 9斤整箱 tangerine 39.9 59 210 8640 +1
丹东99草莓 2斤礼盒 strawberry 58 88 96 3120 +2
阳光玫瑰晴王葡萄 3斤 grapes 45.9 79 180 5600 @39.9
海南贵妃芒 5斤装 mango 36.8 52 260 4300
眉县翠香猕猴桃 24枚 kiwi-fruit 34.9 56 0 9100
烟台红灯樱桃 2斤 cherries 69 108 45 2200 +3
怀远红肉西瓜 2只装 watermelon 29.9 45 120 3800
奉化水蜜桃 8只礼盒 peach 68 96 88 1900 +2
云南蓝莓 6盒装 blueberries 59.9 89 150 6700 @49.9
秭归伦晚脐橙 10斤 tangerine 42.8 66 300 7500
海南金钻凤梨 2只 pineapple 25.8 39 170 2600
# 肉蛋水产 cut-of-meat
舟山冷冻大虾仁 2斤 shrimp 79 118 210 5200 +3
安吉竹林土鸡 整只净膛 poultry-leg 88 128 60 1450 +4
原切牛排套餐 10片 cut-of-meat 139 229 130 8800 @119 +5
阳澄湖六月黄 8只 crab 168 258 40 980 +8
农家散养土鸡蛋 40枚 egg 39.9 58 400 15600
象山小黄鱼 3斤装 fish 65 92 75 2100
麻辣小龙虾尾 2盒 lobster 59.9 86 0 4300
千岛湖胖头鱼头 净重3斤 fish 72 98 58 1300 +3
# 粮油调味 sheaf-of-rice
五常稻花香大米 10斤 cooked-rice+sheaf-of-rice 69.9 99 520 21000 @59.9 +3
物理压榨葵花籽油 5升 sunflower 79.8 108 260 7200 +3
古法酿造酱油 3瓶装 sake+beans 29.9 42 310 5100
高山荞麦挂面 6把 steaming-bowl+sheaf-of-rice 25.8 36 280 4400
黄山土蜂蜜 500克 honey-pot 58 88 140 3600 +2
有机杂粮礼盒 8袋 beans 49.9 76 190 2800
# 休闲零食 cookie
每日坚果混合装 30包 peanuts+chestnut 69 119 380 18900 @55 +3
手工黄油曲奇礼盒 cookie 39.9 68 220 6300
桂花绿豆糕 2盒 moon-cake+blossom 25.8 38 170 4100
临安手剥山核桃 500克 chestnut 56 82 260 9700 +2
黑巧克力 72%可可 6块 chocolate-bar 45 69 150 2300
海苔肉松蛋卷 3罐 pretzel 36.9 52 130 2900
原味鲜牛奶软糖 500克 candy+glass-of-milk 19.9 32 350 7800
焦糖爆米花 4桶装 popcorn 22.9 35 0 1800
# 茶酒饮品 teapot
明前西湖龙井 100克罐装 teapot+herb 268 398 88 2600 +15
安吉白茶 125克礼盒 teacup-without-handle+herb 158 238 120 3100 @138 +8
绍兴十年花雕 6瓶装 sake 198 288 90 1700 +10
气泡果汁 12罐混合 tropical-drink+tangerine 49.9 72 240 3900
挂耳咖啡 30包 hot-beverage+beans 59 98 310 8100 +3
鲜牧场纯牛奶 24盒 glass-of-milk+cow 56.8 78 460 16300
# 居家日用 basket
可水洗原木抽纸 24包 roll-of-paper 39.9 59 900 32000 @32.9 +2
天然植物洗衣液 8斤 lotion-bottle+t-shirt 45.8 72 380 9200
加厚不锈钢炒锅 32厘米 cooking 159 269 110 2100 +8
手绘青花茶具 7件套 teapot+teacup-without-handle 128 218 66 890 +6
竹编收纳篮 3件套 basket 49.9 79 160 2400
全棉四件套 1.8米床 bed+cloud 239 399 95 3300 @199 +12
北欧落地台灯 light-bulb 139 229 70 760
香氛蜡烛 白茶味 candle 48 78 140 1900 +2
折叠晴雨伞 自动款 umbrella 39.9 69 270 6500
绿萝盆栽 带陶瓷盆 potted-plant 25.9 42 130 3600
# 美妆个护 lipstick
丝绒哑光口红 豆沙色 lipstick 89 139 150 4700 @69 +5
氨基酸洁面乳 2支装 lotion-bottle 59.9 98 320 8900 +3
电动牙刷 含4支刷头 toothbrush 129 239 180 5400 +6
手工茶籽皂 6块 soap 35 52 210 2600
可剥指甲油 5色套装 nail-polish 39.9 66 90 1200
男士剃须刀 三刀头 razor 119 199 140 3100 +6
# 服饰鞋包 handbag
轻便缓震跑步鞋 running-shoe 199 329 130 5600 @169 +10
纯棉圆领T恤 3件装 t-shirt 79 129 420 11200 +4
真皮通勤手提包 handbag 299 499 45 860 +15
羊毛混纺围巾 scarf 89 159 120 1900 +4
防泼水双肩电脑包 backpack 139 229 160 3400 +7
偏光太阳镜 附镜盒 sunglasses 118 198 85 1300
20寸静音登机箱 luggage 259 429 70 2200 @229 +13
精梳棉中筒袜 10双 socks 29.9 49 560 14800
# 数码家电 headphone
头戴式降噪耳机 headphone 299 459 110 4200 @259 +15
运动智能手表 watch 399 599 90 2700 +20
便携快充移动电源 battery 99 169 280 8300 +5
无线静音鼠标 computer-mouse 59 99 240 5100 +3
家用空气炸锅 5升 french-fries+poultry-leg 269 429 75 3600 +13
拍立得相机 含相纸 camera 499 699 30 640 +25
# 母婴玩具 teddy-bear
轻柔婴儿纸尿裤 L码 80片 baby-bottle 99 149 310 9800 +5
毛绒小熊抱枕 60厘米 teddy-bear 69 118 140 2500 @55
儿童24色可水洗水彩 crayon 29.9 49 230 4700
木质拼图积木 100粒 puzzle-piece 59 98 170 3900 +3
儿童平衡滑步车 bicycle 189 299 55 1100 +9
# 运动文具 soccer-ball
羽毛球拍 碳素双拍装 badminton 159 259 95 2800 +8
标准5号足球 soccer-ball 69 109 130 1700 +3
加厚瑜伽垫 送绑带 lotus 59.9 99 260 6200
手账本礼盒 含贴纸 notebook-with-decorative-cover+pencil 45 72 180 3300
双头彩色标记笔 36色 pen 32.8 52 350 8600
# 进口好物 globe-showing-asia-australia
澳洲A2全脂奶粉 1千克 glass-of-milk+baby-bottle 98 148 260 7600 L1 @85 +5
新西兰麦卢卡蜂蜜 500克 honey-pot+honeybee 199 328 80 2300 L1 +10
法国波尔多干红 双支礼盒 wine-glass+grapes 169 299 120 1900 L1 +8
智利车厘子 JJ级 4斤 cherries 168 258 60 5400 L1 @148 +8
挪威冰鲜三文鱼 刺身级 sushi 129 188 45 3100 L1 +6
丹麦黄油曲奇 908克 cookie+butter 79 119 170 2800 L1
比利时松露巧克力 2盒 chocolate-bar+strawberry 69 108 140 2100 L1 +3
意大利特级初榨橄榄油 1升 olive 88 139 200 3600 L1 +4
泰国茉莉香米 10公斤 cooked-rice+sheaf-of-rice 129 189 150 2500 L1 +6
西班牙火腿切片 4包 bacon 109 168 0 900 L1
日本北海道白色夹心饼干 chocolate-bar+glass-of-milk 89 129 110 4300 L2 +4
韩国红参饮 30支 ginger-root 238 368 70 1500 L2 @208 +12
日本温感蒸汽眼罩 5盒 bed+crescent-moon 99 158 230 6800 L2 +5
澳洲绵羊油护手霜 3支 lotion-bottle+ewe 59 98 190 3700 L2
德国儿童护齿牙膏 4支 toothbrush+tooth 68 99 160 2900 L2 +3
美国复合维生素 200粒 pill+tangerine 138 218 140 5100 L2 @118 +7
法国橄榄马赛皂 4块礼盒 soap 89 139 135 1780 L2 +4
日本婴儿保湿乳 2瓶 lotion-bottle+baby-bottle 118 179 95 2200 L2 +6
新西兰羊奶粉 1段 baby-bottle+goat 218 298 60 1800 L2 +11
瑞士手表 石英女款 watch 899 1399 12 160 L2 +45
香港手工杏仁饼 2盒 moon-cake+chestnut 78 118 130 2600 L3 +4
香港老字号蛋卷礼罐 pretzel+egg 99 149 85 1900 L3 @89
港版活络油 50毫升 lotion-bottle+herb 45 69 240 4100 L3
香港鸳鸯奶茶 20包 bubble-tea+hot-beverage 56 82 150 2300 L3 +3
马来西亚白咖啡 3袋 hot-beverage+coconut 59.9 92 280 5600 L5 +3
泰国冻干榴莲 4袋 melon 72 109 120 2400 L5
越南腰果 盐焗 1千克 peanuts 65 99 210 3300 L5 @56
厄瓜多尔白虾 4斤 shrimp+lemon 128 188 70 2700 L5 +6
菲律宾香蕉片 6袋 banana+coconut 35.9 56 260 3100 L5
俄罗斯提拉米苏蛋糕 shortcake 39.9 62 90 1700 L5
阿根廷红虾 L1级 4斤 shrimp 158 239 55 1600 L5 +8
# 餐饮卡券 fork-and-knife-with-plate
湖畔小笼馆 100元代金券 dumpling+ticket 88 100 500 6200 +2
龙井人家 杭帮菜四人套餐券 shrimp+teapot 268 428 120 1300 +8
武林铜锅涮肉 双人套餐券 pot-of-food 149 228 200 2100 +5
满陇桂雨茶铺 饮品5次券 bubble-tea+blossom 69 110 300 3400
城西麦香烘焙 50元代金券 croissant+ticket 42 50 400 2800
骆驼桥千张包 双人小吃券 dumpling+steaming-bowl 29.9 45 300 1900 +1
临平老街 生煎10客次卡 dumpling 96 160 150 860 +3
花港渔家 200元代金券 shrimp+ticket 168 200 180 1500 +5
江边蟹煲 2-3人套餐券 pot-of-food+crab 118 186 220 2600 +4
甜芋里 招牌奶茶单杯券 bubble-tea 9.9 18 900 8800
飞英塔下 早餐面包周卡 croissant+bread 59 98 160 720 +2
`

export interface MallCategory {
  id: number
  name: string
  image: string
}

const categories: { id: number; name: string; thing: string }[] = []

/** The online shop that sells a category; the platform's own sells all others. */
const sellers: Record<string, number> = {
  茶酒饮品: 9002,
  进口好物: 9003,
  餐饮卡券: 9005,
  服饰鞋包: 9007,
  数码家电: 9007,
  运动文具: 9007,
}

function readTable(): Goods[] {
  const goods: Goods[] = []
  for (const line of table.trim().split('\n')) {
    if (line.startsWith('# ')) {
      const [name, thing] = line.slice(2).split(' ') as [string, string]
      categories.push({ id: 21 + categories.length, name, thing })
      continue
    }
    const [, name, thing, price, market, stock, sold, marks] = /^(.+) (\S+) ([\d.]+) ([\d.]+) (\d+) (\d+)(.*)$/.exec(
      line,
    )!
    const mark = (sign: string) =>
      Number(
        marks!
          .split(' ')
          .find((one) => one.startsWith(sign))
          ?.slice(1) ?? 0,
      )
    const id = 5001 + goods.length
    goods.push({
      id,
      name: name!,
      thing: thing!,
      price: Number(price),
      market: Number(market),
      stock: Number(stock),
      sold: Number(sold),
      promotion: mark('@') || undefined,
      points: mark('+'),
      label: mark('L') as Goods['label'],
      category: categories.at(-1)!.id,
      bonded: mark('L') > 0,
      shop: sellers[categories.at(-1)!.name] ?? 9001,
      shopWay: 0,
      specType: id % 3 ? 1 : 2,
    })
  }
  return goods
}

const written = readTable()

export const mallCategories = (world: World): MallCategory[] =>
  categories.map(({ id, name, thing }) => ({ id, name, image: picture(world, `entry:${thing}`, id) }))

export const mallCategoryId = (name: string): number => categories.find((category) => category.name === name)!.id

/** Everything on sale: the mall's goods first, then the merchants' offers, then their menus. */
export const goods = records<Goods[]>((world) => [
  ...structuredClone(written),
  ...shops(world).flatMap((shop) =>
    offersOf(shop).map((offer): Goods => ({
      ...offer,
      stock: 60 + (offer.id % 90),
      sold: shop.user_num + (offer.id % 57),
      points: Math.floor((offer.price * shop.give_credit_growth) / 100),
      label: 0,
      category: 0,
      bonded: false,
      shop: shop.id,
      shopWay: shop.category === 5 ? 0 : 1,
      specType: offer.id % 2 ? 1 : 2,
    })),
  ),
  ...shops(world).flatMap(dishesOf),
])

export const goodsOf = (world: World, id: unknown): Goods | undefined =>
  goods(world).find((item) => item.id === Number(id))

export const isLocal = (item: Goods): boolean => item.category === 0

/** Points can pay all of it, a fen each; of anything else they pay a tenth. */
export const isForPoints = (item: Goods): boolean => !item.menu && item.id % (isLocal(item) ? 11 : 3) === 0

export const goodsImage = (world: World, item: Goods): string => picture(world, item.thing, item.id)

/** A sale's price holds everywhere; the ordinary one is struck beside it. */
export const priceNow = (item: Goods): number => item.promotion ?? item.price
export const struckPrice = (item: Goods): number => (item.promotion ? item.price : item.market)

export const goodsRow = (world: World, item: Goods): GoodsRow => ({
  id: item.id,
  name: item.name,
  image: goodsImage(world, item),
  stock: item.stock,
  sales: item.sold,
  min_price: priceNow(item).toFixed(2),
  max_price: item.price.toFixed(2),
  market_price: struckPrice(item).toFixed(2),
  gift_integral: String(item.points),
  goods_label: item.label,
  ActivityInfoData: item.promotion
    ? { activity_icon: picture(world, 'tag:特惠'), activity_price: item.promotion.toFixed(2) }
    : {},
  shoptype: isLocal(item) ? 1 : 2,
  shop_id: item.shop,
  shop_way: item.shopWay,
  spec_type: item.specType,
})

/** A goods in the running flash sale. */
interface FlashGoods {
  goods_id: number
  goods_image: string
  goods_name: string
  seckill_price: string
  goods_min_price: string
  seckill_total: number
  stock: number
}

export interface FlashSale {
  /** In Unix seconds. */
  end_time_int: number
  lists: FlashGoods[]
}

const started = records(() => Date.now())
const saleLength = 3.4 * 3_600_000

/** One sale follows another; the first ends a few hours after the world's start. */
export function flashSale(world: World): FlashSale {
  const start = started(world)
  const end = start + saleLength * Math.ceil((Date.now() - start + 1) / saleLength)
  const lists = goods(world)
    .filter((item) => item.promotion)
    .slice(0, 12)
    .map((item, index) => ({
      goods_id: item.id,
      goods_image: goodsImage(world, item),
      goods_name: item.name,
      seckill_price: priceNow(item).toFixed(2),
      goods_min_price: item.price.toFixed(2),
      seckill_total: [86, 41, 120, 63, 18, 97][index % 6]!,
      stock: [14, 59, 0, 37, 82, 23][index % 6]!,
    }))
  return { end_time_int: Math.floor(end / 1000), lists }
}

/** A lowered price is the flash sale's while that has pieces of the goods left, and otherwise a promotion's. */
export const isOnFlashSale = (world: World, item: Goods): boolean =>
  flashSale(world).lists.some(({ goods_id, stock }) => goods_id === item.id && stock > 0)
