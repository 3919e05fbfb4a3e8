/*
 * Runs the whole app against a simulated server and phone, and follows the chosen city through the
 * home page. The tests act by taps and pulls, then compare three things: what the page shows, what
 * the device has stored, and which calls the server has received. Many answers arrive late, so
 * most checks poll or wait for a text first. Where a test changes an answer midway, it first lets
 * the loads of the start finish, or they would use up or miss the change.
 */
import { expect, test, vi } from 'vitest'
import { openApp, restartApp } from '../../../tests/app'
import { device } from '../../device'

/**
 * Looked up anew at each call, so no test holds on to an element that has been replaced.
 */
const home = () => document.querySelector<HTMLElement>('[data-page="pages/index/index"] .page-scroll')!
const widgets = () => home().querySelectorAll('[data-widget]').length
/**
 * The values come in the order of the keys, so that one array can be compared. The cast lets plain
 * strings through the type of the storage's keys.
 */
const stored = (...keys: string[]) => keys.map((key) => device.storage.get(key as never))

/** A finger pulls the page down. */
function pullDown() {
  // At `touchend` the finger has left the screen: `touches` is empty then, and only
  // `changedTouches` still names it.
  const touch = (type: string, clientY: number) => {
    const finger = [new Touch({ identifier: 1, target: home(), clientY })]
    const touches = type === 'touchend' ? [] : finger
    home().dispatchEvent(new TouchEvent(type, { touches, changedTouches: finger, bubbles: true, cancelable: true }))
  }
  touch('touchstart', 100)
  touch('touchmove', 400)
  touch('touchend', 400)
}

// Consent is not given yet, so the start first has to get past the question for it.
test('a first start shows the whole page of the default city, and loads it once', async () => {
  const app = await openApp({ consent: false })
  await app.tap(/同意/)
  await app.sees('会员充值')
  await expect.poll(widgets).toBeGreaterThan(10)
  await expect.poll(() => app.world.calls('homeCityList')).toHaveLength(1)
  await app.rests()
  // Nobody was asked where they are.
  await app.misses(/获取位置/)
  await app.sees('Lumiq')
  // Equal codes mean the whole city; a district would have its own `areaCode`.
  expect(stored('cityCode', 'areaCode')).toEqual(['330100', '330100'])
  // The expected array has one entry, and its length is compared too, so a second load would fail
  // here.
  expect(await app.world.calls('home/getPages')).toMatchObject([{ pageType: 'home', adcode: '330100', token: '' }])
})

test('a place picked by hand changes title, content and what other pages know, also after the app has ended', async () => {
  const app = await openApp()
  await app.tap('杭州市')
  // Its last rows could not be scrolled into sight if the list were taller than the sheet.
  const letters = () => document.querySelector('[aria-label="按字母查找"]')?.getBoundingClientRect().bottom
  // The spare pixel allows for fractions in the layout. While the element is missing the value is
  // undefined, which fails the check and keeps the poll going.
  await expect.poll(letters).toBeLessThan(innerHeight + 1)
  await app.tap('湖州市的区县')
  await app.tap('德清县', 1)
  await app.sees('Lumiq-德清站')
  await app.sees('在湖州搜好店、好物')
  await app.misses('请选择')
  // The place's own coordinates from the list, not those of the phone.
  const at = { lng: '119.977512', lat: '30.542517' }
  // 德清县 is a district, so `cityCode` is that of its parent, 330500, and `areaCode` its own,
  // 330521. The title drops the last character, 县, while `cityText` keeps it.
  expect(stored('cityCode', 'cityText', 'areaCode', 'locationType', 'lngLat', 'hotelLocation')).toEqual([
    '330500',
    '德清县',
    '330521',
    2,
    expect.objectContaining(at),
    { ...at, cityCode: '330500', cityName: '德清县' },
  ])
  expect(stored('location')).toMatchObject([{ ...at, status: '0' }])

  // The second start picks nothing, so the place can only come from what the first has stored.
  const again = await restartApp()
  await again.sees('Lumiq-德清站')
  await again.sees('德清县')
  await expect.poll(async () => (await again.world.calls('home/getPages')).at(-1)!.adcode).toBe('330521')
})

// The three cases follow the choice of name in `selectNowCity`. In the second, the district 330111
// does not cooperate, so the city lends its name, but the content is still asked for with 330111.
// In the third no district is found, so the city's own code, 320100, stands in, and the title has
// no place in it.
test.each([
  { where: 'a district that works with the platform', at: [120.13, 30.24], title: 'Lumiq-西湖站', area: '330106' },
  { where: 'another district, so the city gives its name', at: [119.95, 30.05], title: 'Lumiq-杭州站', area: '330111' },
  { where: 'a city without districts in the list', at: [118.8, 32.06], title: 'Lumiq', area: '320100' },
])('the phone is in $where', async ({ at: [lng, lat], title, area }) => {
  const app = await openApp({ phone: { position: { lng: lng!, lat: lat! } } })
  await app.tap('杭州市')
  await app.tap('重新定位')
  await app.misses('请选择')
  await app.sees(title)
  await expect.poll(async () => (await app.world.calls('home/getPages')).at(-1)!.adcode).toBe(area)
  // A place picked by hand stores 2 as `locationType`; one found by the phone must leave none
  // behind.
  expect(stored('areaCode', 'locationType')).toEqual([area, undefined])
  expect(stored('hotelLocation')).toMatchObject([{ locationStatus: 'current' }])
  await expect.poll(() => app.world.calls('user/gpsPosition')).toMatchObject([{ district_adcode: area }])
  await expect.poll(async () => (await app.world.calls('home/surroundingShop')).at(-1)!.district_adcode).toBe(area)
})

// Here the lookup starts first and ends last. Picking a place calls `begin` again, so
// `getLocation` finds that it is no longer the newest and only notes the position.
test('a place picked while the phone is still looking for its position stays', async () => {
  const app = await openApp({ phone: { position: { lng: 120.13, lat: 30.24 } } })
  // Kept before the spy takes the method's place, so the held lookup can still give the real
  // answer in the end.
  const here = device.place.here
  let found = () => {}
  vi.spyOn(device.place, 'here').mockImplementationOnce(async () => {
    await new Promise<void>((resolve) => (found = resolve))
    return here()
  })
  await app.tap('杭州市')
  await app.tap('重新定位')
  await app.sees('定位中')
  // The notice goes away although the lookup is still held open, so the user can pick a place
  // meanwhile.
  await app.misses('定位中')
  await app.tap('湖州市')
  await app.sees('在湖州搜好店、好物')
  found()
  // This status shows that the late position has been stored. Without waiting for it, the checks
  // below could pass before the position had a chance to replace the city.
  await expect.poll(() => stored('location')).toMatchObject([{ status: '1' }])
  await app.rests()
  await app.sees('Lumiq-湖州站')
  expect(stored('cityCode', 'cityText', 'areaCode')).toEqual(['330500', '湖州市', '330500'])
})

// The lookup yields nothing, so `getLocation` ends in `showAgain`, which loads the chosen place
// anew. The three loads are the start, the pick and the pull-down; the empty object accepts
// whatever the first one asked for.
test('without the permission a pull-down keeps the chosen city, and says that it found none', async () => {
  const app = await openApp({ phone: { refused: ['location'] } })
  await app.tap('杭州市')
  await app.tap('湖州市')
  await app.sees('在湖州搜好店、好物')
  pullDown()
  await app.sees('获取位置失败')
  await expect
    .poll(() => app.world.calls('home/getPages'))
    .toMatchObject([{}, { adcode: '330500' }, { adcode: '330500' }])
  expect(stored('areaCode', 'cityText')).toEqual(['330500', '湖州市'])
})

test('a slow answer for an earlier city does not replace the later one', async () => {
  const app = await openApp()
  await app.sees('会员充值')
  // Only the next load is slow, which is the one for 湖州; the one for 宁波 overtakes it.
  await app.world.override('home/getPages', { delay: 400, times: 1 })
  await app.tap('杭州市')
  await app.tap('湖州市')
  // The first tap picked the city from the list. This one hits its name on the page, which opens
  // the list again.
  await app.tap('湖州市')
  await app.tap('宁波市')
  await app.sees('在宁波搜好店、好物')
  // Longer than the delay of 400 ms, so the slow answer has arrived before the last look.
  await new Promise((wait) => setTimeout(wait, 500))
  await app.sees('在宁波搜好店、好物')
})

// An empty list is a valid answer and has its own message, apart from that of a failed load.
test('a city without content says so, and leads to another', async () => {
  const app = await openApp({ answers: { 'home/getPages': { data: { content: [] } } } })
  await app.sees('该城市暂无内容')
  await app.tap('切换城市')
  await app.sees('重新定位')
})

test('a failed load takes the page of another place away, but not this one', async () => {
  const app = await openApp()
  await app.sees('会员充值')
  // The start has looked for the city, and loads no more.
  await expect.poll(() => app.world.calls('homeCityList')).toHaveLength(1)
  await app.rests()
  // Both failures below get this answer, but the first comes with a move from 330100 to 330106 and
  // the second without one. Content of another place would mislead, so it goes; content of the
  // same place is still right, so it stays.
  await app.world.answer('home/getPages', { code: 0 })
  pullDown()
  await app.sees('Lumiq-西湖站')
  await app.sees('加载失败')
  await app.world.override('home/getPages', { times: 0 })
  await app.tap('重新加载')
  const loads = async () => (await app.world.calls('home/getPages')).length
  await app.sees('会员充值')
  // The start, the failed pull-down and the new try. The count also gives the next poll its
  // starting point, as the fourth load has to be under way before the content is checked.
  expect(await loads()).toBe(3)
  await app.world.answer('home/getPages', { code: 0 })
  pullDown()
  await expect.poll(loads).toBe(4)
  await app.sees('会员充值')
})

test('another try keeps the place picked by hand, wherever the phone is', async () => {
  const app = await openApp()
  await app.sees('会员充值')
  pullDown()
  await app.sees('Lumiq-西湖站')
  // The page is now named after the district, so this is the text that opens the list.
  await app.tap('西湖区')
  // Fails once only, so the load for 湖州 fails and the new try gets its content.
  await app.world.answer('home/getPages', { code: 0 }, { times: 1 })
  await app.tap('湖州市')
  await app.tap('重新加载')
  await app.sees('在湖州搜好店、好物')
  // Whatever the try has asked for besides is answered by now.
  await app.world.record()
  expect(stored('areaCode')).toEqual(['330500'])
})

test('a start without a connection can be tried again', async () => {
  const app = await openApp({ answers: { 'home/getPages': { code: 0 } } })
  // It tries once more by itself.
  await expect.poll(async () => (await app.world.calls('home/getPages')).length).toBe(2)
  await app.sees('加载失败')
  await app.world.override('home/getPages', { times: 0 })
  await app.tap('重新加载')
  await app.sees('会员充值')
})

// The start asks for both and gets neither. The pull-down finds `cityIndexList` empty and fetches
// it again; without the list no district could be found for the position, and the title would not
// change.
test('a pull-down makes up for what the start has missed', async () => {
  const missed = ['homeCityList', 'index/config']
  const app = await openApp({ signedIn: true, answers: Object.fromEntries(missed.map((name) => [name, { code: 0 }])) })
  // Each call must have been made before the answers are put right, or the start would miss
  // nothing.
  for (const name of missed) await expect.poll(() => app.world.calls(name)).toHaveLength(1)
  await app.rests()
  for (const name of missed) await app.world.override(name, { times: 0 })
  await app.world.act('storeOrder', { count: '2' })
  pullDown()
  await app.sees('Lumiq-西湖站')
  await app.sees(/您有未核销的门店订单/)
})

// With both shop calls failing after the change of city, an old list that was merely kept would
// stay in sight.
test('the merchants of one city do not stand in for those of another', async () => {
  const content = ['search2', 'title2', 'navigation2'].map((name) => ({ name, show: true, content: { title: name } }))
  const app = await openApp({ answers: { 'home/getPages': { data: { content } } } })
  const merchants = ['title2', '咖啡茶饮']
  for (const text of merchants) await app.sees(text)
  for (const name of ['shop/getShopList', 'home/surroundingShop']) await app.world.answer(name, { code: 0 })
  await app.tap('杭州市')
  await app.tap('湖州市')
  for (const text of merchants) await app.misses(text)
})

test('each visit brings the ad, the grey mode and the store orders that wait', async () => {
  const app = await openApp({ signedIn: true })
  await expect.poll(() => app.world.calls('index/config')).toHaveLength(1)
  // Set only after the first `index/config` call, so whatever appears must come from a later
  // visit.
  await app.world.act('ad', { kind: 'text', leads: 'web' })
  await app.world.act('greyMode')
  await app.world.act('storeOrder', { count: '2' })
  await app.tap('导购')
  await app.tap('首页')
  await app.tap(/双倍积分/)
  await app.isAt('otherPages/pages/otherweb/index')
  await app.world.act('ad', { kind: 'none' })
  await app.back()
  await app.misses('会员日公告')
  expect(getComputedStyle(home().querySelector('main')!).filter).toBe('grayscale(1)')
  await app.tap(/您有未核销的门店订单/)
  await app.isAt('otherPages/pages/scanPayDetail/index')
})

test('the page stays where it was scrolled to', async () => {
  const app = await openApp()
  await app.sees('会员充值')
  // A shorter page would cut the scroll position below 900, and the last check would fail for the
  // wrong reason.
  await expect.poll(() => home().scrollHeight).toBeGreaterThan(2500)
  home().scrollTop = 900
  await app.tap('导购')
  await app.misses('会员充值')
  await app.tap('首页')
  await app.sees('会员充值')
  expect(home().scrollTop).toBe(900)
})
