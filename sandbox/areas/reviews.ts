import { defineArea, fail, ok, pageOf, picture, type Answer, type Call, type Endpoint } from '../kit'
import { goodsOf } from '../records/goods'
import { now } from '../records/money'
import { lineRow, orderHead } from '../records/orderRows'
import { awaitsReview, ordersOf, orderStatus, type OrderLine } from '../records/orders'
import { reviewsOf } from '../records/reviews'

const linesOf = ({ world, person }: Call) =>
  ordersOf(world, person!.id).flatMap((order) => order.lines.map((line) => ({ order, line })))

/** A line of a completed order that is reviewed this far. */
const aboutLine =
  (reviewed: 0 | 1, answer: (line: OrderLine, image: string[], call: Call) => Answer): Endpoint =>
  (call) => {
    const found = linesOf(call).find(({ line }) => line.id === Number(call.data.order_goods_id))
    if (!found || orderStatus(found.order) !== 3) return fail('订单完成后才能评价')
    if (found.line.reviewed !== reviewed) return fail(found.line.reviewed ? '已经评价过了' : '请先评价')
    return answer(found.line, JSON.parse(call.data.image ?? '[]') as string[], call)
  }

export default defineArea({
  title: '评价',

  signedInApi: {
    'goods_comment/getUnCommentOrder'({ world, person, data }) {
      const found = ordersOf(world, person!.id).filter(awaitsReview)
      return ok({ lists: pageOf(found, data).map(orderHead), count: found.length })
    },
    'goods_comment/getCommentOrder'(call) {
      const found = linesOf(call)
        .flatMap(({ order, line }) => (line.review ? { order, line, review: line.review } : []))
        .sort((a, b) => b.review.time - a.review.time)
      const lists = pageOf(found, call.data).map(({ order, line, review }) => ({
        ...lineRow(line),
        shop_id: order.shop,
        shopname: order.seller.name,
        shoptype: order.seller.shoptype,
        is_recuperate: order.seller.is_recuperate,
        delivery_type: order.delivery,
        goods_comment: review.stars,
        comment: review.comment,
        goods_comment_image_arr: review.image.length ? review.image : undefined,
        create_time: review.time,
        reply_content: review.followUp?.comment ?? '',
        goods_comment_reply_image_arr: review.followUp?.image ?? [],
        reply_time: review.followUp?.time ?? null,
      }))
      return ok({ lists, count: found.length })
    },
    'goods_comment/getOrder_comment'({ world, person, data }) {
      const order = ordersOf(world, person!.id).find(({ id }) => id === Number(data.order_id))
      return order ? ok(orderHead(order)) : fail('订单不存在')
    },
    'goods_comment/addGoodsComment': aboutLine(0, (line, image, { world, person, data }) => {
      const author = { person: person!.id, nickname: person!.nickname, avatar: picture(world, 'avatar', person!.id) }
      const said = { stars: Number(data.goods_comment), comment: data.comment ?? '', image }
      line.review = { id: line.id, goods_id: line.goods, time: now(), spec: line.spec, ...author, ...said }
      line.reviewed = 1
      reviewsOf(world, goodsOf(world, line.goods)!).unshift(line.review)
      return ok({}, '评价成功')
    }),
    'goods_comment/replyGoodsComment': aboutLine(1, (line, image, { data }) => {
      line.review!.followUp = { time: now(), comment: data.reply_content ?? '', image }
      line.reviewed = 2
      return ok({}, '追评成功')
    }),
  },
})
