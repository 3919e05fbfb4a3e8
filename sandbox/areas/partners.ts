/*
 * Sells memberships through a partner's shop page and shows campaign pages. ruziva/index opens a
 * visit and gives the app the page's address with a key and lv; the page's buttons call
 * partner/order, which books a payable and encrypts the payment data with that visit's key;
 * partner/result then shows whether the payable is paid. The visits map ties these steps together,
 * so a page address without a known visit counts as expired. Prices are in fen.
 */
import { createCipheriv, randomBytes, randomUUID } from 'node:crypto'
import { html } from 'hono/html'
import { outsidePage, rows } from '../draw/outsidePage'
import { webPage } from '../draw/webPage'
import { defineArea, fail, ok, picture, records, type World } from '../kit'
import { campaignPoster, campaigns, meituanColumns } from '../records/campaigns'
import { yuanText } from '../records/money'
import { bookPayable, payables } from '../records/payables'
import { announce, wechatFields } from '../records/prepays'

/* The partners that sell memberships in shops of their own, and those that run campaigns. */

/** By group: code, name, picture, what a month costs in fen. */
const brands: Record<string, [code: string, name: string, thing: string, price: number][]> = {
  影音会员: [
    ['video', '星河视频', 'television', 1580],
    ['cinema', '云帆影视', 'clapper-board', 1490],
    ['music', '听澜音乐', 'headphone', 880],
    ['radio', '晚风听书', 'radio', 1200],
    ['sports', '跃动体育', 'soccer-ball', 1990],
  ],
  学习办公: [
    ['reading', '墨香阅读', 'books', 990],
    ['drive', '青云网盘', 'cloud', 1680],
    ['office', '简页文档', 'memo', 1090],
  ],
  美食卡券: [
    ['kfc', '汉堡炸鸡', 'hamburger', 1900],
    ['coffee', '醒山咖啡', 'hot-beverage', 990],
    ['tea', '半糖茶饮', 'bubble-tea', 690],
  ],
}
/**
 * flat opens one level, which joins the groups but keeps each brand's tuple whole. An unknown or
 * missing code gives undefined.
 */
const brandWith = (code?: string) =>
  Object.values(brands)
    .flat()
    .find((brand) => brand[0] === code)
/**
 * Each term is a label and how many months' prices it costs. The position matters: the page sends
 * it as the offer number, and partner/order reads the same position.
 */
const terms = [
  ['月卡', 1],
  ['季卡', 2.8],
  ['年卡', 9.5],
] as const

/** A visit to a shop has a key of its own. Its address names neither the person nor their open id. */
const visits = records(() => new Map<string, { person: number; code: string; key: string; lv: string }>())

/**
 * Prices are rounded to ten fen. At 1580 a month, a term of 2.8 makes 4424 and becomes 4420. The
 * code must belong to a known brand, which ruziva/index checks before it stores a visit.
 */
function offersOf(code: string) {
  const [, name, , month] = brandWith(code)!
  return terms.map(([term, times]) => ({ name: `${name}${term}`, price: Math.round((month * times) / 10) * 10 }))
}

/**
 * The page runs in a frame: a click on an offer fetches its order address and posts the JSON to
 * the parent window, where the app can take over. Clicks on elements without data-order do
 * nothing.
 */
function shopPage(world: World, id: string, code: string) {
  const [, name, thing] = brandWith(code)!
  const body = html`<div class="card">
      <img class="logo" src="${picture(world, `entry:${thing}`)}" alt="" />
      <h1 class="middle">${name}会员</h1>
      <p class="middle">官方直充，付款后即时到账</p>
    </div>
    <script>
      addEventListener('click', async ({ target }) => {
        const { order } = target.dataset
        if (order) parent.postMessage(await (await fetch(order)).json(), '*')
      })
    </script>`
  const buttons = offersOf(code).map(
    (offer, at) =>
      html`<button data-order="${world.base}partner/order?visit=${id}&offer=${at}">
        ${terms[at]![0]}<br />¥${yuanText(offer.price)}
      </button>`,
  )
  return outsidePage('plain', '会员权益商城', body, buttons)
}

const gone = () => webPage('会员权益商城', '<main><h1>页面已过期</h1><p>请返回后重新进入。</p></main>')

/**
 * In the vipcard answer the groups keep their titles as keys, and the monthly price is turned into
 * yuan: 1580 reads 15.8元起.
 */
export default defineArea({
  title: '合作伙伴',

  api: {
    'ruziva/vipcard': ({ world }) =>
      ok(
        Object.fromEntries(
          Object.entries(brands).map(([title, group]) => [
            title,
            group.map(([channel_code, channel_name, thing, price]) => ({
              channel_code,
              channel_name,
              channel_icon: picture(world, `entry:${thing}`),
              name_desc: `${price / 100}元起`,
            })),
          ]),
        ),
      ),
  },

  signedInApi: {
    'ruziva/index'({ world, person, data: { code = '', openid } }) {
      if (!brandWith(code)) return fail('渠道不存在')
      if (!openid) return fail('缺少 openid')
      // The hex text itself serves as key and lv, not the bytes behind it. AES-256-CBC needs 32
      // and 16 bytes, and 16 random bytes make 32 hex characters, 8 make 16. Decoding the hex
      // first would give lengths that the cipher rejects.
      const [id, key, lv] = [randomUUID(), randomBytes(16).toString('hex'), randomBytes(8).toString('hex')]
      visits(world).set(id, { person: person!.id, code, key, lv })
      // key and lv go back in the answer, while the address carries the visit's id alone.
      return ok({ url: `${world.base}partner/shop?visit=${id}`, key, lv })
    },
    'jtk/promotion': ({ world, data: { channel_code = '' } }) =>
      campaigns[channel_code] ? ok({ h5: `${world.base}partner/campaign?code=${channel_code}` }) : fail('活动已结束'),
    'meituan/promotion': ({ world, person, data: { actId } }) =>
      meituanColumns(world).some(({ link }) => String(link.parma.actId) === actId)
        ? ok({ data: { status: 0, data: `https://meituan.example.com/act/${actId}?sid=${person!.id}` } })
        : fail('活动已结束'),
  },

  web: {
    'partner/shop'(world, query) {
      const id = query.get('visit') ?? ''
      const visit = visits(world).get(id)
      return visit ? shopPage(world, id, visit.code) : gone()
    },
    'partner/order'(world, query) {
      const visit = visits(world).get(query.get('visit') ?? '')
      // An unknown visit or an offer beyond the list ends in the empty object below. A missing
      // offer becomes 0 and so means the first term.
      const offer = visit && offersOf(visit.code)[Number(query.get('offer'))]
      if (!offer) return Response.json({})
      // Books a new payable on each call, for the person stored with the visit, as this request
      // itself doesn't say who is asking.
      const payable = bookPayable(world, { from: 'membership', person: visit.person, cash: offer.price })
      // URLSearchParams encodes the offer's name, which contains Chinese characters.
      const redirectUrl = `${world.base}partner/result?${new URLSearchParams({ sn: payable.sn, name: offer.name })}`
      const record = JSON.stringify({ ...wechatFields(announce(world, 'wechat', [payable])), redirectUrl })
      const cipher = createCipheriv('aes-256-cbc', visit.key, visit.lv)
      // final returns the last padded block; without it the text couldn't be decrypted in full.
      return Response.json({ key: cipher.update(record, 'utf8', 'hex') + cipher.final('hex') })
    },
    'partner/result'(world, query) {
      // The payable is found by its number and supplies the state and amount. The name is taken
      // from the query for display.
      const payable = payables(world).find(({ sn }) => sn === query.get('sn'))
      if (!payable) return gone()
      const body = html`<div class="card">
        <h1 class="middle">${payable.state === 'paid' ? '充值成功' : '等待到账'}</h1>
        <div class="amount middle">¥${yuanText(payable.cash)}</div>
        ${rows({ 商品: query.get('name'), 订单号: payable.sn })}
      </div>`
      return outsidePage('plain', '会员权益商城', body, [])
    },
    'partner/campaign'(world, query) {
      const campaign = campaigns[query.get('code') ?? '']
      // An unknown campaign code gets the same expired page as a lost visit.
      if (!campaign) return gone()
      const [title, subtitle] = campaign
      return webPage(
        title,
        `<img src="${campaignPoster(world, campaign, [750, 420])}" alt=""><main><h1>${subtitle}</h1>
<p>每人每天可领一次，下单时自动抵扣。订单完成后，奖励积分可在“权益订单”中查看。</p><small>本活动由合作伙伴提供</small></main>`,
      )
    },
  },
})
