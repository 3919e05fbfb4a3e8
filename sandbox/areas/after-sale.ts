/*
 * Handles refunds and returns: it quotes the money, files claims, lists and shows them, and takes
 * the number of the parcel sent back. Requests for a new claim pass through `aboutClaim`, which
 * hands on an order with one line, some codes or neither, meaning the whole order. Requests about
 * a filed claim pass through `aboutCase`. Filed claims lie in the `cases` of their order, so the
 * lists are gathered from the orders. The seller's part is played by the action `afterSaleStep`,
 * and moves between statuses go through `book.stepCase`.
 */
import { defineArea, fail, ok, pageOf, picture, type Answer, type Call, type Endpoint } from '../kit'
import * as book from '../records/afterSales'
import { clockText, day, fen, now, sum, yuanText } from '../records/money'
import { lineRow, orderHead } from '../records/orderRows'
import { finishOrder, orders, ordersOf, orderStatus, type Order } from '../records/orders'
import { couriers, tracesOf } from '../records/parcels'

const reasons = ['不想要了', '商品与描述不符', '质量问题', '包装破损', '少件或漏发', '其他']
const codeReasons = ['买多了/买错了', '计划有变，没时间消费', '预约不上', '商家营业但不接待', '其他']

const cardText = (share: book.Share) => yuanText(sum(share.cards, (part) => part.amount))

/** The order and the claim that a request names, as long as money can be had for them. */
const aboutClaim =
  (of: 'goods' | 'codes', answer: (order: Order, claim: book.Claim, call: Call) => Answer): Endpoint =>
  (call) => {
    const { world, person, data } = call
    // Searched among the person's own orders, so the id of someone else's order is simply not
    // found.
    const order = ordersOf(world, person!.id).find(({ id }) => id === Number(data.order_id))
    if (!order) return fail('订单不存在')
    if (order.state !== 'paid') return fail('订单当前不能申请售后')
    if (of === 'codes') {
      // No codes named is allowed here, so that the form can open with nothing ticked.
      // `after_sale/addafter` refuses an empty choice itself.
      const named = data.officcode ? data.officcode.split(',') : []
      const codes = book.unusedCodes(order).filter(({ text }) => named.includes(text))
      // Codes that are unknown, used or already claimed drop out of the filter, so a shorter list
      // shows that one was not free: three named and two found is refused. A code named twice is
      // refused in the same way.
      return codes.length < named.length ? fail('券码已使用或已申请退款') : answer(order, { codes }, call)
    }
    // Without an `item_id` the claim is for the whole order. An id that fits no line must not fall
    // through to that, hence the refusal next.
    const line = data.item_id ? order.lines.find(({ item }) => item === Number(data.item_id)) : undefined
    if (data.item_id && !line) return fail('订单中没有这件商品')
    // A whole order can be claimed in status 1 alone, and not once one of its codes is used.
    if (!line && (orderStatus(order) !== 1 || order.codes.some(({ used }) => used))) return fail('订单不能整单退款')
    // One line is blocked by a case of its own, a whole order by a live case on whatever part of
    // it. The first gives a case and the second a count, so just their truth is tested.
    const taken = line ? book.caseOfLine(order, line) : book.liveCases(order).length
    return taken ? fail('已有售后申请，请勿重复提交') : answer(order, { line }, call)
  }

/** The newest first. */
const casesIn = (list: Order[]) =>
  list
    .flatMap((order) => order.cases.map((one) => ({ order, one })))
    .sort((a, b) => b.one.logs.at(-1)!.time - a.one.logs.at(-1)!.time || b.one.id - a.one.id)

/**
 * Finds a filed claim by its id among the person's orders and passes it on with its order, which
 * handlers need for the shop and for removing the claim.
 */
const aboutCase =
  (answer: (order: Order, one: book.AfterSale, call: Call) => Answer): Endpoint =>
  (call) => {
    const found = casesIn(ordersOf(call.world, call.person!.id)).find(({ one }) => one.id === Number(call.data.id))
    return found ? answer(found.order, found.one, call) : fail('售后记录不存在')
  }

function caseRow(order: Order, { line, codes }: book.AfterSale) {
  // A claim for codes counts its codes of this line; without codes the number bought counts. `??`
  // lets a count of 0 stand, so that the filter below can drop the line: two codes of the first
  // line and none of the second give one row with `goods_num` 2.
  const pieces = (one: Order['lines'][number]) => codes?.filter((code) => code.line === one).length ?? one.num
  const order_goods = (line ? [line] : order.lines)
    .filter(pieces)
    .map((one) => ({ ...lineRow(one), spec_value: undefined, spec_value_str: one.spec, goods_num: pieces(one) }))
  return { is_recuperate: order.seller.is_recuperate, order_goods }
}

/**
 * What the person wrote goes in first and the request over it. A claim for goods brings `returns`
 * and a `share`, a claim for codes neither. Its type is taken from `openCase`, so the two cannot
 * drift apart.
 */
function file({ world, data }: Call, order: Order, request: Parameters<typeof book.openCase>[2]): Answer {
  const said = { reason: data.reason ?? '', remark: data.remark ?? '', images: data.img?.split(',') ?? [] }
  return ok({ after_sale_id: book.openCase(world, order, { ...said, ...request }).id }, '申请成功')
}

/** Days that each side has for its turn, by status. */
const turns: Record<number, number> = { 0: 2, 2: 7, 3: 10 }

export default defineArea({
  title: '售后',

  signedInApi: {
    'after_sale/goodsInfo': aboutClaim('goods', (order, claim) => {
      const share = book.shareOf(order, claim)
      const paid = {
        total_pay_price: yuanText(book.moneyOf(share)),
        card_amount: cardText(share),
        real_price: yuanText(share.cash),
        usecredit: share.points,
        smart_card_amount: yuanText(share.smartCard),
      }
      // The name of the field depends on the claim: `goods` for one line, `order` for the whole.
      return ok({ [claim.line ? 'goods' : 'order']: paid, reason: reasons })
    }),
    'after_sale/getpriceInfo': aboutClaim('goods', (order, claim, { data }) => {
      // The same cut as in `after_sale/add`, so the split between cash, points and cards that is
      // shown here is the one that gets filed for that price.
      const share = book.cutTo(book.shareOf(order, claim), fen(data.price ?? 0))
      return ok({
        return_price: yuanText(book.moneyOf(share)),
        return_card_price: cardText(share),
        real_price: yuanText(share.cash),
        return_credit: share.points,
        smart_card_amount: yuanText(share.smartCard),
      })
    }),
    'after_sale/add': aboutClaim('goods', (order, claim, call) => {
      const most = book.shareOf(order, claim)
      const wanted = fen(call.data.refund_price ?? 0)
      // The full share is the ceiling and may be asked for in full: of 5000, both 5000 and 0 pass,
      // while 5001 and -1 are refused.
      if (wanted < 0 || wanted > book.moneyOf(most)) return fail('退款金额有误')
      return file(call, order, { ...claim, returns: call.data.refund_type === '1', share: book.cutTo(most, wanted) })
    }),
    'after_sale/aftertypeGoods': aboutClaim('codes', (order, claim) => {
      const share = book.shareOf(order, claim)
      // All unused codes are offered, and those named in the request are ticked. `includes`
      // compares the objects themselves, so `unusedCodes` has to hand out the same ones at each
      // call.
      return ok({
        is_kaquan: Number(order.isKaquan),
        offcode_list: book
          .unusedCodes(order)
          .map((code) => ({ id: code.id, officcode: code.text, selected: Number(claim.codes!.includes(code)) })),
        reason: codeReasons,
        refund_price: yuanText(book.moneyOf(share)),
        refund_real_price: yuanText(share.cash),
        refund_credit: share.points,
        refund_card_price: cardText(share),
        refund_smart_card_amount: yuanText(share.smartCard),
      })
    }),
    'after_sale/addafter': aboutClaim('codes', (order, claim, call) =>
      claim.codes!.length ? file(call, order, claim) : fail('请选择券码'),
    ),
    'after_sale/detail': aboutCase((order, one) =>
      ok({
        id: one.id,
        status: one.status,
        refund_type: Number(one.returns),
        last_time: one.status in turns ? one.logs[0]!.time + turns[one.status]! * day - now() : 0,
        is_kaquan: Number(order.isKaquan),
        shop_id: order.shop,
        order_id: order.id,
        logs: one.logs.map(({ content, time }) => ({ content, create_time: clockText(time) })),
        express_name: one.parcel?.courier ?? null,
        invoice_no: one.parcel?.number ?? null,
        [one.status === 1 ? 'admin_remark' : 'shopremark']: one.reply,
        shop: {
          address: order.seller.address || '浙江省杭州市萧山区保税大道88号 2号仓',
          contact: '售后组',
          mobile: order.seller.mobile,
        },
        refund_reason: one.reason,
        refund_remark: one.remark,
        refund_image: one.images.length ? one.images : '',
        after_price: yuanText(book.moneyOf(one.share)),
        return_card_price: cardText(one.share),
        refund_price: yuanText(one.share.cash),
        return_smart_card_amount: yuanText(one.share.smartCard),
        return_credit: one.share.points,
        create_time: clockText(one.logs.at(-1)!.time),
      }),
    ),
    'after_sale/cancel': aboutCase((order, one) => {
      // `turns` doubles as the list of statuses that still wait for someone: 0, 2 and 3 can be
      // cancelled, others not.
      if (!(one.status in turns) || order.isKaquan) return fail('申请已处理，不能取消')
      // The claim is taken out rather than marked, so it also vanishes from both lists and from
      // `aboutCase`.
      order.cases.splice(order.cases.indexOf(one), 1)
      return ok()
    }),
    'after_sale/listsall'({ world, person, data }) {
      const found = casesIn(ordersOf(world, person!.id))
      const lists = pageOf(found, data).map(({ order, one }) => ({
        ...caseRow(order, one),
        id: one.id,
        status: one.status,
        shop_id: order.shop,
        shop: { name: order.seller.name, shoptype: order.seller.shoptype },
        order: { id: order.id, order_amount: orderHead(order).order_amount },
      }))
      // Counts the claims on all pages, not just the rows of this one.
      return ok({ lists, count: found.length })
    },
    'after_sale/lists'({ world, person, data }) {
      // `apply` asks for the running claims; another type, or none, gives those that are over.
      const found = casesIn(ordersOf(world, person!.id)).filter(
        ({ one }) => book.isRunning(one) === (data.type === 'apply'),
      )
      const list = pageOf(found, data).map(({ order, one }) => ({
        ...caseRow(order, one),
        order_id: order.id,
        sid: order.shop,
        shop_name: order.seller.name,
        shop: { shoptype: order.seller.shoptype },
        order_amount: orderHead(order).order_amount,
        after_sale: { after_sale_id: one.id, status: one.status },
      }))
      return ok({ list, count: found.length })
    },
    'after_sale/expresslist': ({ world }) =>
      ok(
        couriers.map(({ name, colour }, at) => ({
          id: at + 1,
          name,
          icon: picture(world, `mark:${name[0]}:${colour}`),
        })),
      ),
    'after_sale/express': aboutCase((order, one, { world, data }) => {
      const { express_name: courier = '', invoice_no: number = '' } = data
      if (!/^[A-Za-z\d]{8,}$/.test(number)) return fail('快递单号格式不正确')
      // In status 3 the number may be replaced without a further step. In another status the case
      // must first take the step `send`, and where it cannot, the parcel stays as it was.
      if (one.status !== 3 && !book.stepCase(world, order, one, 'send')) return fail('当前不能填写快递单号')
      one.parcel = { courier, number, time: now() }
      return ok()
    }),
    'after_sale/getExpress': aboutCase((_, { parcel, status, logs }) =>
      ok(parcel ? { traces: tracesOf(parcel.time, status > 4 ? logs.at(-4)!.time : undefined) } : {}),
    ),
  },

  actions: {
    afterSaleStep: {
      title: '商家处理最近一笔可以这样处理的售后',
      fields: {
        step: { label: '操作', options: { accept: '同意或确认收货', refuse: '拒绝', pay: '打款' }, chosen: 'accept' },
        sn: '',
      },
      run(world, { step = 'accept', sn }) {
        // The newest claims come first, so the step falls to the latest one that can take it.
        // Without an `sn` the orders of all people are searched.
        const cases = casesIn(orders(world).filter((order) => !sn || order.sn === sn))
        // The test itself does the work: `stepCase` moves the case where it can, and `find` stops
        // at the first success, so one run moves one case at most.
        const moved = cases.find(({ order, one }) => book.stepCase(world, order, one, step as book.CaseStep))
        if (!moved) return '没有可以这样处理的售后'
        const { order } = moved
        // With its last claim settled, an order whose codes are all used or claimed has nothing
        // left to wait for. A claim still running holds it open, and an order without codes is not
        // finished here.
        const isSpent = order.codes.length && !book.unusedCodes(order).length && !order.cases.some(book.isRunning)
        if (isSpent) finishOrder(world, order)
        return undefined
      },
    },
  },
})
