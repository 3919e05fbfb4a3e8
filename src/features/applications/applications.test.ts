/*
 * Fills in both application forms in a browser and checks what reaches the server. Each test first
 * submits too early to see the faults, then completes the form and compares the recorded calls.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../tests/app'

type App = Awaited<ReturnType<typeof openApp>>

async function fill(app: App) {
  await app.type('请输入姓名', '小满')
  await app.type('请输入手机号', '13800000001')
  await userEvent.fill(document.querySelector('textarea')!, '文三路90号')
}

test('a reservation sends its packages in the order of choosing, with their counts', async () => {
  const app = await openApp({ at: 'packagePageB/pages/collection/index' })
  // Too short on purpose; the one refused submit must also show the fault of the untouched
  // address.
  await app.type('请输入手机号', '12345')
  await app.tap('提交')
  await app.sees('手机号码不正确')
  await app.sees('请输入详细地址')
  await fill(app)
  await app.tap('提交')
  await app.sees('请选择套餐')

  // The second tap on 套餐1 drops it and the third adds it again, now behind 套餐2.
  for (const name of ['套餐1', '套餐2', '套餐1', '套餐1']) await app.tap(name)
  await app.tap('增加', 1)
  await app.tap('增加', 1)
  await app.sees('价值299.7元')
  await app.tap('单位')
  const submit = await app.sees('提交')
  // Two clicks with no wait between them must still make one request.
  submit.click()
  submit.click()
  await app.sees('预约成功')
  await app.isAt('pages/index/index')

  const sent = await app.world.calls('FormData/oneForm')
  // An array must match in length too, so a second call would fail here.
  expect(sent).toMatchObject([{ name: '小满', type: '1', city_id: '', regionCode: '' }])
  // The packages arrive as JSON text, with 套餐2 first and its count raised from 1 to 3.
  expect(JSON.parse(sent[0]!.meal!)).toMatchObject([
    { value: 2, num: 3, checked: true },
    { value: 1, num: 1 },
  ])
})

test('a delivery application needs its screenshot and a region', async () => {
  const app = await openApp({ at: 'packagePageB/pages/collection/other_index', signedIn: true })
  await fill(app)
  await app.tap('提交')
  await app.sees('请上传图片')

  app.picks(new File([await (await fetch('/favicon.svg')).blob()], 'order.svg', { type: 'image/svg+xml' }))
  await app.tap('上传照片')
  await app.sees('删除照片1')
  await app.tap('提交')
  await expect.poll(() => app.findAll('请选择地区')).toHaveLength(2)
  await app.tap('请选择地区')
  await app.tap('确定')
  await app.tap('提交')
  await app.sees('申请已提交')
  // The province id must have six digits, the last four being zeros.
  expect(await app.world.calls('FormData/twoForm')).toMatchObject([
    { model_number: 'LQ', images: expect.stringMatching(/^http/), province_id: expect.stringMatching(/^\d\d0000$/) },
  ])
})
