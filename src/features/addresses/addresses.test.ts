import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { loseAnswer } from '../../../tests/loseAnswer'
import type { Outcome, PlacePosition, Position } from '../../device'
import { browserDevice } from '../../device/browser'
import { heldAddress, pickAddress } from '../../domain/user/address'

const book = 'packagePageA/pages/my/address/address-list'
const editor = 'packagePageA/pages/my/address/address-edit'
const checkout = 'otherPages/pages/setting/vip-setting'

async function openPicker(addressId: number) {
  const app = await openApp({ at: checkout, signedIn: true })
  const renovateOrder = vi.fn()
  pickAddress(addressId, renovateOrder)
  await app.sees('林国栋')
  return { app, renovateOrder }
}

const openEditor = (more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ at: editor, query: { type: 'add' }, signedIn: true, ...more })

test('the last default address comes first', async () => {
  const data = [0, 1, '1'].map((is_default, id) => ({ id, contact: `收货人${id}`, is_default }))
  const app = await openApp({ at: book, signedIn: true, answers: { 'useraddress/lists': { data } } })
  await app.sees('收货人0')
  expect(app.findAll(/^收货人/).map((row) => row.textContent)).toEqual(['收货人2', '收货人0', '收货人1'])
})

test('a checkout hears nothing until the user picks', async () => {
  const { app, renovateOrder } = await openPicker(502)
  await app.tap('林国栋')
  await app.isAt(checkout)
  expect(renovateOrder).toHaveBeenCalledExactlyOnceWith({
    addressId: '503',
    psAddress: '浙江省宁波市海曙区柳汀街118号月湖花园12幢302室',
    userInfo: { carrier_name: '林国栋', carrier_mobile: '13905740218' },
  })
})

test('a checkout follows its address through an edit, and loses it when it is deleted', async () => {
  const { app, renovateOrder } = await openPicker(502)
  await app.tap('编辑')
  await app.type('街道、小区、楼栋、门牌号', '学院路77号')
  await app.tap('保存地址')
  await app.sees('浙江省杭州市西湖区学院路77号')
  expect(renovateOrder.mock.calls).toMatchObject([[{ addressId: '502', psAddress: '浙江省杭州市西湖区学院路77号' }]])
  expect(await app.world.calls('useraddress/update')).toMatchObject([{ id: '502', is_default: '1', street: '' }])

  await app.tap('编辑')
  await app.tap('删除')
  await app.world.answer('useraddress/del', { code: 0, msg: '请稍后再试' }, { times: 1 })
  await app.tap('确定')
  await app.sees('请稍后再试')
  await app.tap('确定')
  await expect.poll(() => renovateOrder).toHaveBeenLastCalledWith(heldAddress())
  expect(app.path).toBe(book)
})

test('a place that was searched for gives all of its address or nothing, and is saved once', async () => {
  let isDown = true
  const here = async (at?: Position) =>
    at && isDown ? { ok: false as const, reason: 'offline' as const } : browserDevice.place.here(at)
  const app = await openEditor({ device: { place: { here } } })
  await app.sees('浙江省 杭州市 西湖区')
  await app.tap('定位')
  await app.sees('西湖区杨公堤')
  await app.type('根据定位获取附近地址', '星光大道')
  await app.misses('西湖区杨公堤')
  await app.tap(/^滨江区江南大道/)
  await app.sees(/^没能查到/)
  await app.sees('浙江省 杭州市 西湖区')
  expect(await app.sees('街道、小区、楼栋、门牌号')).toHaveProperty('value', '')
  isDown = false
  await app.tap(/^滨江区江南大道/)
  await app.sees('浙江省 杭州市 滨江区')
  await app.type('请填写收货人姓名', '周念初')
  await app.type('请填写收货手机号码', '+86 138 0000 ０００3')
  const save = await app.sees('保存地址')
  save.click()
  save.click()
  await app.sees('添加成功')
  expect(await app.world.calls('useraddress/add')).toMatchObject([
    {
      address: '江南大道228号星光大道',
      telephone: '13800000003',
      district_id: '330108',
      longitude: '120.210862',
      latitude: '30.208126',
    },
  ])
})

type App = Awaited<ReturnType<typeof openApp>>
test.each([
  [
    'keeps its position in its region',
    (app: App) => app.type('街道、小区、楼栋、门牌号', '柳汀街118号2幢'),
    '121.541209',
  ],
  [
    'has none in another city',
    async (app: App) => {
      for (const text of ['宁波市', '温州市', '确定']) await app.tap(text)
    },
    '',
  ],
])('an address far from the phone %s', async (_, edit, longitude) => {
  const app = await openEditor({ query: { type: 'edit', id: 503 } })
  await app.sees('浙江省 宁波市 海曙区')
  await app.rests()
  await edit(app)
  await app.tap('保存地址')
  await expect.poll(() => app.world.calls('useraddress/update')).toMatchObject([{ id: '503', longitude }])
})

test('without a position the form says what is missing, the region first', async () => {
  const app = await openEditor({ phone: { refused: ['location'] } })
  const refuses = async (message: string) => {
    await app.tap('保存地址')
    await app.sees(message)
  }
  await refuses('请选择详细地址')
  await app.tap('省、市、区')
  await app.tap('宁波市')
  await app.tap('确定')
  await app.sees('浙江省 宁波市 海曙区')
  await refuses('请填写联系人')
  await app.type('请填写收货人姓名', '周念初')
  await app.type('请填写收货手机号码', '13800')
  await refuses('请输入正确的手机号')
  await app.type('请填写收货手机号码', '13800000003')
  await refuses('请填写详细地址')
  expect(await app.world.calls('useraddress/add')).toEqual([])
})

const at = (citycode: string): Outcome<PlacePosition> => ({
  ok: true,
  value: {
    lng: 1,
    lat: 2,
    name: '',
    address: { province: '浙江省', city: '', citycode, adcode: '', district: '西湖区' },
  },
})

test('a position in a city that the tree lacks gives no whole region', async () => {
  const app = await openEditor({ device: { place: { here: async () => at('0999') } } })
  await app.sees(/^浙江省$/)
  await app.tap('保存地址')
  await app.sees('请选择详细地址')
})

test("a late position leaves the user's choice alone", async () => {
  let arrive!: (found: Outcome<PlacePosition>) => void
  const app = await openEditor({ device: { place: { here: () => new Promise((resolve) => (arrive = resolve)) } } })
  await app.tap('省、市、区')
  await app.tap('宁波市')
  await app.tap('确定')
  arrive(at('0571'))
  await app.tap('保存地址')
  await app.sees('浙江省 宁波市 海曙区')
})

test('the wheels can turn to a city without districts', async () => {
  const app = await openEditor()
  await app.tap('浙江省')
  await app.tap('江苏省')
  await app.sees('南京市')
  await app.tap('确定')
  await app.sees(/江苏省.?南京市/)
})

test('an address whose answer was lost is not added again, but takes what was changed since', async () => {
  const app = await openEditor()
  await app.sees('浙江省 杭州市 西湖区')
  await app.type('请填写收货人姓名', '周念初')
  await app.type('请填写收货手机号码', '13800000003')
  await app.type('街道、小区、楼栋、门牌号', '学院路77号')
  loseAnswer('useraddress/add')
  loseAnswer('useraddress/lists')
  await app.tap('保存地址')
  await app.sees('您的网络异常！')
  await app.rests()
  await app.type('街道、小区、楼栋、门牌号', '学院路78号')
  await app.tap('保存地址')
  await expect.poll(() => app.world.calls('useraddress/update')).toMatchObject([{ address: '学院路78号' }])
  expect(await app.world.calls('useraddress/add')).toHaveLength(1)
})

test('a checkout hears of an edit whose answer was lost', async () => {
  const { app, renovateOrder } = await openPicker(502)
  await app.tap('编辑')
  await app.type('街道、小区、楼栋、门牌号', '学院路77号')
  loseAnswer('useraddress/update')
  await app.tap('保存地址')
  await app.sees('您的网络异常！')
  await app.back()
  await app.sees('浙江省杭州市西湖区学院路77号')
  expect(renovateOrder.mock.calls).toMatchObject([[{ addressId: '502', psAddress: '浙江省杭州市西湖区学院路77号' }]])
})
