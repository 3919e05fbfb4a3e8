import { escape, hash, type ToneName } from '../draw/drawing'
import { poster } from '../draw/pictures'
import { picture, type World } from '../kit'
import { goodsImage, type Goods } from './goods'
import { isRecuperationGoods, isVoucherGoods } from './onlineShops'

/* What sellers write about their goods, and the pictures that they show. */

interface Story {
  /** Title and line of each poster, and the words below it. */
  points: [title: string, line: string, words: string][]
  facts: Record<string, string>
  promises: string[]
  use?: string[]
}

const food: Story = {
  points: [
    ['源头直采', '少一道转手 多一分新鲜', '采购团队驻在产地，逐批挑选，不合格的不上架。'],
    ['批批检测', '吃进嘴里的不将就', '每批入库前都经过农残与微生物检测，报告可向客服索取。'],
    ['用心打包', '24小时内发出', '独立缓冲包装，运输途中如有破损，拍照即可理赔。'],
  ],
  facts: { 贮存方式: '阴凉干燥处，生鲜请冷藏', 保质期: '见包装', 发货地: '浙江杭州' },
  promises: ['坏单包赔', '24小时发货', '正品保障'],
}
const things: Story = {
  points: [
    ['好用耐用', '每天都用得上', '选料扎实，出厂前逐件检验，经得起天天使用。'],
    ['细节讲究', '看得见的做工', '从手感到收边反复打样，把成本花在用得到的地方。'],
    ['售后无忧', '7天无理由退换', '不影响二次销售即可退换，质量问题运费由店铺承担。'],
  ],
  facts: { 质保期: '12个月', 包装清单: '商品、合格证、说明书', 发货地: '浙江杭州' },
  promises: ['7天无理由退换', '48小时发货', '正品保障'],
  use: ['首次使用前请阅读包装内的说明书。', '不同屏幕略有色差，请以实物为准。'],
}
const imported: Story = {
  points: [
    ['原装进口', '海外直采 全程溯源', '品牌方或一级经销商直供，扫描溯源码可查入境记录。'],
    ['保税仓直发', '海关监管 放心下单', '下单后由杭州综合保税区清关发出，通常3至5天送达。'],
  ],
  facts: { 贸易方式: '跨境保税', 保质期: '见包装', 发货地: '杭州综合保税区' },
  promises: ['保税仓发货', '假一赔十', '全程溯源'],
  use: ['按海关要求，下单须提供本人实名信息。', '跨境商品仅限个人自用，不得再次销售。'],
}
const voucher: Story = {
  points: [['到店即用', '出示券码 无需预约', '购买后在“我的订单”中查看券码，结账时出示给店员即可。']],
  facts: { 有效期: '购买后90天', 使用时间: '营业时间内，节假日通用' },
  promises: ['随时退', '过期自动退'],
  use: ['每桌限用两张，不兑现、不找零。', '不与店内其他优惠同享。', '如需发票，请在消费时向商户索取。'],
}
const stay: Story = {
  points: [
    ['住进风景里', '推窗见山 枕水而眠', '客房朝向景观，配备独立卫浴与地暖，含次日双人早餐。'],
    ['疗休养定点', '行程有人安排', '管家提前一天确认行程，可开具疗休养发票。'],
  ],
  facts: { 入住时间: '14:00以后', 离店时间: '12:00以前', 预约方式: '提前1天致电商家' },
  promises: ['未预约随时退', '可开发票'],
  use: ['入住时请出示本人身份证。', '法定节假日需补差价，请提前咨询。'],
}

/** The mall's first five categories are things to eat and drink. */
function storyOf(world: World, item: Goods): Story {
  if (isRecuperationGoods(world, item)) return stay
  if (isVoucherGoods(world, item)) return voucher
  if (item.bonded) return imported
  return item.category <= 25 ? food : things
}

const grounds: ToneName[] = ['peach', 'tea', 'sky', 'cream', 'mint', 'lilac']

function posters(world: World, item: Goods, size: [number, number]): string[] {
  return storyOf(world, item).points.map(([title, subtitle], at) =>
    poster(world, {
      size,
      tone: grounds[(hash(item.thing) + at) % grounds.length]!,
      title,
      subtitle,
      things: [...item.thing.split('+'), ['sparkles', 'check-mark-button', 'package'][at]!],
    }),
  )
}

export const galleryOf = (world: World, item: Goods): string[] => [
  goodsImage(world, item),
  picture(world, `${item.thing}+wrapped-gift`, item.id),
  ...posters(world, item, [750, 662]),
]

export function descriptionOf(world: World, item: Goods) {
  const { points, facts, promises, use = [] } = storyOf(world, item)
  const pictures = posters(world, item, [750, 860])
  const rows = Object.entries({ 商品名称: escape(item.name), ...facts }).map(
    ([name, value]) => `<p><span style="color:#999">${name}：</span>${value}</p>`,
  )
  const parts = points.map(
    ([, , words], at) =>
      `<img src="${pictures[at]}" width="750"><p style="padding:16px;text-align:center">${words}</p>`,
  )
  return {
    content: `<div style="padding:0 16px 16px;font-size:13px;line-height:2">${rows.join('')}</div>${parts.join('')}`,
    use_explain: use.map((line, at) => `<p>${at + 1}. ${line}</p>`).join(''),
    copywriting:
      '<p>划线价格为商品的市场参考价或曾经的销售价，并非原价，仅供参考。</p><p>未划线价格为商品的实时标价，成交价格随优惠券、积分的使用而变化，以订单结算页为准。</p><p>如对商品或价格有疑问，请在购买前联系客服。</p>',
    service_promise: promises.map((explanation) => ({ image: picture(world, 'icon:check-mark-button'), explanation })),
  }
}
