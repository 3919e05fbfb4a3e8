import { poster, type Poster } from '../draw/pictures'
import { defineArea, ok, pageOf, picture, type World } from '../kit'
import { classes, goodsPage, mallGoods, sortGoods } from '../records/catalogue'
import { flashSale, priceNow, type Goods } from '../records/goods'

const link = (jump_type: string, extra: string | number = '') => ({
  link_type: 1,
  jump_type,
  extra,
  link: '',
  bg_image: '',
})

/** An advert from "tone title subtitle things button". */
function advert(world: World, size: Poster['size'], line: string) {
  const [tone, title = '', subtitle, things = '', action] = line.split(' ')
  return poster(world, { size, tone: tone as Poster['tone'], title, subtitle, things: things.split('+'), action })
}

const columns: Record<string, (item: Goods) => boolean> = {
  精选好物: () => true,
  限时特惠: (item) => !!item.promotion,
  百元以内: (item) => priceNow(item) < 100 && !item.bonded,
  全球购: (item) => item.bonded,
}

export default defineArea({
  title: '商城首页',

  api: {
    'vorlix/home/homeClassifyList'({ world, data }) {
      const { tree } = classes(world)
      if (!data.pid) return ok(tree.map(({ id, name }) => ({ id, name })))
      return ok(data.pid === '-1' ? tree : (tree.find((top) => top.id === Number(data.pid))?.sons ?? {}))
    },
    'vorlix/home/homeBanner'({ world }) {
      const banners = [
        ['peach 鲜果当季 产地直发，坏果包赔 cherries+peach+strawberry 去尝鲜', link('activity_area', 1)],
        [
          'sky 环球好物节 保税仓直发，全程可溯源 wine-glass+cheese-wedge+honey-pot 逛一逛',
          link('shop_street_online', 9003),
        ],
        ['mint 云栖茶舍 一盏江南春色 teapot+herb+teacup-without-handle 进品牌馆', link('brand_info', 4)],
        [
          'tea 龙井怎么泡 跟茶农学一杯明前茶 herb+teapot 看攻略',
          { link_type: 2, link: `${world.base}web/story?id=tea` },
        ],
      ] as const
      return ok(
        banners.map(([line, target], at) => ({
          ...target,
          id: at + 1,
          image: advert(world, [702, 280], line),
          bg_image: picture(world, `backdrop:${line.split(' ')[0]}`),
        })),
      )
    },
    'vorlix/home/typeList'({ world }) {
      const entries = [
        ['限时秒杀', 'alarm-clock', link('goods_spike')],
        ['热销榜单', 'fire', link('active_list_hot')],
        ['领券中心', 'ticket', link('get_coupon')],
        ['积分优选', 'coin', link('integral_goods')],
        ['自营旗舰', 'shopping-bags', link('shop_street_online', 9001)],
        ['品牌馆', 'crown', link('brand_info', 1)],
        ['老字号', 'red-paper-lantern', link('lao_zi_hao')],
        ['全部分类', 'card-index-dividers', link('all_class')],
      ] as const
      return ok(
        entries.map(([name, thing, target], at) => ({
          ...target,
          id: at + 1,
          name,
          image: picture(world, `entry:${thing}`),
        })),
      )
    },
    'vorlix/home/posterData': ({ world }) =>
      ok([
        {
          ...link('active_list_new', 1),
          image: advert(world, [344, 334], 'tea 春茶上新 一芽一叶尝头采 teapot+herb 进会场'),
        },
        { ...link('goods_info', 5003), image: advert(world, [344, 160], 'rose 丹东草莓 今早刚摘 strawberry') },
        { ...link('shop_street_online', 9007), image: advert(world, [344, 160], 'lilac 拾光生活馆 换季上新 handbag') },
      ]),
    'vorlix/home/spikeData'({ world, data }) {
      const { end_time_int, lists } = flashSale(world)
      return ok({ end_time_int, lists: pageOf(lists, data), count: lists.length })
    },
    'vorlix/home/hotGoodsList': ({ world, data }) =>
      ok(goodsPage(world, sortGoods(mallGoods(world), { field: 'sales' }).slice(0, 30), data)),
    'vorlix/home/columnList': () => ok(Object.keys(columns).map((name, at) => ({ id: at + 1, name }))),
    'vorlix/home/columnGoodsList'({ world, data }) {
      const takes = Object.values(columns)[Number(data.column_id) - 1] ?? (() => false)
      return ok(goodsPage(world, sortGoods(mallGoods(world).filter(takes), {}), data))
    },
  },
})
