import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer } from '../../../tests/loseAnswer'
import { openLink } from '../../engine/stack'
import { faultOf } from './application'
import { enterprise, personal, titleEntries } from './titles'

const pages = 'page_other/pages/receipt/applyFor_invoice/'
const email = '请输入接收发票的电子邮箱账号'
const titleField = '抬头名称或极速开票六位代码'

const openCentre = () => openApp({ at: `${pages}invoice_center`, signedIn: true })
const openChoice = (index: number) => openApp({ at: `${pages}billing`, query: { index }, signedIn: true })

test('a company is looked up from the third character on, and saved as the one default', async () => {
  const app = await openCentre()
  await app.sees('林小满')
  await app.sees('已开票')
  await app.tap('查看全部', 1)
  await app.tap('添加新的抬头')
  await app.type(titleField, '杭州西溪')
  await app.tap('企业')
  await app.type(titleField, '杭州')
  await app.type(titleField, '杭州西')
  await app.tap('杭州西溪茶业有限公司')
  await app.sees('91330106MA27XT8K3D')
  expect(await app.world.calls('userinvoice/get_company_list')).toMatchObject([{ companyname: '杭州西' }])
  await app.tap('完成')

  await app.isAt(`${pages}invoice_center`)
  await expect.poll(() => app.find('默认')?.parentElement?.textContent).toContain('杭州西溪茶业有限公司')
  expect(await app.world.calls('userinvoice/add')).toMatchObject([
    { headertype: '1', is_default: '1', invoicetype: '0', address: '杭州市西湖区文三西路88号' },
  ])
})

test('a refused title keeps its entries, a personal one drops the company’s, and a deleted one goes', async () => {
  const app = await openCentre()
  await app.sees('林小满')
  await app.sees('已开票')
  await app.tap('查看全部', 1)
  await app.tap('编辑')
  await app.type('91330000MA2KD45Y8B', '123')
  await app.tap('完成')
  await app.sees('请填写正确的税号')
  await app.tap('个人或事业单位')
  await app.tap('设为默认抬头')
  await app.tap('完成')
  await app.isAt(`${pages}invoice_center`)
  const saved = (await app.world.calls('userinvoice/edit'))[1]
  expect(saved).toMatchObject({ header: '浙江青禾建筑设计股份有限公司', headertype: '0', is_default: '0' })
  expect(saved).not.toHaveProperty('taxid')

  await app.misses('默认')
  await app.tap('删除', 1)
  await app.sees('删除成功')
  await app.misses('林小满')
})

test('whoever declines to sign in isn’t asked again', async () => {
  const app = await openApp({ at: `${pages}invoice_center`, answers: { 'userinvoice/lists': {} } })
  await app.isAt('otherPages/pages/login/index')
  await app.back()
  await app.isAt(`${pages}invoice_center`)
  expect(await app.world.calls('userinvoice/getOrderInvoiceLists')).toHaveLength(1)
})

test('a title that is saved after its editor was left still comes into the list', async () => {
  const app = await openCentre()
  await app.sees('林小满')
  await app.sees('已开票')
  await app.tap('查看全部', 1)
  await app.tap('添加新的抬头')
  await app.type(titleField, '陈立夏')
  const release = holdBack('userinvoice/add')
  await app.tap('完成')
  await app.back()
  await expect.poll(() => app.world.calls('userinvoice/lists')).toHaveLength(2)
  release()
  await app.sees('陈立夏')
})

test('mall orders are invoiced together, by the dates they were listed for, and followed until issued', async () => {
  const app = await openChoice(0)
  await app.sees('￥476.00')
  const { start_time, end_time } = (await app.world.calls('order/get_invoice_amount'))[0]!
  expect(Date.parse(end_time!) - Date.parse(start_time!)).toBe(30 * 86_400_000)
  await app.tap('清空')
  await app.tap('搜索')
  await app.sees('请选择时间')

  await app.tap('申请发票')
  await app.tap('选择抬头')
  await app.tap('林小满')
  await app.type(email, 'man@example.com')
  await app.tap('明细')
  await app.tap('提交申请')
  await app.world.answer('order/createInvoice', { code: 0, msg: '请稍后再试' }, { times: 1 })
  await app.tap('确认提交')
  await app.sees('请稍后再试')
  await app.tap('确认提交')
  await expect.poll(() => app.stack).toEqual(['pages/index/index', `${pages}invoice_recordList`])
  expect((await app.world.calls('order/createInvoice'))[1]).toMatchObject({
    type: '0',
    order_id: '',
    invtype: '0',
    start_time,
    end_time,
    invoiceheader: '林小满',
    subject_type: '0',
  })

  await app.tap('申请中')
  await app.sees('商家正在处理，如有问题请咨询商家')
  await app.back()
  await app.world.act('issueInvoices')
  await app.tap('申请中')
  await app.sees('发票已发送到邮箱man@example.com')
  await app.tap('共4个订单')
  await app.sees('狮峰茶酒行')

  openLink(`/${pages}billing`)
  await app.sees('暂时没有可以开票的订单')
})

test('an invoice that was filed behind a lost answer is found, also once the form was changed', async () => {
  const app = await openChoice(0)
  await app.tap('申请发票')
  await app.type(email, 'man@example.com')
  await app.tap('提交申请')
  loseAnswer('order/createInvoice')
  loseAnswer('order/get_invoice_amount')
  await app.tap('确认提交')
  await app.sees('您的网络异常！')
  await app.rests()
  await app.tap('返回修改')
  await app.type(email, 'xiaoman@example.com')
  await app.tap('提交申请')
  await app.tap('确认提交')
  await app.isAt(`${pages}invoice_recordList`)
  await app.sees('这些订单此前已提交开票申请，本次修改未生效')
  expect(await app.world.calls('order/createInvoice')).toHaveLength(1)
})

test('a stay is invoiced on its own, with its own amount and without a range', async () => {
  const app = await openChoice(2)
  await app.sees('钱江新城智选')
  await app.tap('申请开票', 1)
  await app.isAt(`${pages}index`)
  await app.sees('离店，共1晚')
  await app.sees('￥259.00')
  await app.type(email, 'man@example.com')
  await app.tap('提交申请')
  await app.sees('259.00')
  await app.tap('确认提交')
  await app.isAt(`${pages}invoice_recordList`)
  await app.sees('￥259.00')
  const [sent] = await app.world.calls('order/createInvoice')
  expect(sent).toMatchObject({ type: '6', subject_type: '1', tax_number: '91330000MA2KD45Y8B' })
  expect(sent).not.toHaveProperty('start_time')
})

test('a picked date is searched by, and a failed search leaves nothing to apply for', async () => {
  const app = await openChoice(1)
  await app.sees('申请发票')
  await app.tap('清空')
  await app.tap('结束日期')
  await app.tap('确定')
  await app.world.answer('order/get_invoice_amount', { code: 0, msg: '系统繁忙' })
  await app.tap('搜索')
  await app.sees('系统繁忙')
  await app.misses('申请发票')
  const end_time = new Date().toLocaleDateString('sv')
  expect((await app.world.calls('order/get_invoice_amount'))[1]).toMatchObject({ type: '1', start_time: '', end_time })
})

test('an order with nothing left to invoice says so', async () => {
  const app = await openApp({ at: `${pages}billing`, signedIn: true })
  const order = [{ id: 1, order_amount: '20.00', invoice_amount: '0.00' }]
  await app.world.answer('order/get_invoice_amount', { data: { amount: '8.00', order } })
  await app.tap('搜索')
  await app.sees('￥20.00')
  await app.sees('￥0.00')
})

test.each(['index', 'receipt_sure'] as const)('%s without chosen orders leads to the choice', async (page) => {
  const app = await openApp({ at: `${pages}${page}`, signedIn: true })
  await app.tap('选择订单')
  await expect.poll(() => app.stack).toEqual([`${pages}billing`])
})

test('a record of no merchant offers no merchant’s service', async () => {
  const answers = { 'userinvoice/info': { data: { status: 0, shop_id: 0 } } }
  const app = await openApp({ at: `${pages}applyfor_status`, query: { invoiceId: '1' }, signedIn: true, answers })
  await app.sees('商家正在处理')
  await app.misses('商家客服')
})

test('a record that can’t be loaded claims no state', async () => {
  const app = await openApp({ at: `${pages}applyfor_status`, query: { invoiceId: '1' }, signedIn: true })
  await app.sees('开票记录不存在')
  await app.sees('重新加载')
  await app.misses(/商家正在处理|发票申请中/)
})

test.each([
  [' ', '', personal, '请输入发票抬头'],
  ['青禾', '', enterprise, '请输入收票邮箱'],
  ['青禾', 'abc', enterprise, '请输入正确的收票邮箱'],
  ['青禾', 'a.b+c@mail.example.cn', enterprise, '请输入税号'],
  ['青禾', 'a.b+c@mail.example.cn', personal, undefined],
])('the form with "%s", "%s" and kind %i says %s', (title, address, ttType, fault) => {
  expect(faultOf(titleEntries({ title, ttType }), address)).toBe(fault)
})
