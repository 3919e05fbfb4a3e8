import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { holdBack } from '../../../../tests/holdBack'
import { setInFront } from '../../../engine/stack'
import { myRequest } from '../../../platform/request'

type App = Awaited<ReturnType<typeof openApp>>
const orders = 'otherPages/pages/order/index'
const taken = async (app: App) => (await app.world.act<{ taken: string[] }>('books')).taken

const openElectricity = (answers = {}) => openApp({ at: 'otherPages/pages/investDF/index', signedIn: true, answers })

test('electricity at the second company: holder asked, paid by Alipay, and listed', async () => {
  const app = await openElectricity()
  await app.tap('南方电网')
  await app.tap('200元')
  await app.type('请输入户号', '660012345')
  await app.type('含X,例:123456或123456X', '12345')
  await app.tap('立即充值')
  await app.sees('请输入身份证后六位')
  await app.type('含X,例:123456或123456X', '12345X')

  // A look at another page loads anew, and changes nothing that was entered.
  await app.tap('订单')
  await app.sees('筛选')
  await app.back()
  await expect.poll(() => app.world.calls('wikeyun/product')).toHaveLength(2)

  await app.tap('立即充值')
  await app.sees('-￥3.00')
  await app.tap('去支付')
  await app.tap('支付宝支付')
  await app.tap('立即充值', 1)
  await app.tap('确认付款')
  await app.isAt(orders)
  await app.sees('充值户号: 660012345')
  expect(await app.world.calls('wikeyun/create')).toMatchObject([
    { type: '1', paytype: '0', livepay_id: '202', user_ext: '12345X', province: '浙江省', city: '杭州市' },
  ])
  expect(await taken(app)).toEqual(['alipay 197.00'])
})

test('each company has its own saved account', async () => {
  const company = (id: number, cardinfo: object) => ({ id, name: `公司${id}`, types: [1], cardinfo })
  const data = [
    company(1, { card_num: '111111111', province: '浙江省', city: '宁波市' }),
    company(2, { card_num: '222222222', province: '广东省', city: '广州市', user_ext: '12345X' }),
  ]
  const app = await openElectricity({ 'wikeyun/product': { data } })
  await app.sees('111111111')
  await app.tap('公司2')
  for (const text of ['222222222', '12345X', '广州市']) await app.sees(text)
})

test('only a product on screen is ordered', async () => {
  const pro = [
    { id: 8, type: 3, name: '别的', price: 1, faceprice: 1 },
    { id: 9, type: '1', name: '慢的', price: 99.7, faceprice: '100.1' },
  ]
  const app = await openElectricity({ 'wikeyun/product': { data: [{ id: 1, types: [1, 2], pro, cardinfo: [] }] } })
  await app.sees('杭州市')
  await app.tap('立即充值')
  await app.tap('快充')
  await app.type('请输入户号', '660012345')
  await app.tap('立即充值')
  await expect.poll(() => app.findAll('暂无可充值的产品')).toHaveLength(2)

  await app.tap('慢充')
  await app.tap('立即充值')
  await app.sees('-￥0.40')
  await app.tap('去支付')
  await app.sees('产品不存在')
  const [order] = await app.world.calls('wikeyun/create')
  expect(order).toMatchObject({ livepay_id: '9', type: '0' })
  expect(order).not.toHaveProperty('user_ext')
})

test('an order that is late isn’t paid under the confirmation of another account', async () => {
  const app = await openElectricity()
  await app.type('请输入户号', '111111111')
  await app.tap('立即充值')
  const release = holdBack('wikeyun/create')
  await app.tap('去支付')
  await app.tap('返回修改')
  await app.type('111111111', '222222222')
  await app.tap('立即充值')
  await app.sees('加载中')
  release()
  await app.misses('加载中')
  await app.misses('选择支付方式')
})

async function openPhone(number: string) {
  const app = await openApp({ at: 'page_other/pages/recharge/index', signedIn: true })
  await app.tap('请输入手机号码')
  await key(app, number)
  return app
}

async function key(app: App, keys: Iterable<string>) {
  for (const one of keys) (await app.sees(one)).click()
}

test('a phone is topped up through the mini program', async () => {
  const app = await openPhone('186000')
  const pro = { slow: [{ price: '90.00', faceprice: 100, paytype: 1 }] }
  await app.world.answer('chengyang/product', { data: { pro } }, { times: 1 })
  await key(app, '003219')
  await app.sees('186  0000  0321')
  await app.tap('完成')
  await app.tap('￥90.00')
  // The price has gone up by the time that the app is taken out again.
  setInFront(false)
  setInFront(true)
  await app.sees('￥96.00')
  await app.tap('立即充值')
  await app.tap('去支付')
  await app.tap('确认支付')
  await app.tap('返回"LumiqAPP"')
  await app.isAt(orders)
  await app.sees('联通话费100元')
  expect(await taken(app)).toEqual(['wechat 96.00'])
})

/** Up to Alipay's own page. */
async function payByAlipay(): Promise<App> {
  const app = await openPhone('13800000001')
  await app.sees('￥95.00')
  await app.tap('完成')
  await app.tap('立即充值')
  await app.tap('支付宝支付')
  await app.tap('去支付')
  return app
}

test('an unpaid order is paid again only for the same product, and not once it is cancelled', async () => {
  const app = await openPhone('13800000001')
  await app.sees('￥95.00')
  await app.tap('完成')
  await app.tap('立即充值')
  await app.tap('支付宝支付')
  for (let time = 0; time < 2; time++) {
    await app.tap('去支付')
    await app.tap('取消')
    await app.sees('订单未支付')
    await app.misses('订单未支付')
  }
  expect(await app.world.calls('chengyang/create')).toHaveLength(1)

  await app.tap('返回修改')
  await app.tap(/^138 +0000 +0001$/)
  await key(app, ['删除', '2'])
  await app.tap('完成')
  await app.tap('立即充值')
  await app.tap('去支付')
  await app.tap('取消')
  expect((await app.world.calls('chengyang/create')).map(({ mobile }) => mobile)).toEqual([
    '13800000001',
    '13800000002',
  ])

  await app.tap('返回修改')
  await app.tap('订单')
  await app.tap('取消订单')
  await expect.poll(() => app.world.calls('out/orders')).toHaveLength(2)
  await app.back()
  await app.tap('立即充值')
  await app.tap('去支付')
  await app.tap('取消')
  expect(await app.world.calls('chengyang/create')).toHaveLength(3)

  await app.tap('返回修改')
  await app.tap('订单')
  await app.tap('立即支付')
  await app.tap('支付宝支付')
  await app.tap('立即支付')
  await app.tap('确认付款')
  await app.sees('查看订单详情')
  await app.back()
  await app.back()
  await app.rests()
  expect(app.find('支付成功')).toBeUndefined()

  await app.tap('￥95.00')
  await app.tap('立即充值')
  await app.tap('去支付')
  await app.tap('确认付款')
  await expect.poll(() => taken(app)).toEqual(['alipay 49.80', 'alipay 95.00'])
})

test('an order gives way to a new one only when the server calls it closed', async () => {
  const app = await payByAlipay()
  await app.tap('取消')
  await app.sees('订单未支付')

  await app.world.answer('order/getPayWay', { code: 0, msg: '系统繁忙' }, { times: 1 })
  await app.tap('去支付')
  await app.tap('取消')
  await app.sees('订单未支付')
  expect(await app.world.calls('chengyang/create')).toHaveLength(1)

  const [started] = await app.world.calls('pay/unifiedpay')
  await myRequest({ url: 'chengyang/cancel', method: 'POST', data: { id: started!.order_id } })

  await app.tap('去支付')
  await app.tap('确认付款')
  await expect.poll(() => taken(app)).toEqual(['alipay 49.80'])
})

test('a number whose lookup failed is not bought with the operator of the one before', async () => {
  const app = await openPhone('1380000')
  await app.sees('归属地：浙江 移动')
  await app.world.answer('chengyang/nature', { code: 0, msg: '查询失败' }, { times: 2 })
  await key(app, [...Array<string>(6).fill('删除'), ...'860000'])
  await app.sees('查询失败')
  await key(app, '0321')
  await app.tap('完成')
  await app.tap('立即充值')
  await app.sees('请输入正确的电话号码')
  await app.world.answer('chengyang/create', { code: 0, msg: '暂停充值' })

  await app.tap('立即充值')
  await app.tap('去支付')
  await expect.poll(() => app.world.calls('chengyang/create')).toMatchObject([{ code_name: 'lt', id: '1200' }])
})

test('an operator without products isn’t sold those that were on screen before', async () => {
  const app = await openPhone('138000')
  await app.world.answer('chengyang/product', { data: { plat: {}, pro: [] } })
  await key(app, '00001')
  await app.sees('暂无可充值的产品')
})

test.each([false, true])('a late lookup keeps the amount chosen meanwhile (tapped on: %s)', async (tapsOn) => {
  const app = await openPhone('138000')
  const release = holdBack('chengyang/nature')
  await key(app, '00001')
  await app.tap('完成')
  await app.tap('100元')
  if (tapsOn) await app.tap('立即充值')
  await app.tap('200元')
  release()
  await app.sees('￥95.00')
  if (!tapsOn) await app.tap('立即充值')
  await app.tap('去支付')
  await app.sees('¥199.20')
})

test('a tap on paying while the last payment is being confirmed orders nothing more', async () => {
  const app = await payByAlipay()
  const [confirm, goOn] = [holdBack('lianlian/payQuery'), holdBack('order/getPayWay')]
  await app.tap('确认付款')
  await app.misses('确认付款')
  await app.tap('去支付')
  confirm()
  await app.misses('去支付')
  goOn()
  await app.isAt(orders)
  expect(await app.world.calls('chengyang/create')).toHaveLength(1)
})

test('an order that was called paid after the return isn’t paid again', async () => {
  const app = await payByAlipay()
  await app.world.answer('lianlian/payQuery', { code: 0, msg: '系统繁忙' })
  await app.tap('确认付款')
  await app.sees('系统繁忙')
  await app.world.answer('lianlian/payQuery', {})
  // The news may lie over it by now.
  ;(await app.sees('去支付')).click()
  await app.isAt(orders)
  expect(await app.world.calls('pay/unifiedpay')).toHaveLength(1)
})
