/*
 * Draws the pages that stand in for WeChat, Alipay, Apple sign-in, a map, the dialler and others,
 * and sends some mini program paths to the app's own pages. Small helpers build pieces of HTML,
 * outsidePage or miniPage frames them, and most buttons are made by leave with the result that the
 * app gets back. A payment takes two steps: the pay page looks up a prepay from its query, and its
 * button then calls outside/confirm with the prepay's token.
 */
import { html } from 'hono/html'
import { defineArea, picture, type World } from '../kit'
import { cancel, leave, leaveBy, miniPage, outsidePage, rows, type Html } from '../draw/outsidePage'
import { yuanText } from '../records/money'
import { confirm, prepayIn, type Prepay } from '../records/prepays'

/*
 * Other apps on the phone, as pages that lie over ours. A page of the operator's mini program that does more than show
 * how it was opened is a `web` entry of its area: "outside/mini/" and the page's path.
 */

const done = { ok: true, value: undefined } as const
/**
 * For pages with nothing to decide. The shared done result reports success without a value.
 */
const back = leave('返回 Lumiq', done)

const ours = html`<img class="logo" src="/favicon.svg" alt="" />`
const face = (world: World, kind: string) => html`<img class="face" src="${picture(world, kind)}" alt="" />`

/**
 * The consent card shared by the WeChat and Apple pages; person is ready-made HTML, so each page
 * can show its user differently.
 */
const consent = (what: string, person: Html) =>
  html`<div class="card">
    ${ours}
    <h1 class="middle">Lumiq 申请使用</h1>
    <p class="middle">${what}</p>
    ${person}
  </div>`

const xiaoman = (world: World) =>
  html`<div class="person">
    ${face(world, 'cat-face')}
    <div><b>小满</b><br /><small>微信个人信息</small></div>
  </div>`

/**
 * One chat bubble. Hono's html escapes a plain string but nests an html fragment as markup, which
 * lets a shared card stand in the place of text. side ends up as a CSS class, "me" for the user's
 * own bubble.
 */
const says = (world: World, who: string, text: string | Html, side = '') =>
  html`<div class="says ${side}">
    ${face(world, who)}
    <div>${text}</div>
  </div>`

/**
 * An empty amount leaves out the amount line, as happens when neither a prepay nor the address
 * tells the sum.
 */
const payment = (amount: string, details: Record<string, string | null | undefined>) =>
  html`<div class="card">
    ${ours}
    <p class="middle">付款给 Lumiq</p>
    ${amount ? html`<div class="amount middle">¥${amount}</div>` : ''} ${rows(details)}
  </div>`

/**
 * With a prepay the button goes through the confirm address, so that the result depends on the
 * payment being accepted. Without one there is nothing to confirm, and it leaves at once with the
 * done result.
 */
const payButton = (world: World, label: string, prepay?: Prepay) =>
  prepay ? leaveBy(label, `${world.base}outside/confirm?token=${prepay.token}`) : leave(label, done)

/** The mini program is built from the app's own pages, and signed in as whoever uses the phone. */
function ownPage(world: World, query: URLSearchParams): Response {
  // The token is taken from the latest recorded call that carried one, and is empty if none did.
  // The page's path goes behind the "#", where the browser keeps it for the page's own script.
  const address = new URL(`${world.base}mini/`)
  address.searchParams.set('token', world.calls.findLast(({ headers }) => headers.token)?.headers.token ?? '')
  address.hash = query.get('path') ?? ''
  return Response.redirect(address)
}

/** A gateway's address names the amount somewhere in its query, also inside a record. */
const amountIn = (address: string) => /total_amount\W+([\d.]+)/.exec(address.replace(/%22|%3A/gi, ':'))?.[1] ?? ''

/** A quiet piece of a town: water, streets, and a pin in the middle. */
const map = html`<svg class="map" viewBox="0 0 400 800" preserveAspectRatio="xMidYMid slice">
  <path fill="#f2f0ea" d="M0 0h400v800H0z" />
  <path fill="#bfe0f2" d="M-10 420q90-80 150 10t40 170-120 210H-10z" />
  <path fill="#d5ebc9" d="M250 60q90-30 130 40t-40 120-130-50 40-110z" />
  <path
    fill="none"
    stroke="#fff"
    stroke-width="14"
    d="M-10 250 410 330M180-10 230 810M60-10 20 420M330 300 300 810M-10 120 410 60M220 560 410 600"
  />
  <path fill="#e8503a" d="M206 306q-34-40-34-64a34 34 0 1 1 68 0q0 24-34 64" />
  <circle cx="206" cy="242" r="12" fill="#fff" />
</svg>`

/**
 * The keys are paths below the world's base address, which is how payButton reaches
 * outside/confirm. Handlers receive the world, the query and the path. The value under ok has to
 * suit the caller: the account page returns an object with openid and access_token, the code page
 * a bare string.
 */
export default defineArea({
  title: '其他应用',

  web: {
    'outside/wechat/account': (world) =>
      outsidePage('wechat', '微信', consent('你的昵称、头像', xiaoman(world)), [
        leave('拒绝', { ok: false, reason: 'refused' }, 'quiet'),
        leave('允许', { ok: true, value: { openid: 'wx-xiaoman', access_token: 'wx-token-xiaoman' } }),
      ]),

    'outside/wechat/code': (world) =>
      outsidePage('wechat', '微信', consent('你的登录状态', xiaoman(world)), [
        leave('拒绝', { ok: false, reason: 'refused' }, 'quiet'),
        leave('允许', { ok: true, value: 'wx-code-xiaoman' }),
      ]),

    'outside/wechat/share'(world, query) {
      // Destructuring relies on the order of the names in the list. A missing parameter becomes an
      // empty string, which also keeps the image out of the card.
      const [title, summary, image, href] = ['title', 'summary', 'imageUrl', 'href'].map(
        (name) => query.get(name) ?? '',
      )
      // Left as null when absent, since its presence decides the form: with a path the card looks
      // like a mini program, otherwise like a web link with a summary.
      const path = query.get('path')
      const card = path
        ? html`<div class="share">
            <small>Lumiq</small>
            <div>${title}</div>
            ${image ? html`<img src="${image}" alt="" />` : ''}
            <small>小程序</small>
          </div>`
        : html`<div class="link">
            ${image ? html`<img src="${image}" alt="" />` : ''}
            <div>${title}<br /><small>${summary}</small></div>
          </div>`
      const details = rows({ 小程序页面: path, 网址: href })
      // The timeline scene gets a post with the card in it; any other scene, or none, is shown as
      // a message in a chat.
      return query.get('scene') === 'WXSceneTimeline'
        ? outsidePage(
            'wechat',
            '朋友圈',
            html`<div class="card">
              <p>这一刻的想法…</p>
              <br />${card} ${details}
            </div>`,
            [cancel(), leave('发表', done)],
          )
        : outsidePage(
            'wechat',
            '阿禾',
            html`${says(world, 'sunflower', '周末去哪儿逛逛？')} ${says(world, 'cat-face', card, 'me')} ${details}`,
            [cancel(), leave('发送', done)],
          )
    },

    'outside/wechat/pay'(world, query) {
      // If the package matches no prepay, the page still opens, without an amount and with a
      // button that leaves directly. The details show the raw package either way.
      const prepay = prepayIn(world, query.get('package') ?? '')
      const details = { 预付单: query.get('package'), 应用: query.get('appId') }
      return outsidePage('wechat', '微信支付', payment(prepay ? yuanText(prepay.amount) : '', details), [
        cancel(),
        payButton(world, '确认支付', prepay),
      ])
    },

    /** The user confirms a payment in WeChat or Alipay. */
    'outside/confirm'(world, query) {
      const prepay = prepayIn(world, query.get('token') ?? '')
      // confirm returns a message when it refuses and nothing when the payment went through. A
      // missing prepay sets a message too, so the success branch below can rely on prepay being
      // there.
      const message = prepay ? confirm(world, prepay) : '交易不存在'
      return Response.json(message ? { ok: false, reason: 'refused', message } : { ok: true, value: prepay!.token })
    },

    'outside/mini/packagePageA/pages/index/order/app-wx-pay': ownPage,
    'outside/mini/page_other/pages/app_order/create_order': ownPage,
    'outside/mini/page_other/pages/app_order/transfer_pay': ownPage,
    'outside/mini/page_other/pages/app_order/app_check_pay': ownPage,

    'outside/wechat/chat': (world, query) =>
      outsidePage(
        'wechat',
        'Lumiq 客服',
        html`${says(world, 'headphone', '您好，我是客服小荷，请问有什么可以帮您？')}
        ${rows({ 企业: query.get('corpid'), 网址: query.get('url') })}`,
        [back],
      ),

    'outside/wechat/home': () => outsidePage('wechat', '微信', html`<p class="middle">已回到微信</p>`, [back]),

    /** Any page of a mini program. */
    'outside/*'(_, query, path) {
      // The four paths listed above lead to the app's own pages; this pattern takes other
      // addresses under outside/, and those not below outside/mini/ get a 404.
      if (!path.startsWith('outside/mini/')) return new Response('Not found', { status: 404 })
      // Type 1 or 2 picks its label; another value, or none, counts as the release version.
      const version = { 1: '开发版', 2: '体验版' }[query.get('type') ?? ''] ?? '正式版'
      const details = rows({ 小程序: query.get('id'), 页面: query.get('path'), 版本: version })
      return miniPage(
        '小程序',
        html`<div class="card">
          <h1 class="middle">已打开小程序</h1>
          ${details}
        </div>`,
        [leave('返回 Lumiq', { ok: true, value: '' })],
      )
    },

    'outside/alipay/pay'(world, query) {
      // Missing parameters become empty strings, so the two can be joined and one lookup serves
      // payments that come by address and those that come by trade number.
      const [address, tradeNo] = [query.get('address') ?? '', query.get('tradeNo') ?? '']
      const prepay = prepayIn(world, address + tradeNo)
      // The prepay's own amount comes first. Otherwise amountIn searches the address, turning %22
      // and %3A into colons beforehand: total_amount%22%3A%2212.50 gives 12.50, where the raw text
      // would yield the 22 of the last escape or its neighbour.
      const amount = prepay ? yuanText(prepay.amount) : amountIn(address)
      return outsidePage('alipay', '支付宝', payment(amount, { 交易号: tradeNo, 付款地址: address }), [
        leave('取消', { ok: false, reason: 'cancelled', message: '支付未完成' }, 'quiet'),
        // Only the payment sheet tells the app how it ended.
        ...(tradeNo ? [leave('付款失败', { ok: false, reason: 'failed' }, 'quiet')] : []),
        payButton(world, '确认付款', prepay),
      ])
    },

    'outside/apple/account': (world) =>
      outsidePage(
        'apple',
        '通过 Apple 登录',
        consent('你的姓名', html`<div class="person">${face(world, 'cat-face')}<b>林小满</b></div>`),
        [cancel(), leave('继续', { ok: true, value: { openid: 'apple-xiaoman', fullName: '林小满' } })],
      ),

    'outside/app': (_, query) =>
      outsidePage(
        'plain',
        '其他应用',
        html`<div class="card">
          <h1 class="middle">已打开其他应用</h1>
          ${rows({ 地址: query.get('scheme'), 应用包: query.get('package') })}
        </div>`,
        [back],
      ),

    'outside/map': (_, query) =>
      outsidePage(
        'plain',
        '地图',
        html`${map}
          <div class="card">
            <h2>${query.get('name') ?? ''}</h2>
            <p>${query.get('address') ?? ''}</p>
            <small>${query.get('lng') ?? ''}, ${query.get('lat') ?? ''}</small>
          </div>`,
        [back],
      ),

    'outside/phone'(_, query) {
      const number = query.get('number') ?? ''
      // The call button is a plain tel: link, not one made by leave, so the number goes to the
      // device and no result is returned with it.
      return outsidePage(
        'plain',
        '电话',
        html`<div class="middle">
          <div class="number">${number}</div>
          <p>拨打电话</p>
        </div>`,
        [cancel(), html`<a class="button" href="tel:${number}">呼叫</a>`],
      )
    },
  },
})
