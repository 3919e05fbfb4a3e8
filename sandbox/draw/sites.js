/* Runs in the operator's hotel and meal sites. Each reads its page and what the app hands it from the address. */

const [, path, search] = /^#\/?([^?]*)\??(.*)$/.exec(location.hash || '#')
/**
 * '#/pages/hotel/detail?hotelId=3' gives the path 'pages/hotel/detail' and a handed hotelId of 3.
 */
const handed = new URLSearchParams(search)
const applet = JSON.parse(handed.get('applet') ?? '{}')
const main = document.querySelector('main')

/**
 * Returns the new element, so it can serve as the parent of the next. Text goes in as plain text,
 * never as markup.
 */
function add(tag, text = '', parent = main, onclick = null) {
  return parent.appendChild(Object.assign(document.createElement(tag), { textContent: text, onclick }))
}

/**
 * Gives only the answer's data; any code but 1 becomes an error, whose message `show` prints.
 * `client` and `mnpType` come last and win over fields of the same name.
 */
async function ask(name, fields = {}) {
  const { token = '', client = '', version = '' } = applet
  const address = `../../api/${name}?${new URLSearchParams({ ...fields, client, mnpType: 'mnp' })}`
  const { code, msg, data } = await (await fetch(address, { headers: { token, version, sign: 'sign' } })).json()
  if (code !== 1) throw new Error(msg)
  return data
}

/**
 * Pages must be async, as their failures are caught from the promise. What a page added before
 * failing stays, and the handed values follow once it has finished.
 */
async function show(page, fields) {
  main.replaceChildren()
  await page(fields).catch((error) => add('p', error.message))
  const details = add('details')
  add('summary', '沙盒：应用交来的参数', details)
  for (const [key, value] of [['页面', path || '首页'], ...handed])
    add('small', `${key}：${value}`, add('p', '', details))
}

function card({ image, name, room, price, state }, onclick) {
  const row = add('article', '', main, onclick)
  add('img', '', row).src = image
  const about = add('div', '', row)
  add('h2', name, about)
  add('small', state ? `${room} · ${state}` : room, about)
  add('b', `￥${price}`, about)
}

async function home() {
  add('h1', `${handed.get('cityText') ?? '杭州市'} · 酒店`)
  for (const one of await ask('hotel/site/hotels')) card(one, () => show(hotel, { hotelId: one.id }))
  add('button', '我的酒店订单', main, () => show(stays))
}

async function hotel({ hotelId }) {
  // The id is text when it comes from the address, a number when from a card.
  const found = (await ask('hotel/site/hotels')).find(({ id }) => id === Number(hotelId))
  if (!found) throw new Error('酒店不存在')
  card(found)
  add('p', found.address)
  add('button', '预订一晚', main, () => show(async () => stay(await ask('hotel/site/book', { hotelId }))))
}

async function stays() {
  add('h1', '我的酒店订单')
  for (const one of await ask('hotel/site/stays')) card(one, () => show(stay, one))
  add('button', '去订酒店', main, () => show(home))
}

/**
 * Takes an order from the list or a booking by `id`, or an address by `orderId`, which wins. The
 * order is read anew, so its state is current after paying.
 */
async function stay({ id, orderId = id }) {
  const found = (await ask('hotel/site/stays')).find((one) => one.id === Number(orderId))
  if (!found) throw new Error('订单不存在')
  add('h1', found.state)
  card(found)
  add('p', `订单号 ${found.sn}`)
  const pay = () => show(async () => stay(await ask('hotel/site/pay', { id: found.id })))
  if (found.state === '待支付') add('button', `微信支付 ￥${found.price}`, main, pay)
  else add('button', '我的酒店订单', main, () => show(stays))
}

async function meal() {
  const { cityName = '杭州市' } = JSON.parse(handed.get('otherParams') ?? '{}')
  add('h1', `${cityName} · 点餐`)
  add('p', `${(await ask('user/info')).nickname}，你好。离你最近的是脆香堡湖滨银泰店，今天有：`)
  // `card` shows a dish's `spec` where a hotel has its room.
  for (const { spec, ...dish } of await ask('meal/site/dishes')) card({ ...dish, room: spec })
}

const pages = {
  'pages/hotel/detail': hotel,
  'pages/order/index': stays,
  'pages/order/detail': stay,
  'pages/order/pay/payResult': stay,
}
// The meal site ignores the path; elsewhere an unknown path leads home.
void show(location.pathname.endsWith('/meal/') ? meal : (pages[path] ?? home), Object.fromEntries(handed))
