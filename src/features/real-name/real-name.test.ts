/*
 * Fills in the ID form as somebody unverified, with photos optional or required, and as somebody
 * verified who adds photos later. `pick` supplies a generated picture and taps a tile; the tests
 * then wait for the notice that belongs to that photo, since upload and check run in the
 * background.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { navigateTo } from '../../engine/stack'

const form = 'otherPages/pages/setting/realAuthentication'
const info = 'otherPages/pages/setting/realAuthentication-info'
const wallet = 'otherPages/pages/setting/lianlianH5WebView'
const unverified = { stored: { token: 'token-achu' }, settings: { H5_BASE_URL: '' } }

type App = Awaited<ReturnType<typeof openApp>>

async function pick(app: App, tile: string) {
  const canvas = new OffscreenCanvas(16, 10)
  // Nothing is drawn, but a browser can refuse `convertToBlob` on a canvas that has never had a
  // context.
  canvas.getContext('2d')
  // The file has to be ready before the tap that asks for one.
  app.picks(new File([await canvas.convertToBlob()], 'card.png', { type: 'image/png' }))
  await app.tap(tile)
}

test('a name and a number are enough where photos are optional, and lead to the first password', async () => {
  const app = await openApp({ at: form, query: { data: { cardImg: '选填' } }, ...unverified })
  await app.tap('保存')
  await app.sees('请输入姓名')
  await app.type('请输入您的真实姓名', '周念初')
  // The birth date in this number is 1999-13-14, and there is no month 13. The number typed next
  // has month 02 and a small x, which must be accepted.
  await app.type('请输入身份证号，将加密处理', '33010819991314062X')
  await app.tap('保存')
  await app.sees('身份证号码不正确')
  await app.misses('33010819991314062X')
  await app.type('请输入身份证号，将加密处理', '33010819990214062x')
  await app.tap('保存')
  await app.isAt(wallet)
  // The wallet is alone on the stack, so going back cannot reopen the form.
  expect([app.stack, app.query]).toEqual([[wallet], { from: 'setPd' }])
  expect((await app.world.calls('user/saveCertification'))[0]).not.toHaveProperty('face_url')
})

test('required photos are insisted on, and saving waits for their check', async () => {
  const app = await openApp({ at: form, ...unverified })
  // An answer without an address counts as a failed upload; `times: 1` lets the second try
  // through.
  await app.world.answer('file/formImage', {}, { times: 1 })
  await pick(app, '上传身份证国徽面')
  await app.sees('上传失败')
  await pick(app, '上传身份证国徽面')
  await expect.poll(() => app.world.calls('user/checkImageIdCard')).toHaveLength(1)
  await app.tap('保存')
  await app.sees('请选择身份证照片')

  // The photo counts as chosen once it is uploaded, while its check takes another 400 ms. The
  // click on 保存 falls into that gap and has to wait for the check.
  await app.world.override('user/checkImageIdCard', { delay: 400 })
  await pick(app, '上传身份证人像面')
  await app.sees('已选择身份证人像面')
  ;(await app.sees('保存')).click()
  await app.isAt(wallet)
  // No name was typed in this test: it was filled in from what the check read on the portrait
  // side.
  expect(await app.world.calls('user/saveCertification')).toMatchObject([
    { id_name: '周念初', face_url: expect.stringMatching(/uploads\/2\?x-oss-process=image\/resize,h_500,m_lfit$/) },
  ])
})

test('somebody with a password goes back to what asked for the photos', async () => {
  const app = await openApp({ at: info, signedIn: true })
  navigateTo(form)
  await pick(app, '上传身份证人像面')
  await app.sees('已选择身份证人像面')
  await pick(app, '上传身份证国徽面')
  await app.sees('已选择身份证国徽面')
  await app.tap('保存')
  await app.isAt(info)
})

test("somebody verified adds photos of their own card, not of another's", async () => {
  const app = await openApp({ at: info, signedIn: true })
  await app.sees('3****************8')
  await app.tap('未上传')
  await pick(app, '上传身份证国徽面')
  await app.sees('已选择身份证国徽面')
  // The start of the card number must show up neither in the address nor in the history state.
  expect(location.href + JSON.stringify(history.state)).not.toContain('330106')
  // A portrait of another's card also drops the back photo accepted before, which is why both
  // sides are taken again below.
  await app.world.act('idPhoto', { sees: 'other' })
  await pick(app, '上传身份证人像面')
  await app.sees('照片不清晰或身份证件不正确')
  await app.misses(/^已选择/)

  await app.world.act('idPhoto', { sees: 'own' })
  await pick(app, '上传身份证人像面')
  await app.sees('已选择身份证人像面')
  await pick(app, '上传身份证国徽面')
  await app.sees('已选择身份证国徽面')
  await app.tap('保存')
  await app.isAt(info)
  await app.sees('已上传')
})
