/*
 * Follows one person from signing up to her first invoice, through a card's top-up, a meal and its
 * review. The server's side plays along through `app.world.act`, which hands out the SMS codes,
 * scans the order and issues the invoice. What she pays and earns early on decides the figures
 * expected later, so a changed amount at the top carries through to the balances, bills and
 * invoice.
 */
import { expect, test } from 'vitest'
import { openApp } from './app'
import { longJourney, personUsing, yuan } from './journey'
import { typeWalletPassword } from './wallet'

const mobile = '13912345678'

// In fen; a point is worth one.
const topUp = { paid: 500_00, gift: 50_00, points: 50 }
const meal = { price: 39_90, points: 1 }
const coupon = 5_00
const loaded = topUp.paid + topUp.gift
/**
 * In fen: 3990 - 500 - 50 = 3440, all of it from the card. 55000 - 3440 leaves 51560.
 */
const byCard = meal.price - coupon - topUp.points
const left = loaded - byCard

test('a new user tops up a card, eats with coupon, card and points, and gets an invoice', longJourney, async () => {
  const app = await openApp()
  const { sees, taps, types, reads, goesBack, goesBackToTabs, paysInWeChat } = personUsing(app)
  const books = () => app.world.act('books', { mobile })
  // Asked anew for each message, and only after the app has requested one, since signing up and
  // the wallet password each need their own code.
  const smsCode = () => app.world.act<string>('smsCode', { mobile })

  // Signs up.
  await taps('我', '点击登录')
  await types('请输入手机号码', mobile)
  ;(await app.sees(/^未注册手机号/)).click()
  await taps('获取验证码')
  await sees(`已发送至 +86 ${mobile}`)
  await types('验证码', await smsCode())
  // The default nickname ends in the last four digits of the mobile number.
  await reads(['用户5678'], ['￥0', '会员卡', '0', '积分'])

  // Gives her real name, which leads on to the wallet password.
  await taps('设置')
  await reads(['用户5678', '个人信息', '我的实名认证', '未认证'])
  await taps('我的实名认证')
  await types('请输入您的真实姓名', '周念初')
  await types('请输入身份证号，将加密处理', '33010819990214062X')
  await taps('保存')
  await sees('安全键盘')
  // The same six digits twice: the new password and its repetition.
  await typeWalletPassword(app, '902741902741')
  await sees('139****5678')
  await types('短信校验码', await smsCode())
  await taps('提交')
  await reads(['我的实名认证', '已认证'])
  await goesBackToTabs()

  // Tops up a merchant's card.
  await taps('首页', '会员充值')
  await types('请输入店铺名称', '湖滨')
  await taps('搜索', '湖畔小笼馆·湖滨店', '立即充值')
  await reads(['可用余额', '￥0.00'], ['500元', '送50元+50积分'])
  await taps('500元', '立即充值')
  await reads(['选择支付方式', `￥${yuan(topUp.paid)}`])
  await taps('立即充值')
  await paysInWeChat(topUp.paid)
  await reads([`￥${yuan(loaded)}`, '可用余额'], ['￥5', '满30元可用', '新客立减券'])
  // The card holds 550.00, yet only 500.00 was taken: the gift is no payment.
  expect(await books()).toEqual({ cards: yuan(loaded), points: topUp.points, taken: [`wechat ${yuan(topUp.paid)}`] })

  // Takes its coupon and buys a meal.
  await taps('领取')
  await sees('已领取')
  await taps('到店套餐', '购买', '立即抢购')
  // The meal's 39.90 passes the coupon's minimum of 30, and all 50 points go into it.
  await reads(
    ['总价', `￥${yuan(meal.price)}`],
    ['店铺券', `-￥${yuan(coupon)}`],
    ['会员卡', `-￥${yuan(byCard)}`],
    [`本单可用${topUp.points}积分`, `-￥${yuan(topUp.points)}`],
    ['消费送积分', `+${meal.points}积分`],
    ['合计', `￥${yuan(byCard)}`],
  )
  await taps('会员卡支付')
  await reads(['支付订单'], [`￥${yuan(byCard)}`, '会员卡支付', '订单详情'])
  await taps('立即支付', '查看订单详情')
  await reads(
    ['订单待使用'],
    ['订单金额', `￥${yuan(meal.price)}`],
    ['店铺券', `-￥${yuan(coupon)}`],
    ['积分抵扣', `-￥${yuan(topUp.points)}`],
    ['会员卡抵扣', `-￥${yuan(byCard)}`],
    ['实付现金', '0.00'],
  )

  // The till scans the code on her screen.
  await app.world.act('scanOrderCode', { code: /\d+/.exec((await app.sees(/^券码: ?\d+/)).textContent)![0] })
  // Nothing is tapped after the scan, so the open page has to notice it by itself.
  await reads(['订单已完成'], ['已使用'])
  await goesBack()
  await goesBack()
  await reads([`￥${yuan(left)}`, '可用余额'])
  await goesBackToTabs()

  // Reviews it.
  await taps('我', '商城订单')
  // The list counts the card's 34.40 as paid, though the order itself gives 0.00 in cash.
  await reads(['实付款', `￥${yuan(byCard)}`])
  await taps('评价晒单')
  await types('聊聊商品使用感受吧', '皮薄汁多')
  await taps('提交评价')
  await sees('评价成功')
  await goesBackToTabs()

  // The my tab, the card's bills and the points agree with the books.
  await reads([`￥${yuan(left)}`, '会员卡', `${meal.points}`, '积分', '0', '代金券', '0', '优惠券'])
  await taps('会员卡')
  await reads(['可用余额', `￥${yuan(left)}`])
  await taps('湖畔小笼馆·湖滨店', '使用明细')
  // Paid sum and gift make one entry of 550.00 in the card's bills.
  await reads(['可用余额', `￥${yuan(left)}`], ['消费', `-￥${yuan(byCard)}`], ['充值', `+￥${yuan(loaded)}`])
  await goesBackToTabs()
  await taps('积分')
  await reads([`${meal.points}`, '可用积分', '0', '即将入账'])
  await taps('查看明细')
  // Income is 50 from the top-up and 1 from the meal; the 50 spent leave 1.
  await reads(['支出', `${topUp.points}积分`, '收入', `${topUp.points + meal.points}积分`])
  await goesBackToTabs()
  expect(await books()).toEqual({ cards: yuan(left), points: meal.points, taken: [`wechat ${yuan(topUp.paid)}`] })

  // The day after, she has an invoice for what the card paid: coupon and points aren't invoiced.
  await app.world.act('invoiceToday')
  await taps('首页', '发票中心', '商城订单')
  await reads(['可开票金额', `￥${yuan(byCard)}`])
  await taps('申请发票', '个人或事业单位')
  await types('填写需要开具发票的姓名', '周念初')
  await types('请输入接收发票的电子邮箱账号', 'nianchu@example.com')
  await taps('提交申请')
  await reads(['开票金额', yuan(byCard), '发票内容', '返回修改'])
  await taps('确认提交')
  await reads(['申请中', `￥${yuan(byCard)}`])
  await app.world.act('issueInvoices')
  // The list still says 申请中 from before the invoice was issued; the page behind it must show the
  // new state.
  await taps('申请中')
  await reads(['已开票'], ['发票抬头', '周念初', '开票金额', yuan(byCard)])
})
