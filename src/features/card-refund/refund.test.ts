import { expect, test } from 'vitest'
import { page as browser } from 'vitest/browser'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer } from '../../../tests/loseAnswer'
import { typeDigits, typeWalletPassword } from '../../../tests/wallet'
import { navigateTo } from '../../engine/stack'
import { saveBankAccount } from './api'

const list = 'packagePageA/pages/my/club-card/club-card-list'
const photo = new File(['<svg xmlns="http://www.w3.org/2000/svg"/>'], 'a.svg', { type: 'image/svg+xml' })

async function askForRefund(shop: string) {
  const app = await openApp({ at: list, signedIn: true })
  await app.tap(shop)
  await app.tap('申请退卡')
  await app.tap('请选择退卡原因')
  await app.tap('对服务不满意')
  return app
}

/** The supervised card holds 126.50, and its refund is to go to Alipay. */
async function nameAlipay() {
  const app = await askForRefund('湖畔小笼馆')
  await app.tap('已与商家协商，申请退款')
  await app.sees('请先绑定银行卡或支付宝账号')
  await app.tap('去设置')
  await app.sees('退到支付宝')
  await app.type('支付宝账号', '13800000001')
  await app.type('支付宝账号对应姓名', '林小满')
  await app.tap('提交')
  await app.sees('138 **** 001')
  return app
}

async function askMerchant() {
  const app = await nameAlipay()
  await app.tap('已与商家协商，申请退款')
  await app.sees('商家将在3个工作日内处理')
  return app
}

test("a photo that an expired sign-in keeps from a wallet page opens no sign-in there, as that page can't take it", async () => {
  const at = 'packagePageA/pages/my/club-card/cancelCard/bindCard'
  const answers = { 'file/formImage': { code: 401 } }
  const app = await openApp({ at, query: { data: { token: 'token-xiaoman' } }, signedIn: true, answers })
  app.picks(photo)
  await app.tap('识别银行卡')
  await app.sees('图片上传失败，请重试')
  await app.misses('图片上传失败，请重试')
  await app.isAt(at)
})

test('the wallet pays a card out to the bank card that is bound on the way', async () => {
  const app = await askForRefund('龙井人家')
  await app.tap('申请退款')
  await app.sees('请先绑定银行卡')

  // The binding page by itself: the frame around it is the wallet's.
  navigateTo('packagePageA/pages/my/club-card/cancelCard/bindCard', { data: { token: 'token-xiaoman' } })
  await app.sees('林小满')
  app.picks(photo)
  await app.tap('识别银行卡')
  await app.sees('招商银行')
  await app.world.answer('user/bankCardSpot', { data: { bankcard: '62148357' } })
  app.picks(photo)
  await app.tap('识别银行卡')
  await app.type('62148357', '6214835712098836')
  await app.sees('招商银行')
  await app.world.answer('user/bankCardSpot', {})
  app.picks(photo)
  await app.tap('识别银行卡')
  await app.sees('未能识别银行卡，请手动输入')
  await app.tap('保存')
  await app.sees('请输入会员卡支付密码')
  await app.tap('会员卡支付密码')
  await typeDigits(app)
  await app.tap('保存')
  await app.sees('138****0001')
  await app.type('短信校验码', await app.world.act('smsCode'))
  await app.tap('提交')
  await app.sees('6214 **** **** 836')
  const [{ bank_json = '' } = {}] = await app.world.calls('user/refundCardAccount')
  expect(JSON.parse(bank_json)).not.toHaveProperty('bank_list')

  await app.tap('申请退款')
  await typeWalletPassword(app)
  await app.isAt('packagePageA/pages/my/club-card/cancelCard/detail')
  // 860.00 less the gift of 100.00 and a fee of 7.60.
  await app.sees('￥752.40')
  await app.world.act('cardRefundStep')
  await app.world.act('cardRefundStep')
  await app.back()
  await app.tap('使用明细')
  await app.sees('￥0.00')
  await app.tap('退卡')
  await app.sees('退款已到账')
})

test('a wrong code is refused, also for the bank card that is bound already', async () => {
  const app = await openApp({ at: list, signedIn: true })
  const bank = { bank_name: '招商银行', bankcard: '6214835712098836', bank_abbreviation: 'CMB', logo: '', type: '' }
  await saveBankAccount(bank)
  navigateTo('packagePageA/pages/my/club-card/cancelCard/bindCard', { data: { token: 'token-xiaoman' } })
  await app.tap(/^会员卡支付密码$/)
  await typeDigits(app)
  await app.tap('保存')
  await app.type('短信校验码', '000000')
  await app.tap('提交')
  await app.sees('验证码错误或已失效')
})

test('on a short screen the secure keyboard leaves the password in sight', async () => {
  await browser.viewport(390, 664)
  try {
    const at = 'packagePageA/pages/my/club-card/cancelCard/bindCard'
    const app = await openApp({ at, query: { data: { token: 'token-xiaoman' } }, signedIn: true })
    await app.tap(/^会员卡支付密码$/)
    const keys = await app.sees('安全键盘')
    const cells = await app.sees('已输入0位')
    const isAbove = () => cells.getBoundingClientRect().bottom <= keys.getBoundingClientRect().top
    await expect.poll(isAbove).toBe(true)
  } finally {
    await browser.viewport(390, 844)
  }
})

test('a merchant pays a supervised card back; the user complains, then confirms', async () => {
  const app = await askMerchant()
  await app.world.act('cardRefundStep')
  await app.back()
  await app.sees('退款金额')
  await app.tap('申请退卡')
  await app.tap('申请售后')
  await app.type('收款数额不对？未收到款项？这里填写您的问题？', '支付宝里没有查到这一笔退款')
  await app.back()
  await app.misses('上传凭证')
  await app.tap('申请售后')
  app.picks(photo)
  await app.tap('上传凭证')
  await app.sees('删除照片1')
  await app.world.answer('file/formImage', {}, { times: 1 })
  await app.tap('提交')
  await app.sees('图片上传失败，请重试')
  await app.world.answer('file/formImage', { data: { uri: 'https://a.example/uploads/1', base_uri: 'uploads/1' } })
  await app.tap('提交')
  await app.sees('售后处理中')
  expect(await app.world.calls('user/cardFeedback')).toMatchObject([{ img_list: '["uploads/1"]' }])

  await app.tap('确定收款')
  await app.tap('确定')
  await app.sees('查看商家打款凭证')
  expect(await app.world.act('books')).toMatchObject({ cards: '1160.00' })

  await app.back()
  await app.tap('使用明细')
  await app.tap('退卡')
  await app.sees('138 **** 0001')
})

test('a request that never arrived isn’t taken for the refund before it', async () => {
  const app = await nameAlipay()
  const done = { status: 1 }
  const earlier = { data: { step1: done, step2: done, step3: done, step4: done } }
  await app.world.answer('card/offlineRefundCardProgress', earlier, { times: 1 })
  await app.world.override('card/applyRefundCard', { status: 504, body: 'Gateway Timeout', times: 1 })
  await app.tap('已与商家协商，申请退款')
  await app.sees('您的网络异常！')
  await app.rests()
  await app.tap('已与商家协商，申请退款')
  await app.sees('商家将在3个工作日内处理')
  expect(await app.world.calls('card/applyRefundCard')).toHaveLength(2)
})

test('a refund that the merchant refuses is cancelled, and the money is usable again', async () => {
  const app = await askMerchant()
  await app.world.act('cardRefundStep', { step: 'refuse', reason: '请到店核对' })
  await app.back()
  await app.sees('退款金额')
  await app.tap('申请退卡')
  await app.sees('原因：请到店核对')
  loseAnswer('card/cancelRefundCard')
  await app.tap('取消申请')
  await app.isAt(list)
  expect(await app.world.act('books')).toMatchObject({ cards: '1286.50' })
})

test('an account that was replaced is never sent, however late its successor is known', async () => {
  const app = await askForRefund('湖畔小笼馆')
  async function save(account: string) {
    await app.tap('去设置')
    await app.type('支付宝账号', account)
    await app.type('支付宝账号对应姓名', '林小满')
    await app.tap('提交')
  }
  const letThrough = holdBack('user/saveAlipayInfo')
  await save('13800000001')
  await app.back()
  await app.sees('请绑定银行卡或支付宝')
  letThrough()
  await app.sees('138 **** 001')

  const goOn = holdBack('user/saveAlipayInfo')
  await save('13900000002')
  await app.world.answer('card/userRefundCardView', { code: 0, msg: '系统繁忙' })
  goOn()
  await app.sees('系统繁忙')
  await app.world.override('card/userRefundCardView', {})
  await app.tap('已与商家协商，申请退款')
  await app.sees('139 **** 002')
  expect(await app.world.calls('card/applyRefundCard')).toEqual([])
})

test('the account on screen is the one sent, and another bank drops the old one’s code', async () => {
  const data = {
    supervision_platform: '1',
    refund_msg_list: [{ id: 4, reason: '搬家' }],
    refund_account: { id: 7, bank_name: '杭州银行', bankcard: '6230613571002846519' },
    ali_account: {},
  }
  const info = { user_name: '林小满', bankcard: '62220212', bank_name: '工商银行', bank_abbreviation: 'ICBC' }
  const app = await openApp({
    at: 'packagePageA/pages/my/club-card/cancelCard/index',
    signedIn: true,
    answers: {
      'card/userRefundCardView': { data },
      'user/userBankInfo': { data: { ...info, bank_list: { 1: '宁波银行' } } },
    },
  })
  await app.tap('请选择退卡原因')
  await app.tap('搬家')
  await app.tap('已与商家协商，申请退款')
  await app.sees('会员卡不存在')
  expect(await app.world.calls('card/applyRefundCard')).toMatchObject([{ reason_id: '4', bankcard_id: '7' }])

  await app.tap('去设置')
  await app.tap('工商银行')
  await app.tap('宁波银行')
  await app.tap('提交')
  await app.sees('银行卡号不正确')
  expect((await app.world.calls('user/refundCardAccount'))[0]!.bank_json).toBe(
    '{"bank_name":"宁波银行","bankcard":"62220212","bank_abbreviation":"","logo":"","type":""}',
  )
})

test('the card shows a refund that was filed after the return to it', async () => {
  const app = await nameAlipay()
  const letThrough = holdBack('card/applyRefundCard')
  await app.tap('已与商家协商，申请退款')
  const asked = (await app.world.calls('card/cardDetails')).length
  await app.back()
  await expect.poll(() => app.world.calls('card/cardDetails')).toHaveLength(asked + 1)
  letThrough()
  await app.sees('退款中')
})

test('banks that have failed to come are asked for again from their sheet', async () => {
  const app = await askForRefund('湖畔小笼馆')
  await app.world.answer('user/userBankInfo', { code: 0, msg: '系统繁忙' }, { times: 1 })
  await app.tap('去设置')
  await app.tap('退到银行卡')
  await app.tap('请选择银行')
  await app.tap('重新加载')
  await app.sees('招商银行')
})
