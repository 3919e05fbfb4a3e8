import { defineArea, fail, ok, orNone, picture, type Call, type Endpoint, type World } from '../kit'
import { outsideGoods } from '../records/outsideGoods'
import { douyin, douyinRanked } from '../records/outsideShapes'
import { about, pageAt, rebateLink, shelf, type Sort } from '../records/outsideShelf'

const hosts = '小鹿 阿禾 桃子姐 老陈 米粒妈 大白 南希'.split(' ')
const shows = [
  ['的穿搭日记', '女装', '鞋靴'],
  ['爱美食', '食品', '水果'],
  ['数码严选', '数码', '家电'],
  ['好物分享', '家居', '母婴'],
] as const

const rooms = (world: World) =>
  Array.from({ length: hosts.length * shows.length }, (_, n) => {
    const [show, ...product_category] = shows[n % shows.length]!
    return {
      buyin_id: `71829304455667788${10 + n}`,
      author_name: `${hosts[n % hosts.length]}${show}`,
      author_pic: picture(world, 'avatar', n),
      is_live: n % 4 !== 3,
      fans_num: ((n + 1) * 123_457) % (n % 3 ? 2_000_000 : 9000),
      product_category: product_category as string[],
      average_commission_rate: 4 + (n % 9),
    }
  })

const roomOf = ({ world, data }: Call) => rooms(world).find((room) => room.buyin_id === data.buyin_id)

/** None is written as `{}`. */
const listed = (rows: unknown[]) => ok(orNone(rows))

const bargains =
  (fen: number): Endpoint =>
  ({ world, data }) =>
    listed(
      pageAt(
        outsideGoods(world, 'douyin').filter(({ endPrice }) => endPrice === fen),
        data.min_id,
      ).map(douyinRanked),
    )

export default defineArea({
  title: '抖音',

  api: {
    'dy/lists'(call) {
      const { keyword: word, cate_id: within, min_id: page, sort = '' } = call.data
      const sorts: Record<string, Sort> = { 1: 'sales', 3: '-price', 4: 'price' }
      return listed(shelf(call, 'douyin', { word, within, page, sort: sorts[sort] }).goods.map(douyin))
    },
    'dy/rankitem'(call) {
      // Each rank list counts other days, and so has other goods.
      const word = { 1: '热卖爆款', 4: '新款' }[call.data.sort_id ?? ''] ?? '官方正品'
      return listed(shelf(call, 'douyin', { word, page: call.data.min_id, sort: 'sales' }).goods.map(douyinRanked))
    },
    'dy/dyactivity': bargains(1),
    'dy/onebuy': bargains(100),
    'dy/detail': about('douyin', 'itemid', douyin),

    'dy/live': ({ world, data: { keyword = '', min_id } }) =>
      listed(
        pageAt(
          rooms(world).filter((room) => `${room.author_name}${room.product_category}`.includes(keyword)),
          min_id,
        ),
      ),
    'dy/liveitems'(call) {
      const room = roomOf(call)
      if (!room) return fail('直播间不存在')
      const goods = outsideGoods(call.world, 'douyin').filter(({ category }) =>
        room.product_category.includes(category),
      )
      return ok(
        goods.slice(0, 8).map((one, at) => ({
          product_id: one.id,
          cover: one.pictures[0],
          title: one.title,
          live_room_price: one.endPrice / 100,
          price: one.market / 100,
          is_explaining: room.is_live && at === 0,
        })),
      )
    },
  },

  signedInApi: {
    'dy/promotion': about('douyin', 'itemid', (goods, call) => ({
      dy_zlink: rebateLink(call, 'douyin', goods),
      dy_password: `长按复制此条消息 ##${goods.id.slice(-6)}##`,
    })),
    'dy/promotionlive'(call) {
      const room = roomOf(call)
      if (!room) return fail('直播间不存在')
      return ok({
        dy_deeplink: `snssdk1128://live?room_id=${room.buyin_id}`,
        dy_zlink: `${call.world.base}channel/site?code=douyin&room=${room.buyin_id}`,
        dy_password: '',
      })
    },
  },
})
