/*
 * Lists and describes the goods of outside platforms, giving each platform its own reply form, and
 * hands out cash gifts and rebate links for them. A search reads the platform's field names,
 * sortOf turns its sort code into a common order, shelf picks the page, and a mapper from
 * outsideShapes builds the reply. Taobao links also depend on state: tb/promotion fails with the
 * address of the consent page until the redirect behind that page has added the person to
 * authorised. The other record kept here numbers the gifts, which are paid for in points.
 */
import { html } from 'hono/html'
import { outsidePage } from '../draw/outsidePage'
import { defineArea, fail, ok, records, type Call } from '../kit'
import { findOutsideGoods, type OutsideGoods } from '../records/outsideGoods'
import * as shapes from '../records/outsideShapes'
import { about, rebateLink, shelf, type Sort } from '../records/outsideShelf'
import { bookPoints, pointsOf } from '../records/points'

/* The goods of the outside platforms, passed on as each of them answers. */

/** The people who have let the platform mark their Taobao orders. */
const authorised = records(() => new Set<number>())
/**
 * The count starts at zero and goes up by one for each gift booked in addCashgift, so an id is not
 * used twice while this record lives.
 */
const gifts = records(() => ({ made: 0 }))

/**
 * Both refusals come before the booking, so a failed request costs no points. Goods without a gift
 * value are turned away first; a balance exactly equal to the gift is enough. The person is taken
 * as present, so this must stay among the signed-in endpoints.
 */
function addCashgift(goods: OutsideGoods, { world, person }: Call) {
  if (!goods.gift) return fail('该商品不支持积分抵扣')
  if (pointsOf(world, person!.id) < goods.gift) return fail('积分不足')
  bookPoints(world, { person: person!.id, points: -goods.gift, msg: '积分兑换礼金' })
  // The count is raised before it is added, so the first gift gets "880001" and the second
  // "880002". The id goes out as text.
  return { cash_gift_id: String(880_000 + ++gifts(world).made) }
}

/**
 * The gift is written after the spread, so it replaces a field of that name if the shape has one.
 */
const withGift = (shape: (goods: OutsideGoods) => object, goods: OutsideGoods) => ({
  ...shape(goods),
  gift: shapes.giftOf(goods),
})

/** The order that a request names, by the platform's codes for: sales, price up and down, points up and down. */
const sortOf = (codes: string, asked = ''): Sort | undefined =>
  (['sales', 'price', '-price', 'points', '-points'] as const)[codes.split(' ').indexOf(asked)]

/**
 * Platforms name both the topic and the page differently, so the caller passes the names of the
 * request fields, not their values. The total that shelf also returns is dropped here.
 */
const topicGoods = (call: Call, code: string, field: string, page = 'page_no') =>
  shelf(call, code, { within: call.data[field], page: call.data[page] }).goods

/**
 * Two endpoints share this list and differ only in the envelope: one sends the bare array, the
 * other puts it under data.
 */
const pddChannel = (call: Call) => topicGoods(call, 'pdd', 'channel_type').map(shapes.pddPrepared)

export default defineArea({
  title: '外部平台的商品',

  api: {
    'tb/lists': (call) =>
      ok({ data: shelf(call, 'taobao', { within: call.data.cid, page: call.data.min_id }).goods.map(shapes.taobao) }),
    'tb/supersearch'(call) {
      const { keyword: word, tb_p: page, sort } = call.data
      // The codes stand in the order of the list in sortOf: "3" is sales, "5" price upwards, "4"
      // price downwards. Points have no code here, and an unknown code gives undefined, so no
      // order is asked for.
      const { goods } = shelf(call, 'taobao', { word, page, sort: sortOf('3 5 4', sort) })
      // Both cursors for the next request come from the page just served: tb_p "2" answers min_id
      // 21 and tb_p 3. Number is needed because adding 1 to the text would give "21".
      return ok({ data: goods.map(shapes.taobao), min_id: Number(page) * 10 + 1, tb_p: Number(page) + 1 })
    },
    'tb/material'(call) {
      const goods = topicGoods(call, 'taobao', 'material_id')
      // An empty page is a failure here, while the other topic lists answer with an empty array.
      return goods.length
        ? ok({ data: goods.map((one) => ({ ...shapes.prepared(one), volume: one.sales })) })
        : fail('无结果')
    },
    'tb/detail': about('taobao', 'itemid', (goods) => ({ data: withGift(shapes.taobao, goods) })),

    'pdd/lists'(call) {
      const { keyword: word, opt_id: within, page, sort_type } = call.data
      // Code "4" is third in the list and so means price downwards; "1" and "2" are points up and
      // down.
      const { goods } = shelf(call, 'pdd', { word, within, page, sort: sortOf('5 3 4 1 2', sort_type) })
      return ok({ goods: goods.map(shapes.pdd), list_id: `list-${page}` })
    },
    'pdd/generate': (call) => ok(pddChannel(call)),
    'pdd/shopGenerate': (call) => ok({ data: pddChannel(call) }),
    'pdd/detail': about('pdd', 'goods_sign', (goods) => withGift(shapes.pdd, goods)),

    'jd/lists'(call) {
      const { keyword: word, cid1: within, pageIndex: page, sortName, sort } = call.data
      // Field and direction arrive separately and are joined before the lookup: "price" and "desc"
      // make "pricedesc", the third code, so price downwards. The sales code carries no direction,
      // so it matches only if sort is sent as empty text; a missing sort would be joined as the
      // word "undefined".
      const order = sortOf(
        'inOrderCount30Days priceasc pricedesc commissionShareasc commissionSharedesc',
        `${sortName}${sort}`,
      )
      return ok({ data: shelf(call, 'jd', { word, within, page, sort: order, size: 20 }).goods.map(shapes.jd) })
    },
    'jd/jingfen': (call) => ok({ data: topicGoods(call, 'jd', 'eliteId', 'pageIndex').map(shapes.jd) }),
    'jd/detail': about('jd', 'skuIds', (goods) => [withGift(shapes.jdDetail, goods)]),

    'suning/search'(call) {
      const { keyword: word, pageIndex: page, sortType } = call.data
      const { goods, total } = shelf(call, 'suning', { word, page, sort: sortOf('2 3 4 5 6', sortType), size: 9 })
      // The total travels as the last element of the goods array, so a reader has to take it off
      // before treating the rest as goods.
      return ok({ data: [...goods.map(shapes.suning), { total }] })
    },
    'suning/selected': (call) => ok({ data: topicGoods(call, 'suning', 'eliteId', 'pageIndex').map(shapes.suning) }),
    'suning/detail': about('suning', 'commodityStr', (goods) => ({ data: shapes.suning(goods) })),

    'kaola/recGoodsList'(call) {
      const { goods } = shelf(call, 'kaola', { within: call.data.categoryId, page: call.data.pageIndex, size: 20 })
      // Only ids go out; kaola/detail takes such ids as a comma-separated list and leaves out
      // those it can't find.
      return ok({ data: goods.map(({ id }) => id) })
    },
    'kaola/search'(call) {
      const { keyWord: word, pageNo: page, type, desc } = call.data
      // The type and the desc flag are joined as text: "1" with "true" makes "1true", price
      // downwards. Sales is the bare "2", which needs desc to be sent empty.
      const { goods, total } = shelf(call, 'kaola', {
        word,
        page,
        sort: sortOf('2 1false 1true 10false 10true', `${type}${desc}`),
      })
      return ok({ data: { dataList: goods.map(shapes.kaola), total } })
    },
    'kaola/selected': (call) => ok({ data: { goodsIdList: topicGoods(call, 'kaola', 'poolName').map(shapes.kaola) } }),
    'kaola/detail': ({ world, data: { goodsIds = '' } }) =>
      ok(
        goodsIds
          .split(',')
          .flatMap((id) => findOutsideGoods(world, 'kaola', id) ?? [])
          .map(shapes.kaola),
      ),

    'vip/lists': (call) => ok({ data: shelf(call, 'vip', { page: call.data.page }).goods.map(shapes.vip) }),
    'vip/search'(call) {
      const { keyword: word, page, fieldName, order } = call.data
      // Here the direction is a digit: "PRICE" with "1" is price downwards. DISCOUNT stands in the
      // first place, so it sorts by sales.
      const sort = sortOf('DISCOUNT PRICE0 PRICE1 COMM_RATIO0 COMM_RATIO1', `${fieldName}${order}`)
      return ok({ data: shelf(call, 'vip', { word, page, sort }).goods.map(shapes.vip) })
    },
    'vip/selected': (call) => ok({ data: topicGoods(call, 'vip', 'jxCode').map(shapes.vip) }),
    'vip/detail': about('vip', 'goodsIdList', (goods) => ({ data: [shapes.vip(goods)] })),

    'mogu/search'(call) {
      const { keyword: word, pageNo: page, sortType } = call.data
      // Two-digit codes are compared whole: "22" is third and gives price downwards, "11" is
      // fourth and gives points upwards.
      const { goods, total } = shelf(call, 'mogu', { word, page, sort: sortOf('32 21 22 11 12', sortType) })
      return ok({ result: { data: { items: goods.map(shapes.mogu), total } } })
    },
    'mogu/material': (call) =>
      ok({
        data: topicGoods(call, 'mogu', 'material_id').map((goods) => ({
          ...shapes.prepared(goods),
          itemUrl: shapes.linkOf('mogu', goods),
          biz30day: goods.sales,
        })),
      }),
    'mogu/detail': about('mogu', 'url', (goods) => ({ result: { data: shapes.mogu(goods) } })),
  },

  signedInApi: {
    'tb/addCashgift': about('taobao', 'itemid', addCashgift),
    'pdd/addCashgift': about('pdd', 'goods_sign', addCashgift),
    'jd/addCashgift': about('jd', 'skuMaterialId', addCashgift),

    'tb/promotion': about('taobao', 'itemid', (goods, call) => {
      const { world, person } = call
      // The link is given only to people already in the authorised set; everyone else gets the
      // failure below, with the address to open for consent.
      if (authorised(world).has(person!.id)) return { coupon_click_url: rebateLink(call, 'taobao', goods) }
      // The person's id travels as state through the consent page and comes back to the redirect,
      // which turns it into a number again to match the ids in the set.
      const query = new URLSearchParams({ state: String(person!.id), redirect_uri: `${world.base}api/tb/redirect` })
      return fail('请先完成淘宝授权', 0, { clickUrl: `${world.base}channel/authorise?${query}` })
    }),
    'pdd/promotion': about('pdd', 'goods_sign', (goods, call) => ({
      goods_promotion_url_generate_response: {
        goods_promotion_url_list: [{ mobile_url: rebateLink(call, 'pdd', goods) }],
      },
    })),
    'jd/promotion': about('jd', 'materialId', (goods, call) => ({ clickURL: rebateLink(call, 'jd', goods) })),
    'suning/promotion': about('suning', 'commCode', (goods, call) => ({
      data: { wapExtendUrl: rebateLink(call, 'suning', goods) },
    })),
    'kaola/promotion': about('kaola', 'linkList', (goods, call) => ({ shareLink: rebateLink(call, 'kaola', goods) })),
    'vip/promotion': about('vip', 'goodsIdList', (goods, call) => ({
      data: { result: { urlInfoList: [{ deeplinkUrl: rebateLink(call, 'vip', goods) }] } },
    })),
    'mogu/promotion': about('mogu', 'itemid', (goods, call) => ({
      result: { data: { url: rebateLink(call, 'mogu', goods) } },
    })),
  },

  web: {
    'channel/authorise'(world, query) {
      // Both buttons lead to the same redirect and differ only in the code they carry. The state
      // is passed on unchanged, since the redirect has no other way to know whom the consent is
      // for.
      const back = (code: string) =>
        `${world.base}api/tb/redirect?${new URLSearchParams({ state: query.get('state') ?? '', code })}`
      // A step inside the frame would stay in the browser's history.
      const inPlace = 'location.replace(this.href); return false'
      const body = html`<div class="card">
        <img class="logo" src="/favicon.svg" alt="" />
        <h1 class="middle">Lumiq 申请淘宝授权</h1>
        <p class="middle">授权后，你在淘宝下的单才能获得积分</p>
      </div>`
      return outsidePage('plain', '淘宝授权', body, [
        html`<a class="button quiet" href="${back('')}" onclick="${inPlace}">拒绝</a>`,
        html`<a class="button" href="${back('granted')}" onclick="${inPlace}">同意授权</a>`,
      ])
    },
    'api/tb/redirect'(world, query) {
      // This check must come before the add, so that a return without a code leaves the person
      // unauthorised.
      if (!query.get('code')) return Response.json(fail('授权未完成'))
      // The set holds numbers, so the text from the query has to be converted or the lookup in
      // tb/promotion would miss it. Consenting twice changes nothing.
      authorised(world).add(Number(query.get('state')))
      return Response.json(ok({}, '授权成功'))
    },
  },

  actions: {
    revokeTaobao: { title: '撤销所有淘宝授权', run: (world) => authorised(world).clear() },
  },
})
