import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { config } from '../../base/config'
import { setInFront } from '../../engine/stack'
import { session } from '../../platform/session'

const centre = 'otherPages/pages/message/index'
const notices = 'otherPages/pages/message/system'
const chat = 'otherPages/pages/chat/transfer_kefu'

const badges = () => [...document.querySelectorAll('.count-badge')].map(({ textContent }) => textContent)
const framed = () => document.querySelector('iframe')?.src

test('a notice leads to its order, and unread marks go', async () => {
  const app = await openApp({ at: centre, signedIn: true })
  await expect.poll(badges).toEqual(['2', '1', '2'])
  await app.tap('订单通知')
  await app.tap('阿克苏冰糖心苹果')
  await app.isAt('onlinePages/pages/order/order-detail')
  await app.back()
  await app.tap('全部已读')
  await app.sees('将所有消息标记为已读')
  await app.sees('阿克苏冰糖心苹果')
  await app.misses('未读')
  await app.tap('全部已读')
  await app.sees('当前无未读消息')
  expect(await app.world.calls('notice/markRead')).toMatchObject([
    { id: '2', type: 'order' },
    { id: '0', type: 'order' },
  ])
  await app.back()
  await expect.poll(badges).toEqual(['1', '2'])

  await app.tap('系统通知')
  await app.sees('未读')
  const release = holdBack('notice/markRead')
  await app.tap('全部已读')
  await release.asked
  await app.back()
  await app.rests()
  release()
  await expect.poll(badges).toEqual(['2'])
})

test('chats show their last message, and their count up to 99', async () => {
  const data = [
    { shop: { name: '甲' }, msg_type: '2', msg: 'a.png', unread_num: 100 },
    { shop: null, msg_type: 3, unread_num: '99' },
  ]
  const answers = { 'notice/index': { data: [{ type: 'order', num: 150 }] }, 'notice/getChatLists': { data } }
  const app = await openApp({ at: centre, signedIn: true, answers })
  await app.sees('[图片]')
  await app.sees('[商品]')
  expect(badges()).toEqual(['150', '99+', '99'])
})

test.each([
  [103, '/pages/classfiy/index', 'pages/classfiy/index'],
  ['103', '/pages/classfiy/index', 'pages/index/index'],
  [103, 'https://evil.example/', notices],
  [103, '', notices],
] as const)('a notice of scene %j for "%s" ends at %s', async (scenes, pages, end) => {
  const list = [{ id: 1, read: '1', title: '上新', other: { scenes, pages } }]
  const app = await openApp({ at: notices, signedIn: true, answers: { 'notice/lists': { data: { list } } } })
  await app.tap('上新')
  if (end === notices) await app.sees('无法跳转')
  await app.isAt(end)
  expect(await app.world.calls('notice/markRead')).toEqual([])
})

test('a chat opens from its row and closes when its page says so', async () => {
  const app = await openApp({ at: centre, signedIn: true })
  await app.tap('Tovani自营旗舰店')
  await app.sees('苹果是现摘的吗？')
  await app.tap('结束咨询')
  await app.isAt(centre)
  await expect.poll(badges).toEqual(['2', '1'])
})

test('the chat is told who asks and about what, whatever signs the values hold', async () => {
  const kefu_url = `${location.origin}/favicon.svg?a=1`
  const data = { kefu_url, order_sn: 'A&token=x', goods_id: '0', is_after_sale: 0, after_sale_id: 9 }
  const browser = vi.fn(async () => ({ ok: true, value: undefined }) as const)
  const app = await openApp({ at: chat, query: { data }, signedIn: true, device: { open: { browser } } })
  const rest = `client=4&version=${config.version}&order_sn=A%26token%3Dx&after_sale_id=9`
  const address = () => `${kefu_url}&token=${session.token}&${rest}`
  await expect.poll(framed).toBe(address())
  // A browser shows and keeps what it opens.
  await app.tap('在浏览器中打开')
  expect(browser).toHaveBeenCalledExactlyOnceWith(`${kefu_url}&${rest}`)
  // Another tab of the browser has signed in anew.
  setInFront(false)
  session.token = 'token-lixia'
  setInFront(true)
  await expect.poll(framed).toBe(address())
  expect(await app.world.calls('shop/getShopCustomerService')).toEqual([])
})

test('the token goes to no site that isn’t the operator’s, whoever names it', async () => {
  const kefu_url = 'https://evil.example/?a=1'
  const answers = { 'shop/getShopCustomerService': { data: { kefu_url } } }
  const app = await openApp({ at: chat, query: { data: { kefu_url, shop_id: 101 } }, signedIn: true, answers })
  await app.sees('客服暂时无法连接')
  expect(await app.world.calls('shop/getShopCustomerService')).toMatchObject([{ shop_id: '101' }])
  expect(framed()).toBeUndefined()
})

test('the mini program’s chat gives way to the app’s, which leaves where the shop has none', async () => {
  const app = await openApp({ at: 'otherPages/pages/chat/index', query: { shopId: 102 }, signedIn: true })
  await app.sees('当前商家未开通客服功能')
  await app.isAt('pages/index/index')
})
