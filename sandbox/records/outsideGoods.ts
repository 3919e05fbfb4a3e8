/*
 * Derives a platform's whole stock from a short table of wares. `stock` crosses the wares with the
 * editions and works out prices, coupons, sales and points from a running number, so the amounts
 * and their order come out the same each time. `stocks` holds the lists of a world by platform
 * code; `outsideGoods` hands one out and `findOutsideGoods` searches it. Topics pick no goods
 * themselves, they only name categories.
 */
import { picture, records, type World } from '../kit'
import { platformCategories, platforms } from './channels'

/* What the outside platforms sell. Amounts are fen; `outsideShapes.ts` writes them in each platform's own shape. */

export interface OutsideGoods {
  /** Longer than a number can hold. */
  id: string
  title: string
  note: string
  brand: string
  shop: string
  category: string
  /** The platform's own id of the category. */
  categoryId: string
  pictures: [string, string, string]
  /** Before and after a coupon that applies, and the maker's price. */
  price: number
  endPrice: number
  market: number
  /**
   * Without a coupon `value` and `left` are both 0; a used-up one keeps its value and has only
   * `left` at 0.
   */
  coupon: { value: number; threshold: number; left: number }
  /** The cash gift that points can buy. */
  gift: number
  sales: number
  /** The points that buying earns. */
  credit: string
}

/** By category: name, picture, yuan, selling point. */
const wares: Record<string, string> = {
  女装: '法式收腰碎花连衣裙 dress 159 垂感显瘦,双面羊毛中长款大衣 coat 499 手工缝制,宽松落肩针织开衫 womans-clothes 89 软糯不扎',
  男装: '重磅纯棉圆领短袖T恤 t-shirt 49 不透不变形,直筒水洗弹力牛仔裤 jeans 129 四季可穿,商务桑蚕丝领带礼盒 necktie 79 送礼体面',
  鞋靴: '轻量缓震透气跑步鞋 running-shoe 219 回弹不累脚,防水防滑户外登山靴 hiking-boot 329 露营徒步,羊皮软底浅口单鞋 flat-shoe 139 通勤百搭',
  箱包: '静音万向轮登机行李箱 luggage 269 轻便耐摔,头层牛皮通勤手提包 handbag 359 大容量,防泼水露营双肩背包 backpack 99 减负护脊',
  美妆: '丝绒雾面草莓红口红 lipstick 69 显白不拔干,免烤快干指甲油套装 nail-polish 25.9 可撕拉,补光高清折叠化妆镜 mirror 39.9 三档色温',
  个护: '烟酰胺保湿身体乳 lotion-bottle 45.9 清爽不黏,宽头软毛牙刷十支装 toothbrush 19.9 呵护牙龈,山茶花手工洁面皂 soap 16.8 温和洁净',
  母婴: '婴儿宽口径防胀气奶瓶 baby-bottle 79 仿母乳设计,婴儿安抚毛绒小熊 teddy-bear 59 可啃咬,婴儿纯棉中筒袜五双 socks 24.9 无骨缝合',
  食品: '黄油曲奇饼干礼盒 cookie 39.9 现烤现发,明前龙井春茶罐装 teacup-without-handle 168 豆香回甘,鲜肉小笼包速冻早餐 dumpling 29.9 皮薄汁多',
  水果: '智利车厘子大果两斤 cherries 99 脆甜多汁,丹东红颜草莓礼盒 strawberry 69.9 现摘冷链,阿克苏冰糖心苹果五斤 red-apple 32.8 坏果包赔',
  家居: '奶油风小户型布艺沙发 couch-and-lamp 1299 可拆洗,桌面水培绿植盆栽 potted-plant 22.9 好养耐阴,全自动速开露营帐篷 tent 239 防雨防晒',
  数码: '头戴式主动降噪耳机 headphone 299 续航60小时,三模热插拔机械键盘 keyboard 199 静音轴体,复古便携数码相机 camera 459 高清自拍',
  家电: '55英寸4K护眼智能电视 television 1599 以旧换新,恒温煮茶养生壶 teapot 119 预约保温,复古蓝牙收音机音箱 radio 149 木质箱体',
  运动: '室内外耐磨七号篮球 basketball 89 吸湿防滑,全碳素羽毛球拍对装 badminton 139 超轻耐打,四星双面乒乓球拍 ping-pong 59 攻守兼备',
  图书: '经典文学名著精装套装 books 128 无删减,婴儿早教启蒙绘本 open-book 35 圆角撕不烂,方格手账笔记本 notebook 15.9 可平摊',
  宠物: '全价无谷鲜肉猫粮 cat-face 109 美毛易消化,狗狗耐咬磨牙棒 bone 19.9 清新口气,猫咪自嗨毛线球玩具 yarn 9.9 解闷神器',
}
const brands = '青禾 栖木 半岛日记 拾光 云杉 小满家 北岸'.split(' ')
const editions = ['新款', '热卖爆款', '官方正品', '限时特惠']

/**
 * The first category is "100"; a name that isn't in the list has place -1 and gives "99".
 */
export const categoryIdOf = (name: string) => String(100 + platformCategories.findIndex(([one]) => one === name))

function stock(world: World, platform: number): OutsideGoods[] {
  // Commas part the wares and single spaces their four fields. A space inside a name would shift
  // the yuan and make the price NaN.
  const all = Object.entries(wares).flatMap(([category, line]) =>
    line.split(',').map((ware) => [category, ...ware.split(' ')] as [string, string, string, string, string]),
  )
  // 45 wares in 4 rounds make 180 goods. The step of 7 shares no factor with 45, so a round takes
  // each ware exactly once.
  return editions.flatMap((edition, round) =>
    all.map((_, place) => {
      // Steps through the wares, so that neighbours differ.
      const [category, name, thing, yuan, note] = all[(place * 7 + platform * 4) % all.length]!
      const n = round * all.length + place
      const brand = brands[(n + platform) % brands.length]!
      // Rounding clears the fraction that yuan times 100 can leave. Each round adds 6 yuan: 15900
      // fen in the first is 17700 in the last.
      const price = Math.round(Number(yuan) * 100) + round * 600
      // About an eighth of the price, in whole yuan: 15900 / 800 is 19.875, which gives 2000 fen.
      const value = Math.max(1, Math.round(price / 800)) * 100
      // In turn: usable, usable, none, used up, and for larger orders only.
      const kind = (n + round) % 5
      const coupon = {
        value: kind === 2 ? 0 : value,
        threshold: kind === 4 ? price * 2 : value * 2,
        left: kind === 2 || kind === 3 ? 0 : 800,
      }
      // Douyin's last goods are its one-cent and one-yuan buys.
      const bargain = platforms[platform]!.code === 'douyin' && round === 3 && price < 10000 && (n % 2 ? 1 : 100)
      // Only kinds 0 and 1 take the coupon off: 15900 less 2000 is 13900. A bargain is 1 or 100
      // and never 0, so `||` passes on only where there is none.
      const endPrice = bargain || (kind < 2 ? price - value : price)
      // With n 0 and an end price of 13900, credit is "2.78", 2% of 139 yuan; the rate climbs to
      // 6% as n goes on.
      return {
        id: `${platform + 2}6420915773300${String(1000 + n)}`,
        title: `${brand}${name} ${note} ${edition}`,
        note,
        brand,
        shop: `${brand}旗舰店`,
        category,
        categoryId: categoryIdOf(category),
        pictures: [
          picture(world, thing, n),
          picture(world, `${thing}+wrapped-gift`),
          picture(world, `${thing}+package`),
        ],
        price,
        endPrice,
        market: Math.round(price * 0.014) * 100,
        coupon,
        gift: n % 3 ? 0 : Math.min(500, value),
        sales: n % 11 === 10 ? 0 : (((n + 3) * 7919 * (n % 2 ? 1 : 0.1)) % 48000) | 0,
        credit: n % 13 === 12 ? '0.00' : ((endPrice * (2 + (n % 5))) / 10000).toFixed(2),
      }
    }),
  )
}

const stocks = records(
  (world) => new Map<string, OutsideGoods[]>(platforms.map(({ code }, at) => [code, stock(world, at)])),
)

/**
 * This is the stored list, not a copy. Sort only a copy, as `shelf` does by filtering first,
 * because orders pick their goods by place. The code must be one of `platforms`.
 */
export const outsideGoods = (world: World, code: string): OutsideGoods[] => stocks(world).get(code)!

/** Also finds goods in a link to them. */
export const findOutsideGoods = (world: World, code: string, idOrLink = ''): OutsideGoods | undefined =>
  outsideGoods(world, code).find(({ id }) => idOrLink.includes(id))

/**
 * Both end in 1000, so they name the goods with n 0. The first digit is the platform's place plus
 * 2: moving a platform in `platforms` breaks them.
 */
export const defaultGoods = { taobao: '264209157733001000', douyin: '964209157733001000' }

export interface Topic {
  id: string
  title: string
  subtitle: string
  categories: string[]
  things: string[]
}

/**
 * Ids count up from 3701 in this order, so a row put in between renumbers those after it.
 * Categories must be spelt as in `wares`.
 */
export const topics: Topic[] = [
  ['好券直播', '大额券限量抢', '女装 美妆 个护', 'ticket lipstick'],
  ['吃货专区', '零食鲜果囤起来', '食品 水果', 'cookie cherries'],
  ['焕新衣橱', '当季新品5折起', '女装 男装 鞋靴', 'dress running-shoe'],
  ['数码家电', '以旧换新享补贴', '数码 家电', 'headphone television'],
  ['母婴好物', '宝妈放心选', '母婴 图书', 'teddy-bear baby-bottle'],
  ['户外运动', '周末去露营', '运动 箱包', 'tent basketball'],
  ['居家优选', '把家变舒服', '家居 宠物', 'couch-and-lamp potted-plant'],
].map(([title, subtitle, categories, things], at) => ({
  id: String(3701 + at),
  title: title!,
  subtitle: subtitle!,
  categories: categories!.split(' '),
  things: things!.split(' '),
}))
