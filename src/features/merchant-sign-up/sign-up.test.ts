/*
 * Takes the merchant sign-up form from its poster to the registered shop, and through numbers that
 * are refused, unproved or can't be checked. `fillIn` completes the form by calling `choose` once
 * for each of the three choosers, whose order matters because each list depends on the choice
 * before it. The platform's recorded calls then show what was sent, and how often.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'

type App = Awaited<ReturnType<typeof openApp>>
const form = 'page_other/pages/tenants/index'

/** A sheet opens with its first entry marked. */
async function choose(app: App, chooser: string, option: string) {
  await app.tap(chooser)
  // An entry that is marked already is left alone, and just confirmed.
  if ((await app.sees(option)).ariaChecked !== 'true') await app.tap(option)
  await app.tap('确定')
  // The sheet must be gone, or the next call could tap the old sheet's button.
  await app.misses('确定')
}

async function fillIn(app: App) {
  await app.type('请输入店铺名称', '小满的店')
  // A chosen value replaces its "请选择", so the same words lead to the next chooser each time.
  for (const option of ['本地门店', '美食餐饮', '咖啡茶饮']) await choose(app, '请选择', option)
}

test('a shop is registered under the user’s own number, from the poster to the my tab', async () => {
  const app = await openApp({ at: 'page_other/pages/tenants/guidePage', signedIn: true })
  await app.tap('立即入驻')
  await app.sees('138****0001')
  await app.tap('请选择', 1)
  await app.sees('请先选择店铺类型')
  // The form is still empty here. The list of calls below holds one entry, so this tap sent
  // nothing.
  await app.tap('注册店铺')
  await fillIn(app)
  await app.tap('注册店铺')
  await app.sees('账户名称：13800000001')
  expect(await app.world.calls('shopApply/shopSettled')).toMatchObject([
    { name: '小满的店', shop_type: '1', cid: '100', cid_two: '104' },
  ])
  await app.tap('关闭')
  await expect.poll(() => app.stack).toEqual(['pages/my/index'])
})

test('a refused number locks the form, and another is proved by its code', async () => {
  const answers = { 'user/info': { data: { mobile: 13800000002 } } }
  const app = await openApp({ at: form, signedIn: true, answers })
  await app.sees('该手机号已入驻成为商家，请更换手机号')
  await app.tap('请选择')
  await app.misses('确定')

  await app.tap('更换手机号>')
  await app.type('请输入手机号码', '13800000002')
  // The form's toast has the same words.
  await app.misses('该手机号已入驻')
  await app.tap('获取校验码')
  await app.sees('该手机号已入驻')
  await app.misses('重新获取校验码')
  await app.type('请输入手机号码', '13900001234')
  await app.tap('获取校验码')
  await app.sees('秒后可重新发送')
  // The refused number asked for a code as well, but only the second one led to a message.
  expect(await app.world.calls('sms/send')).toMatchObject([{ mobile: '13900001234', key: 'SJSQYZ' }])
  await app.type('短信校验码', await app.world.act<string>('smsCode'))
  await app.tap('确定')
  await app.sees('139****1234')
  await fillIn(app)
  await app.tap('注册店铺')
  await app.sees('账户名称：13900001234')
})

test('an expired sign-in is no verdict on the number', async () => {
  const app = await openApp({ at: form, signedIn: true, answers: { 'shopApply/checkShopAccount': { code: 401 } } })
  await app.isAt('otherPages/pages/login/index')
  // Back on the form, the guest is offered a sign-in instead of being told that the number is
  // taken.
  await app.back()
  await app.sees('去登录')
})

test('a number that only a link names isn’t accepted', async () => {
  // The number is in the query, but no code has proved it in this app.
  const app = await openApp({ at: form, query: { data: { phone: '13900001234' } }, signedIn: true })
  await fillIn(app)
  await app.tap('注册店铺')
  await app.sees('请先验证入驻手机号')
})

test('another store type empties the categories, even of the same code, and a lost list is asked for again', async () => {
  const app = await openApp({ at: form, signedIn: true })
  await fillIn(app)
  await app.tap('本地门店')
  // Confirming the type that is already chosen keeps the categories; only a different one empties
  // them.
  await app.tap('确定')
  await app.misses('确定')
  await app.sees('咖啡茶饮')

  await app.world.answer('shopApply/selectShopCategory', { code: 0, msg: '类目加载失败' }, { times: 1 })
  await choose(app, '本地门店', '连锁门店')
  await app.sees('类目加载失败')
  await app.misses(/美食餐饮|咖啡茶饮/)
  // Opening the chooser asks again for the list that failed, and the single refusal is used up by
  // now.
  await choose(app, '请选择', '休闲娱乐')
  await choose(app, '请选择', '亲子乐园')
  await app.tap('注册店铺')
  await app.sees('店铺注册成功!')
  expect(await app.world.calls('shopApply/shopSettled')).toMatchObject([{ shop_type: '2', cid: '200' }])
})
