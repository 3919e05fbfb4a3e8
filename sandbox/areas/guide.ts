import { channelTabs, platformGroup, platforms, type ChannelGroup } from '../records/channels'
import { cityCodeOf } from '../records/cities'
import { mallCategories } from '../records/goods'
import { outsideGoods } from '../records/outsideGoods'
import { defineArea, fail, ok, picture, type World } from '../kit'
import { findShops, shopCategories, shops } from '../records/shops'
import { travelCategories } from '../records/travel'

/** The answer of `out/cates`. */
interface GuideGroups {
  o2o: ChannelGroup
  /** Missing where no travel is on offer. */
  travel?: ChannelGroup
  qmtz: ChannelGroup
  channel: Record<string, ChannelGroup>
}

/** The goods behind a link copied from an outside platform. */
interface LinkedGoods {
  /** 1 Taobao, 2 JD, 3 Pinduoduo. */
  plat_type: number
  item_id: string
  item_url: string
  item_pic: string
  item_title: string
  item_end_price: string
  item_price: string
}

function guideGroups(world: World, adcode: string): GuideGroups {
  const here = findShops(world, { adcode }).map(({ id }) => id)
  const present = new Set(
    shops(world)
      .filter(({ id }) => here.includes(id))
      .map(({ category }) => category),
  )
  const own = (channel_name: string, channel_code: string, thing: string, cates: ChannelGroup['cates']) => ({
    channel_name,
    channel_code,
    channel_icon: picture(world, `icon:${thing}`),
    cates,
  })
  const travel = travelCategories.map(({ id, name, thing }) => ({
    id,
    name,
    image: picture(world, `entry:${thing}`),
  }))
  return {
    o2o: own(
      '周边商家',
      'o2o',
      'department-store',
      shopCategories(world).filter(({ id }) => present.has(id)),
    ),
    ...(adcode.startsWith('33') && { travel: own('疗休养', 'travel', 'national-park', travel) }),
    qmtz: own('Tovani商城', 'qmtz', 'shopping-bags', mallCategories(world)),
    channel: {
      electric: own('电费充值', 'electric', 'light-bulb', []),
      ...Object.fromEntries(platforms.map((platform) => [platform.code, platformGroup(world, platform)])),
    },
  }
}

/** The platforms that links are known of, by the signs in their addresses. */
const linkSigns = [/taobao|tmall|tb\.cn|￥\w+￥/i, /jd\.com|3\.cn/i, /yangkeduo|pinduoduo/i]

export default defineArea({
  title: '导购',

  api: {
    'out/channelType': ({ world }) => ok(channelTabs(world)),
    'out/cates': ({ world, data: { city_adcode = '' } }) => ok(guideGroups(world, cityCodeOf(city_adcode || '330100'))),
    'search/hotSearch': () => ok(['龙井', '小笼包', '羽毛球馆', '草莓', '奶茶', '露营']),
    'out/linkSearch'({ world, data: { content = '' } }) {
      if (!content) return fail('请输入链接')
      const type = linkSigns.findIndex((sign) => sign.test(content)) + 1
      if (!type) return ok()
      const item = outsideGoods(world, ['taobao', 'jd', 'pdd'][type - 1]!)[content.length % 60]!
      const found: LinkedGoods = {
        plat_type: type,
        item_id: item.id,
        item_url: content,
        item_pic: item.pictures[0],
        item_title: item.title,
        item_end_price: String((type === 2 ? item.price : item.endPrice) / 100),
        item_price: String(item.price / 100),
      }
      return ok(found)
    },
  },
})
