import { escape } from '../draw/drawing'
import { webPage } from '../draw/webPage'
import { defineArea, ok, pageOf, picture } from '../kit'
import { platformIcon, platforms } from '../records/channels'
import { cityCodeOf, placeOf } from '../records/cities'

/*
 * The province's good shops, which sell on outside platforms. A region's line: adcode and what its picture shows. A shop's
 * line: name, picture, and for a time-honoured brand its category.
 */
const table = `
# 330100 teapot
湖上春茶庄 teapot 2
清河坊糕团铺 dango 1
运河绸庄 scarf 3
凤山门扇庄 folding-hand-fan 3
大井巷刀剪铺 scissors 3
鼓楼酱园 amphora 4
临安山核桃合作社 chestnut
桐庐蜂蜜工坊 honey-pot
千岛湖有机鱼旗舰店 fish
三家村藕粉铺 bowl-with-spoon 1
望仙桥国药号 herb 5
# 330200 crab
甬江汤团铺 dango 1
象山港海鲜直供 shrimp
奉化水蜜桃果园 peach
慈城年糕坊 rice-cracker 1
# 330300 duck
瓯江鸭舌铺 duck 4
雁荡山石斛堂 herb 5
# 330400 rice-ball
南湖粽子铺 rice-ball 1
桐乡杭白菊茶行 blossom 2
# 330500 paintbrush
善琏湖笔庄 paintbrush 3
安吉白茶山房 teacup-without-handle 2
# 330600 sake
鉴湖老酒坊 sake 2
安昌酱腊铺 bacon 4
# 330700 meat-on-bone
婺州火腿行 meat-on-bone 4
义乌红糖作坊 candy`

const categories = ['糕点小吃', '茶叶名酒', '丝绸工艺', '酱腊调味', '滋补养生']

const regions: { city_id: string; thing: string }[] = []
const stores: { name: string; thing: string; category: number; city: string; at: number }[] = []
for (const line of table.trim().split('\n')) {
  const [first, second, third] = line.split(' ') as [string, string, string?]
  if (first === '#') regions.push({ city_id: second, thing: third! })
  else {
    const { city_id: city } = regions.at(-1)!
    stores.push({ name: first, thing: second, category: Number(third ?? 0), city, at: stores.length })
  }
}

const platformOf = (at: number) => platforms[at % 3]!

export default defineArea({
  title: '浙里好店',

  api: {
    'shop/region': ({ world }) =>
      ok(
        regions.map(({ city_id, thing }) => ({
          city_id: Number(city_id),
          region_name: placeOf(city_id)!.name.replace('市', ''),
          region_logo: picture(world, `entry:${thing}`, city_id),
        })),
      ),
    'shop/cates': () => ok(categories.map((name, at) => ({ id: at + 1, name }))),
    'shop/shop'({ world, data }) {
      const { city_id, keyword = '', if_oldshop, cate_id } = data
      const found = stores
        .filter(({ city, name }) => (!city_id || city === cityCodeOf(city_id)) && name.includes(keyword))
        .filter(({ category }) => !if_oldshop || (category && [0, category].includes(Number(cate_id))))
      const shop = pageOf(found, data).map(({ name, thing, at }) => ({
        shop_name: name,
        shop_logo: picture(world, `logo:${name.slice(0, 2)}:${thing}`, at),
        channel_icon: platformIcon(world, platformOf(at)),
        out_shop_url: `${world.base}web/good-shop?from=lumiq&shop=${at}#home`,
      }))
      return ok({ shop })
    },
  },

  web: {
    'web/good-shop'(world, query) {
      const store = stores[Number(query.get('shop') ?? NaN)]
      if (!store) return webPage('店铺', '<main><h1>店铺不存在</h1></main>')
      const { name, thing, city, at } = store
      return webPage(
        name,
        `<img src="${picture(world, thing, at)}" alt=""><main><h1>${escape(name)}</h1>
<small>${platformOf(at).name}认证店铺 · ${placeOf(city)!.name}发货</small><p>本地原料，老师傅手作。每天下午四点前的订单，当天发出。</p></main>`,
      )
    },
  },
})
