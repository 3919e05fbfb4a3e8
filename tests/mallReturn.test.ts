/*
 * Buys three woks with coupons, points, a card and WeChat, then sends them back, and compares the
 * screens with the server's books along the way. The amounts are worked out once at the top, and
 * the later steps check against them. The steps form one chain: each starts from the page and the
 * balances that the last one left, and the order number read after paying drives the merchant's
 * side.
 */
import { expect, test } from 'vitest'
import { openApp } from './app'
import { longJourney, personUsing, yuan } from './journey'
import { typeWalletPassword } from './wallet'

// In fen; a point is worth one. 小满 has this before, and gets 2 % off as a VIP.
const has = { cards: 1286_50, mallCard: 300_00, points: 3620, coupons: 6 }
const wok = { name: '加厚不锈钢炒锅 32厘米', price: 159_00, points: 8 }
const [shopCoupon, platformCoupon] = [30_00, 15_00]

const goods = 3 * wok.price
const earned = 3 * wok.points
const vip = (goods * 2) / 100
/**
 * In fen: 47700 - 954 - 3000 - 1500 - 3620 = 38626. The card covers 300.00 of these 386.26, which
 * leaves 86.26 for WeChat.
 */
const paid = goods - vip - shopCoupon - platformCoupon - has.points
const cash = paid - has.mallCard

test(
  'mall goods are paid by WeChat, card and points, and all of it comes back with their return',
  longJourney,
  async () => {
    const app = await openApp({ signedIn: true })
    const { sees, taps, types, reads, goesBack, goesBackToTabs, paysInWeChat } = personUsing(app)
    const books = () => app.world.act('books')
    const myTabSays = (cards: number, points: number, coupons: number) =>
      reads([`￥${yuan(cards)}`, '会员卡', `${points}`, '积分', '2', '代金券', `${coupons}`, '优惠券'])
    // Stays the same to the end: the refund shows up in the books as `returned`, beside this
    // payment.
    const taken = [`wechat ${yuan(cash)}`]

    await taps('我')
    await myTabSays(has.cards, has.points, has.coupons)

    // Three woks go into the cart, which claims the shop's best coupon on the way to the checkout.
    await taps('首页', '线上商城')
    await sees('输入商品关键字')
    await taps('居家日用')
    await sees('热卖速递')
    await taps(wok.name, '加入购物车', '增加', '增加', '确定')
    await sees('添加到购物车成功')
    await taps('购物车')
    // The cart takes off the shop's coupon alone, 477.00 - 30.00 = 447.00; the other deductions
    // appear at the checkout.
    await reads(['合计', `￥${yuan(goods - shopCoupon)}`])
    await taps('领券结算')
    const deductions = (shop: string, platform: string) => [
      ['折扣', `-￥${yuan(vip)}`],
      [shop, `-￥${yuan(shopCoupon)}`],
      [platform, `-￥${yuan(platformCoupon)}`],
      ['会员卡', `-￥${yuan(has.mallCard)}`],
    ]
    await reads(
      ['商品金额', `￥${yuan(goods)}`, '运费', '包邮'],
      ...deductions('店铺券', '平台券'),
      [`${has.points}积分`, yuan(has.points), `-￥${yuan(has.points)}`],
      ['下单送积分', `${earned}积分`],
      ['合计', `￥${yuan(cash)}`],
    )

    await taps('确认支付')
    await reads([`￥${yuan(cash)}`, '另由会员卡支付', `￥${yuan(has.mallCard)}`])
    await taps('微信支付', '立即支付')
    await sees('安全键盘')
    // The card's share needs the wallet password before WeChat opens for the rest.
    await typeWalletPassword(app)
    await paysInWeChat(cash)
    await taps('查看订单详情')
    await reads(
      ['订单待发货'],
      ['订单金额', `￥${yuan(goods)}`],
      ...deductions('店铺券', '平台券'),
      ['积分抵扣', `-￥${yuan(has.points)}`],
      ['实付现金', yuan(cash)],
    )
    const sn = (await app.sees(/^\d{18}$/)).textContent.trim()
    await goesBack()
    await sees('购物车空空如也')
    await goesBackToTabs()
    await taps('我')
    // One coupon was claimed and two were spent: 6 + 1 - 2 = 5. The 24 points for the purchase
    // come only once the goods are received.
    await myTabSays(has.cards - has.mallCard, 0, has.coupons + 1 - 2)
    expect(await books()).toEqual({ cards: yuan(has.cards - has.mallCard), points: 0, taken })

    // The parcel comes, and with it the points.
    await app.world.act('orderStep', { step: 'send', sn })
    await taps('商城订单')
    // The list shows card and cash together, 386.26, while the cashier asked for 86.26.
    await reads(['共3件商品', `￥${yuan(paid)}`, '确认收货'])
    await taps(wok.name)
    await reads(['订单已发货'], ['物流公司', '顺丰速运'])
    await taps('确认收货', '确定')
    await reads(['共3件商品', `￥${yuan(paid)}`, '评价晒单'])
    expect(await books()).toMatchObject({ points: earned })

    // She sends it back.
    const refund = [`￥${yuan(paid)}`, '会员卡', yuan(has.mallCard), '现金', yuan(cash)]
    await taps(wok.name)
    await reads(['订单已完成'])
    await taps('申请退款')
    await reads(['退货退款'], ['最大金额', `￥${yuan(paid)}`])
    await taps('提交申请')
    await reads(['请等待商家处理'], refund, ['退还积分', `${has.points}`])
    await app.world.act('afterSaleStep', { step: 'accept', sn })
    await goesBack()
    await taps('退款中', '填写快递单号', '快递公司', '中通快递')
    await app.misses('选择快递公司')
    await types('快递单号', 'ZT12345678')
    await taps('提交', '确定')
    await reads(['等待商家确认收货'])
    // Neither the merchant's consent nor the parcel's number moves any money or points yet.
    expect(await books()).toEqual({ cards: yuan(has.cards - has.mallCard), points: earned, taken })

    // The money is back, each part where it came from.
    for (const step of ['accept', 'pay']) await app.world.act('afterSaleStep', { step, sn })
    await goesBack()
    await reads(['订单已关闭'])
    await taps('退款成功')
    await reads(['退款已完成'], refund)
    await goesBackToTabs()
    // The points end where they began: 24 + 3620 - 24. The purchase's own points are taken back.
    expect(await books()).toEqual({ cards: yuan(has.cards), points: has.points, taken, returned: yuan(cash) })
    // Both spent coupons return, the one claimed in the cart included: 7.
    await myTabSays(has.cards, has.points, has.coupons + 1)

    await taps('会员卡', '福利卡', 'Tovani自营旗舰店', '使用明细')
    const onCard = `￥${yuan(has.mallCard)}`
    await reads(['可用余额', onCard], ['退款', `+${onCard}`, sn], ['消费', `-${onCard}`, sn])
    await goesBackToTabs()
    await taps('积分')
    await reads([`${has.points}`, '可用积分'])
    await taps('查看明细')
    // Four entries: 3620 spent and given back, 24 earned and taken back.
    for (const points of [has.points, earned]) for (const sign of '+-') await sees(`${sign}${points}`)
  },
)
