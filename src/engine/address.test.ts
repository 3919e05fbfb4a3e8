import { expect, test } from 'vitest'
import { copyQuery, readAddress, writeMiniQuery, writeQuery } from './address'

const path = 'otherPages/pages/jd/detail'

test.each<[string, Record<string, unknown>]>([
  ['id=7&from=home', { id: '7', from: 'home' }],
  ['name=%E5%8D%97%E5%A4%B4%26%E9%9D%A2', { name: '南头&面' }],
  [
    'data={"url":"https://a.cn/?x=1&y=2#top","off":"50%"}&from=a',
    { data: { url: 'https://a.cn/?x=1&y=2#top', off: '50%' }, from: 'a' },
  ],
  ['data={%22name%22:%22%E9%9D%A2&%E9%A5%AD%22,%22off%22:%2250%%22}', { data: { name: '面&饭', off: '50%' } }],
  ['data=%7B%22list%22%3A%5B1%2C%22%7D%22%5D%7D', { data: { list: [1, '}'] } }],
  ['data={"open":"never closed&id=3', { data: '{"open":"never closed', id: '3' }],
  ['data=100%&=x&lonely&id=', { data: '100%', '': 'x', id: '' }],
])('reads an outside query: %s', (text, query) => {
  expect(readAddress(`/${path}?${text}`)).toEqual({ path, query })
  expect(readAddress(`#/${path}?${text}`)).toEqual({ path, query })
})

test('an address that names no page is nothing', () => {
  for (const address of ['', '/', '#/', '/pages/unknown?id=1', 'toString', 'https://example.com/']) {
    expect(readAddress(address)).toBeUndefined()
  }
})

test.each([
  'otherPages/pages/setting/lianlianH5WebView?from=returnCard&data={"card_no":"1"}',
  'otherPages/pages/setting/realAuthentication?data={"name":"小满"}',
  'otherPages/pages/tiktok/rank?data={"type":1,"img":"https://example.com/pay.png"}',
  'otherPages/pages/taobao/speical?data={"topBanner":"https://example.com/pay.png"}',
  'packagePageA/pages/index/card/card_previewimage?sjImages={"image_list":["https://example.com/pay.png"]}',
  'packagePageA/pages/suit/suit_coupon/suit_goods?data={"couponName":"满1减100"}',
  'packagePageA/pages/index/order/order_offline_shop?shopOrderData={"goodName":"保证金"}',
])('no link fills in %s', (link) => {
  expect(readAddress(`#/${link}`)?.query).toEqual({})
})

test('a query written for sharing reads back the same', () => {
  const query = copyQuery({ id: 7, off: undefined, data: { name: '面&饭 100%', list: [1] } })
  expect(query).toEqual({ id: '7', data: { name: '面&饭 100%', list: [1] } })
  expect(readAddress(path + writeQuery(query))?.query).toEqual(query)
  // The page of a mini program is reached through a browser's address bar.
  const { hash } = new URL(`#/${path}${writeMiniQuery(query)}`, location.href)
  expect(readAddress(hash)?.query).toEqual(query)
  expect(writeMiniQuery({ data: { id: 7, name: '面&饭' } })).toBe('?data={"id":7,"name":"面%26饭"}')
})
