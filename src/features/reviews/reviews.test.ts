/*
 * Follows a review from the first stars to the goods page, then checks how orders are deleted from
 * the review centre and from the order list. The pages are used as a user would, and the recorded
 * calls show what was really sent.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { openOrders, tapAndConfirm } from '../../../tests/orders'
import { photo } from '../../../tests/photo'
import { navigateTo } from '../../engine/stack'

const centre = 'onlinePages/pages/order/comment/index'
const orderReview = 'onlinePages/pages/order/comment/detail'

test('a review with stars and a photo, and its follow-up, can be read on the goods', async () => {
  const app = await openApp({ at: centre, signedIn: true })
  await app.sees('电动牙刷')
  await app.tap('评价', 1)
  await app.tap('提交评价')
  await app.sees('请输入评论内容')
  await app.tap('综合评分2星')
  await app.sees('不满意')
  await app.type('聊聊商品使用感受吧', '刷头有点硬')
  // Two photos are added and one is removed, so one of the ten places is taken and the label must
  // read 9.
  app.picks(await photo(), await photo())
  await app.tap('上传照片/10')
  await app.tap('删除照片1')
  await app.sees('上传照片/9')
  await app.tap('提交评价')
  await app.sees('评价成功')
  await app.isAt(centre)

  // The order's id is not known beforehand, so it is taken from the request the form's visit
  // caused.
  const [order] = await app.world.calls('goods_comment/getOrder_comment')
  navigateTo(orderReview, { data: { id: order!.order_id!, from: 'order' } })
  await app.tap('追评')
  await app.type('聊聊商品使用感受吧', '用久了还行')
  expect(app.find('综合评分')).toBeUndefined()
  await app.tap('提交评价')
  await app.isAt(orderReview)
  await app.tap('查看评价')
  await app.isAt(centre)
  await app.sees('用久了还行')

  const [first] = await app.world.calls('goods_comment/addGoodsComment')
  // Recorded values are texts: the stars are '2', and the photos are a JSON list that has to be
  // parsed before counting.
  expect([first!.goods_comment, JSON.parse(first!.image!).length]).toEqual(['2', 1])
  expect((await app.world.calls('goods_comment/replyGoodsComment'))[0]).not.toHaveProperty('image')
  await app.tap('电动牙刷')
  await app.isAt('onlinePages/pages/velmoraShop/detail')
  await app.misses('跑步鞋')
  await app.sees('加入购物车')
  await app.sees('刷头有点硬')
})

test('the centre asks before it deletes an order; the order list’s tab does not', async () => {
  const app = await openApp({ at: centre, signedIn: true })
  await app.sees('鲜肉小笼包')
  await app.sees('共2件商品')
  await tapAndConfirm(app, '删除订单')
  await app.sees('电动牙刷')
  await app.misses('鲜肉小笼包')

  const list = await openOrders(5)
  await list.sees('鲜肉小笼包')
  await list.tap('删除订单')
  await list.misses('鲜肉小笼包')
  await list.sees('电动牙刷')
})

test('the second of two quick taps spares the order that has moved up', async () => {
  const app = await openOrders(5)
  const first = await app.sees('删除订单')
  // Resolves once the second click has been made, so that awaiting it keeps the order of the two
  // taps.
  const next = new Promise<void>((tapped) => {
    const moves = new MutationObserver(() => {
      // Waits until the first button has left the document and another stands there; clicking
      // earlier would hit the same order twice.
      const button = !first.isConnected && app.find('删除订单')
      if (!button) return
      moves.disconnect()
      setTimeout(() => tapped(button.click()))
    })
    // Has to start before the first click, or the removal could go unseen and the promise would
    // never resolve.
    moves.observe(document.body, { childList: true, subtree: true })
  })
  first.click()
  await next
  await app.tap('已评价订单')
  // The second click landed on another order's button, yet only one deletion may have been sent.
  expect(await app.world.calls('order/del')).toHaveLength(1)
})
