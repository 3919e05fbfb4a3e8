import { cityCodeOf, metres, placeOf } from './cities'
import { picture, records, type World } from '../kit'
import { clockText, now } from './money'
import { dishesOf, offersOf } from './menus'

/*
 * The local merchants. A merchant's line: name, category, kind, longitude and latitude, address, ways of handing over
 * (1 delivery, 2 pick-up, 3 in the shop) and the percent of points given on paying; "*" marks a recuperation travel shop.
 * Below it its offers (name, price, ordinary price, what the picture shows) and its recharge offers ("+ pay gift").
 */

export interface ShopCategory {
  id: number
  name: string
  image: string
}

/** An offer in a merchant's row of a list. */
interface ShopOffer {
  id: number
  name: string
  min_price: string
  market_price: string
}

export interface RechargeOffer {
  id: number
  recharge_amount: string
  gift_amount: string
  gift_integral: string
}

/** A merchant's row in the lists of `shop/getShopList`. */
export interface ShopRow {
  id: number
  /** The id that an online shop is opened with. */
  shop_id: number
  /** 1 a local merchant, 2 an online shop. */
  shoptype: 1 | 2
  name: string
  logo: string
  type_name: string
  mobile: string
  address: string
  latitude: string
  longitude: string
  /** In metres from the position sent; "" without one. */
  distance: number | ''
  is_run: 0 | 1
  other: { run_start_time: string; run_end_time: string }
  is_recuperation: 0 | 1
  shop_method: number[]
  goods_list: ShopOffer[]
  recharge_list: RechargeOffer[]
  /** Percent of points given on paying. */
  give_credit_growth: number
  receiving_code_give_credit: 0 | 1
  is_welfare: 0 | 1
}

/** What the world knows of a merchant. */
export interface Shop extends Omit<ShopRow, 'logo' | 'distance' | 'is_run' | 'goods_list'> {
  category: number
  /** Adcodes. */
  city: string
  district: string
  /** Customers so far, for the order by popularity. */
  user_num: number
  offers: { id: number; name: string; price: number; market: number; thing: string }[]
}

const categories = [
  '美食餐饮 steaming-bowl',
  '咖啡茶饮 bubble-tea',
  '烘焙甜品 shortcake',
  '火锅烧烤 pot-of-food',
  '生鲜超市 leafy-green',
  '丽人美发 barber-pole',
  '运动健身 badminton',
  '亲子乐园 carousel-horse',
  '电影演出 clapper-board',
  '酒店民宿 hotel',
  '宠物生活 paw-prints',
  '爱车养护 automobile',
].map((line, index) => {
  const [name, thing] = line.split(' ') as [string, string]
  return { id: index + 1, name, thing }
})

export const shopCategories = (world: World): ShopCategory[] =>
  categories.map(({ id, name, thing }) => ({ id, name, image: picture(world, `entry:${thing}`, id) }))

const table = `
# 330102
湖畔小笼馆·湖滨店 | 1 | 杭帮点心 | 120.1641 30.2529 | 上城区东坡路41号 | 123 | 5
鲜肉小笼双人餐 39.9 58 dumpling
蟹粉小笼一笼 28 36 crab
+ 500 50
+ 1000 130
南宋胡记羊汤面 | 1 | 面馆 | 120.1689 30.2402 | 上城区中河中路58号 | 23 | 3
羊肉汤面配小菜 32 42 steaming-bowl
片儿川一碗 19.9 26 steaming-bowl
吴山酥油饼铺 | 3 | 传统点心 | 120.1658 30.2391 | 上城区河坊街118号 | 123 | 5
酥油饼礼盒8枚 46 60 moon-cake
定胜糕6只装 18 24 dango
+ 200 20
清波茶事 | 2 | 茶馆 | 120.1602 30.2411 | 上城区清波街12号 | 3 | 8
龙井一壶配四色茶点 98 158 teapot
雨前龙井品鉴单人 58 88 teacup-without-handle
+ 500 50
+ 2000 300
江边蟹煲 | 4 | 肉蟹煲 | 120.2121 30.2447 | 上城区解放东路199号 | 12 | 0
招牌肉蟹煲2-3人餐 128 186 crab
鲜虾鸡爪煲单人餐 49.9 68 shrimp
+ 500 60
白鹭洲瑜伽生活馆 | 7 | 瑜伽 | 120.2088 30.2483 | 上城区新业路300号 | 3 | 5
流瑜伽体验课一节 39 128 lotus
普拉提小班10次卡 880 1380 lotus
+ 800 100
+ 3000 500
一剪春·庆春店 | 6 | 美发 | 120.1779 30.2585 | 上城区庆春路136号 | 3 | 5
洗剪吹单人 68 108 scissors
植物染发含护理 298 468 barber-pole
+ 500 100
+ 1000 260
+ 2000 600
柳浪闻莺茶餐厅 | 1 | 茶餐厅 | 120.1583 30.2428 | 上城区南山路147号 | 123 | 3
菠萝油配丝袜奶茶 29.9 42 bread
烧鸭饭单人餐 39.9 52 poultry-leg
+ 300 30
南山画廊咖啡 | 2 | 咖啡 | 120.1574 30.2371 | 上城区南山路218号 | 23 | 5
拿铁配提拉米苏 46 68 shortcake
+ 200 35
+ 500 100
宝石山下汉方养发 | 6 | 养发 | 120.1498 30.2624 | 上城区北山街61号 | 3 | 5
头皮养护60分钟 128 298 lotion-bottle
+ 1000 260
+ 3000 900
湖滨戏剧小剧场 | 9 | 话剧演出 | 120.1655 30.2556 | 上城区学士路31号 | 3 | 0
周末话剧单人票 120 180 performing-arts
脱口秀开放麦单人票 59.9 99 microphone
鲜到家生鲜超市·近江店 | 5 | 社区超市 | 120.1998 30.2312 | 上城区富春路88号 | 12 | 2
当季水果拼篮5斤 36.8 52 red-apple
农家土鸡蛋30枚 29.9 39.9 egg
+ 300 15
# 330106
灵隐素心斋 | 1 | 素食 | 120.1163 30.2468 | 西湖区灵隐路8号 | 3 | 5
菌菇素锅双人餐 118 168 mushroom
罗汉素面一碗 28 35 steaming-bowl
+ 500 50
满陇桂雨茶铺 | 2 | 茶饮 | 120.1254 30.2213 | 西湖区满觉陇路56号 | 123 | 8
桂花龙井拿铁2杯 39.9 56 hot-beverage
桂花糕配盖碗茶 36 48 blossom
+ 200 30
龙井人家 | 1 | 杭帮菜 | 120.1178 30.2289 | 西湖区龙井路33号 | 3 | 5
龙井虾仁家宴4人餐 298 428 shrimp
茶香土鸡煲 128 168 poultry-leg
+ 1000 100
+ 2000 260
曲院荷风咖啡 | 2 | 咖啡 | 120.1352 30.2538 | 西湖区杨公堤10号 | 23 | 5
湖景手冲咖啡单人 32 42 hot-beverage
荷叶抹茶蛋糕配拿铁 45 66 shortcake
+ 300 45
苏堤春晓骑行驿站 | 7 | 自行车租赁 | 120.1387 30.2316 | 西湖区花港路2号 | 3 | 0
环湖单车2小时 15 25 bicycle
双人自行车1小时 28 40 bicycle
花港渔家小灶 | 1 | 杭帮菜 | 120.1369 30.2334 | 西湖区虎跑路2号 | 3 | 5
西湖醋鱼双人餐 128 178 fish
莼菜汤配葱包桧 36 48 green-salad
+ 500 60
+ 1000 140
茅家埠草坪下午茶 | 2 | 下午茶 | 120.1243 30.2392 | 西湖区茅家埠上路19号 | 3 | 5
草坪野餐双人下午茶 138 218 basket
鲜果茶一壶 48 68 tropical-drink
+ 300 45
杨公堤素面馆 | 1 | 面馆 | 120.1331 30.2451 | 西湖区杨公堤16号 | 123 | 3
雪菜笋丝面 22 28 steaming-bowl
+ 100 10
植物园亲子自然课堂 | 8 | 自然教育 | 120.1209 30.2561 | 西湖区桃源岭1号 | 3 | 5
昆虫观察半日营 98 168 butterfly
多肉种植体验 39 68 potted-plant
虎跑泉水送到家 | 5 | 桶装水 | 120.1301 30.2147 | 西湖区虎跑路39号 | 1 | 2
山泉水10桶票 150 220 potable-water
+ 500 80
玉泉路老面馆 | 1 | 面馆 | 120.1226 30.2642 | 西湖区玉古路172号 | 123 | 3
虾爆鳝面一碗 42 52 steaming-bowl
腰花拌川配豆浆 29.9 38 steaming-bowl
+ 200 20
+ 500 65
黄龙羽毛球馆 | 7 | 羽毛球 | 120.1334 30.2683 | 西湖区黄龙路5号 | 3 | 5
平日场地1小时 45 80 badminton
周末双打2小时含饮料 138 200 badminton
+ 1000 150
文三路数码维修 | 5 | 数码维修 | 120.1272 30.2791 | 西湖区文三路398号 | 23 | 0
手机电池更换含工时 99 169 battery
手机全面清洁贴膜 19.9 49 mobile-phone
小橘猫宠物会馆 | 11 | 宠物美容 | 120.1217 30.2884 | 西湖区文二路210号 | 3 | 5
猫咪洗护套餐 88 138 cat
小型犬洗澡美容 98 158 poodle
+ 500 80
+ 1000 200
城西麦香烘焙 | 3 | 面包 | 120.1097 30.3003 | 西湖区丰潭路380号 | 12 | 5
早餐面包3件套 22.8 32 croissant
海盐卷一盒8只 29.9 42 bread
+ 200 25
梅家坞山居 | 10 | 民宿 | 120.0952 30.2064 | 西湖区梅灵南路梅家坞88号 | 3 | 5 | *
茶园景观大床房一晚 468 688 hotel
采茶炒茶半日体验 128 198 herb
茶乡三天两晚疗休养 1280 1680 teapot
竹海茶山套房一晚 698 988 houses
+ 2000 200
西溪摇橹人家 | 10 | 民宿 | 120.0688 30.2686 | 西湖区天目山路518号 | 3 | 5 | *
湿地临水双床房一晚 528 758 houses
摇橹船含讲解1小时 100 160 canoe
湿地温泉两天疗休养 880 1180 hot-springs
象山小院画室 | 8 | 亲子手作 | 120.0853 30.1562 | 西湖区转塘象山路352号 | 3 | 5
亲子油画体验一节 88 168 artist-palette
陶艺拉坯双人 128 218 amphora
+ 1000 180
桃源自助洗车 | 12 | 洗车 | 120.1011 30.2834 | 西湖区古墩路656号 | 3 | 0
标准洗车一次 25 45 soap
内饰深度清洁 168 298 automobile
+ 300 60
# 330105
运河边江南菜 | 1 | 杭帮菜 | 120.1442 30.3071 | 拱墅区大兜路历史街区39号 | 3 | 5
东坡肉四人家常餐 188 268 cut-of-meat
西湖醋鱼配米饭 68 88 fish
+ 1000 120
+ 3000 450
桥西慢咖啡 | 2 | 咖啡 | 120.1391 30.3202 | 拱墅区桥弄街16号 | 123 | 5
手冲配巴斯克单人 39.9 62 hot-beverage
冷萃咖啡4瓶装 58 80 cup-with-straw
+ 200 30
武林铜锅涮肉 | 4 | 老北京火锅 | 120.1635 30.2734 | 拱墅区体育场路468号 | 3 | 5
手切羊肉双人餐 158 228 pot-of-food
牛羊拼盘四人餐 288 398 meat-on-bone
+ 500 50
+ 1000 140
拱宸小酒馆 | 1 | 小酒馆 | 120.1398 30.3188 | 拱墅区小河路468号 | 3 | 0
黄酒三品配小菜 88 128 sake
精酿3杯畅饮 69 105 beer-mug
甜芋里·武林店 | 3 | 甜品 | 120.1648 30.2722 | 拱墅区延安路516号 | 12 | 3
芋圆烧仙草2份 25.8 36 bowl-with-spoon
杨枝甘露一杯 16.9 22 mango
+ 100 10
万象儿童乐园 | 8 | 室内乐园 | 120.1483 30.3331 | 拱墅区杭行路666号 | 3 | 5
1大1小平日畅玩票 69 128 playground-slide
周末家庭套票 128 218 carousel-horse
+ 500 150
+ 1000 400
城北车管家 | 12 | 汽车保养 | 120.1558 30.3376 | 拱墅区石祥路589号 | 3 | 2
小保养含机油机滤 259 429 oil-drum
四轮换位动平衡 80 160 wheel
一米阳光花艺 | 5 | 鲜花 | 120.1612 30.2967 | 拱墅区湖州街77号 | 12 | 5
向日葵小束 39.9 68 sunflower
混搭花束11枝 88 138 bouquet
+ 300 40
# 330108
滨江夜市烤串 | 4 | 烧烤 | 120.2103 30.2082 | 滨江区江南大道228号 | 12 | 3
羊肉串20串 59.9 88 oden
小龙虾3斤配啤酒 138 198 lobster
+ 300 30
星光影城·滨江店 | 9 | 影院 | 120.2118 30.2069 | 滨江区星光国际广场4楼 | 3 | 5
2D电影票通兑单人 35 60 clapper-board
双人票加爆米花套餐 89 139 popcorn
+ 500 100
江南里咖啡实验室 | 2 | 咖啡 | 120.2133 30.1864 | 滨江区滨盛路3867号 | 123 | 5
美式咖啡3杯 29.9 54 cup-with-straw
牛油果贝果配咖啡 38 56 bagel
+ 200 35
奔跑吧健身工作室 | 7 | 健身 | 120.2077 30.1932 | 滨江区长河路475号 | 3 | 5
私教体验课一节 59 260 flexed-biceps
月卡不限次 199 399 boxing-glove
+ 2000 400
江畔日式拉面屋 | 1 | 日料 | 120.2169 30.2011 | 滨江区江晖路188号 | 123 | 3
豚骨拉面配煎饺 42 58 steaming-bowl
鳗鱼饭单人餐 68 88 bento-box
# 330109
湘湖渔家 | 1 | 农家菜 | 120.2244 30.1486 | 萧山区湘湖路333号 | 3 | 5
湘湖鱼头四人餐 198 288 fish
农家土菜双人餐 98 138 leafy-green
+ 1000 100
萧然老鸭煲 | 1 | 杭帮菜 | 120.2702 30.1683 | 萧山区市心中路289号 | 123 | 5
笋干老鸭煲 118 158 pot-of-food
萝卜干炒毛豆配米饭 26 35 cooked-rice
+ 500 50
市心口腔护理中心 | 6 | 口腔护理 | 120.2688 30.1811 | 萧山区市心北路78号 | 3 | 0
超声波洁牙单人 88 268 toothbrush
儿童涂氟一次 128 198 tooth
空港轻居酒店 | 10 | 酒店 | 120.4322 30.2361 | 萧山区空港新城迎宾大道6号 | 3 | 5 | *
高级大床房含早一晚 268 398 bed
家庭房含接机一晚 358 528 airplane-arrival
东极岛四天三晚疗休养 2380 2980 palm-tree
湘湖环湖骑行体验 58 88 bicycle
# 330110
未来食堂·梦想小镇店 | 1 | 简餐 | 120.0042 30.2831 | 余杭区文一西路1378号 | 12 | 3
工作日能量饭单人 25.8 36 bento-box
番茄牛腩饭配例汤 29.9 42 curry-rice
+ 300 30
良渚玉鸟小馆 | 1 | 江浙菜 | 120.0491 30.3702 | 余杭区良渚街道玉鸟路5号 | 3 | 5
良渚时令双人餐 138 198 green-salad
桂花糖藕一份 22 28 lotus
+ 500 50
猫尾草绘本馆 | 8 | 儿童阅读 | 120.0117 30.2788 | 余杭区良睦路1399号 | 3 | 5
亲子故事会单次 29 58 open-book
月度借阅卡 99 168 books
径山禅茶院 | 2 | 茶馆 | 119.9012 30.3893 | 余杭区径山镇径山村12号 | 3 | 8
径山抹茶体验双人 108 168 teacup-without-handle
禅茶一日行含素斋 198 298 teapot
# 330113
临平老街牛肉粉丝 | 1 | 小吃 | 120.3021 30.4192 | 临平区北大街65号 | 12 | 3
牛肉粉丝配烧饼 22.8 30 steaming-bowl
生煎一客 12 16 dumpling
塘栖枇杷农庄 | 5 | 果园采摘 | 120.1921 30.4801 | 临平区塘栖镇塘栖村9组 | 23 | 5
枇杷采摘单人畅吃 48 68 tangerine
枇杷膏一瓶 39 58 honey-pot
# 330114
金沙湖披萨工坊 | 1 | 西餐 | 120.3482 30.3094 | 钱塘区金沙大道97号 | 123 | 5
12寸披萨配小食 69.9 108 pizza
意面双人餐 88 128 spaghetti
+ 500 60
下沙学子打印社 | 5 | 图文打印 | 120.3516 30.3142 | 钱塘区学林街1158号 | 23 | 0
证件照拍摄含电子版 25 40 camera
黑白打印100页 9.9 20 printer
钱塘冰雪乐园 | 7 | 滑冰 | 120.3704 30.2987 | 钱塘区江东大道301号 | 3 | 5
真冰溜冰2小时 58 98 ice-skate
教练带练一节 98 188 skier
+ 500 100
# 330111
富春山居采风驿 | 10 | 民宿 | 119.9598 30.0492 | 富阳区黄公望村18号 | 3 | 5 | *
山景双床房一晚 388 568 national-park
龙门古镇一日行 99 158 camera
富春江古村五天疗休养 2980 3600 camping
# 330502
太湖渔港 | 1 | 湖鲜 | 120.0934 30.9262 | 吴兴区太湖路88号 | 3 | 5
太湖三白双人餐 158 218 fish
清水大闸蟹4只 128 198 crab
+ 500 60
衣裳街茶楼 | 2 | 茶馆 | 120.0958 30.8662 | 吴兴区衣裳街23号 | 3 | 5
安吉白茶一壶配点心 58 88 teapot
+ 300 45
骆驼桥千张包 | 1 | 小吃 | 120.0972 30.8688 | 吴兴区红旗路210号 | 123 | 3
千张包子2份 19.9 26 dumpling
鲜肉大馄饨一碗 15 19 steaming-bowl
南浔文园鲜果行 | 5 | 水果 | 120.4179 30.8721 | 南浔区人瑞路66号 | 12 | 2
葡萄3斤礼盒 36 49 grapes
水蜜桃6只 32 45 peach
+ 200 15
湖城羽球俱乐部 | 7 | 羽毛球 | 120.1012 30.8813 | 吴兴区龙溪南路199号 | 3 | 5
场地2小时 68 100 badminton
飞英塔下烘焙屋 | 3 | 面包 | 120.1003 30.8731 | 吴兴区塔下街41号 | 12 | 5
太阳饼礼盒 28 38 pie
+ 100 12
# 330523
安吉竹海山房 | 10 | 民宿 | 119.6812 30.6391 | 安吉县天荒坪镇横路村6号 | 3 | 5 | *
竹海景观房一晚 498 728 houses
漂流单人票 138 198 canoe
余村两天红色研学 680 880 classical-building
# 330212
三江口海鲜大排档 | 1 | 宁波海鲜 | 121.5566 29.8743 | 鄞州区江东北路317号 | 3 | 5
东海小海鲜4人餐 268 388 shrimp
红膏炝蟹半只 68 88 crab
+ 1000 120
月湖汤团铺 | 3 | 甜品 | 121.5523 29.8721 | 海曙区开明街98号 | 123 | 3
黑芝麻汤团10只 15.8 22 dango
酒酿圆子2碗 19.9 28 bowl-with-spoon
+ 100 10
天一影城 | 9 | 影院 | 121.5531 29.8698 | 海曙区中山东路188号 | 3 | 5
双人电影票 69 120 clapper-board
老外滩咖啡馆 | 2 | 咖啡 | 121.5589 29.8801 | 江北区中马路95号 | 23 | 5
拿铁2杯 36 60 hot-beverage
+ 300 50
东钱湖骑行驿站 | 7 | 自行车租赁 | 121.6572 29.7714 | 鄞州区东钱湖环湖南路8号 | 3 | 0
环湖单车半日 30 50 bicycle
南塘老街年糕坊 | 1 | 小吃 | 121.5398 29.8586 | 海曙区南塘河街52号 | 12 | 3
荠菜炒年糕 22 28 rice-cracker
+ 200 20
鄞州小树苗早教 | 8 | 早教 | 121.5488 29.8162 | 鄞州区钱湖北路288号 | 3 | 5
体验课一节 19.9 198 teddy-bear
`

const hours = [[], ['10:00', '21:30'], ['08:30', '22:00'], ['07:30', '21:00'], ['11:00', '23:30'], ['07:00', '22:00']]

function readTable(): Shop[] {
  const shops: Shop[] = []
  let district = ''
  for (const line of table.trim().split('\n')) {
    const shop = shops.at(-1)
    if (line.startsWith('# ')) district = line.slice(2)
    else if (line.startsWith('+ ')) {
      const [pay, gift] = line.slice(2).split(' ') as [string, string]
      const id = shop!.id * 10 + shop!.recharge_list.length + 1
      const gift_integral = String(Number(pay) / 10)
      shop!.recharge_list.push({ id, recharge_amount: pay, gift_amount: gift, gift_integral })
    } else if (line.includes(' | ')) {
      const [name, category, type_name, at, address, ways, credit, travel] = line.split(' | ') as string[]
      const [longitude, latitude] = at!.split(' ') as [string, string]
      const id = 101 + shops.length
      const [run_start_time = '09:00', run_end_time = '21:00'] = hours[Number(category)] ?? []
      shops.push({
        id,
        shop_id: id,
        shoptype: 1,
        name: name!,
        type_name: type_name!,
        category: Number(category),
        city: cityCodeOf(district),
        district,
        mobile: `0571-87${String(100_000 + id * 7919).slice(-6)}`,
        address: `${placeOf(cityCodeOf(district))!.name}${address}`,
        longitude,
        latitude,
        other: { run_start_time, run_end_time },
        is_recuperation: travel ? 1 : 0,
        shop_method: [...ways!].map(Number),
        recharge_list: [],
        offers: [],
        user_num: 80 + ((id * 7919) % 4200),
        give_credit_growth: Number(credit),
        receiving_code_give_credit: 1,
        is_welfare: id % 3 ? 0 : 1,
      })
    } else {
      const [name, price, market, thing] = line.split(' ') as [string, string, string, string]
      const id = shop!.id * 100 + shop!.offers.length + 1
      shop!.offers.push({ id, name, price: Number(price), market: Number(market), thing })
    }
  }
  return shops
}

const written = readTable()
export const shops = records<Shop[]>(() => structuredClone(written))

export const shopOf = (world: World, id: unknown): Shop | undefined =>
  shops(world).find((shop) => shop.id === Number(id))

export const shopNotice = '节假日照常营业，高峰时段请提前下单，感谢您的理解与支持'

export const shopLogo = (world: World, shop: Shop): string =>
  picture(world, `logo:${shop.name.slice(0, 2)}:${shop.offers[0]?.thing ?? ''}`, shop.id)

function isOpen({ other: { run_start_time, run_end_time } }: Shop): boolean {
  const time = clockText(now()).slice(11, 16)
  return run_start_time <= time && time < run_end_time
}

export function shopRow(world: World, shop: Shop, from: { lng?: string; lat?: string }): ShopRow {
  const { category: _c, city: _i, district: _d, user_num: _u, offers: _o, ...row } = shop
  return {
    ...row,
    logo: shopLogo(world, shop),
    is_run: isOpen(shop) ? 1 : 0,
    distance:
      from.lng && from.lat ? metres({ lng: from.lng, lat: from.lat }, { lng: shop.longitude, lat: shop.latitude }) : '',
    goods_list: offersOf(shop).map(({ id, name, price, market }) => ({
      id,
      name,
      min_price: price.toFixed(2),
      market_price: market.toFixed(2),
    })),
  }
}

/** The merchants of `shop/getShopList`, in its order, by its fields. */
export function findShops(world: World, data: Record<string, string>): ShopRow[] {
  const { adcode = '', shop_cate_id, keywords, shop_method, api_scenes, shop_type = '1', field, sort } = data
  const ways = (shop_method || '1,2,3').split(',').map(Number)
  const found = shops(world)
    .filter((shop) => !adcode || shop.district === adcode || shop.city === cityCodeOf(adcode))
    .filter((shop) => shop.shoptype === Number(shop_type || 1))
    .filter((shop) => !Number(shop_cate_id) || shop.category === Number(shop_cate_id))
    .filter((shop) => shop.shop_method.some((way) => ways.includes(way)))
    .filter((shop) => api_scenes !== 'rechargeCard' || shop.recharge_list.length)
    .filter(
      (shop) =>
        !keywords ||
        [shop, { name: shop.type_name }, ...offersOf(shop), ...dishesOf(shop)].some(({ name }) =>
          name.includes(keywords),
        ),
    )
  const price = (shop: Shop) => Math.min(...shop.offers.map((offer) => offer.price))
  if (field === 'user_num') found.sort((a, b) => b.user_num - a.user_num)
  if (field === 'price') found.sort((a, b) => (price(a) - price(b)) * (sort === 'desc' ? -1 : 1))
  // Without a position, distances count from the middle of the place.
  const middle = placeOf(adcode)
  const from = data.lng && data.lat ? data : { lng: middle?.gcj02_lng, lat: middle?.gcj02_lat }
  const rows = found.map((shop) => shopRow(world, shop, from))
  if (field === 'distance') rows.sort((a, b) => Number(a.distance) - Number(b.distance))
  return rows
}
