/*
 * Turns a page type and an area code into a list of widget records. `builtPage` chooses between
 * the activity area, the full Hangzhou page and the smaller page of another city, and each page
 * builder puts its list together from small factories for links, pictures and widgets. Links are
 * plain data, while pictures, goods, orders and codes are looked up through the `world` that is
 * handed down from call to call. The lists are put together anew on each call, so they follow the
 * records as they stand then. The fixed links are made as the module loads, so `page` has to stand
 * above them.
 */
import type { WidgetLink } from '../../src/domain/web/links'
import { cityCodeOf, placeOf } from './cities'
import { packCode } from './couponPack'
import { pointsCardCode } from './shopPoints'
import { film } from '../draw/film'
import { flashSale, goods, goodsRow, isLocal, mallCategoryId, type Goods } from './goods'
import { orders } from './orders'
import { picture, type World } from '../kit'
import { poster, type Poster } from '../draw/pictures'
import {
  widget,
  type BuiltPage,
  type GraphicItem,
  type GroupGoods,
  type PictureItem,
  type WidgetRecord,
  type Widgets,
} from './widgets'

/*
 * The pages that the operator has put together in the page builder: lists of widgets with their content and styles.
 */

const page = (path: string): WidgetLink => ({ type: 'shop', link_type: 1, path })
/**
 * Unlike `page`, this sets `link_type` 2 and carries an `index` beside the path. The calls below
 * give 'leader' or 'lumiq' for it.
 */
const program = (path: string, index: string): WidgetLink => ({ type: 'shop', link_type: 2, path, index })
/**
 * The address sits in `params.url` here, so code that reads `path` from a link has to look at
 * `type` first. Callers append `web/...` straight to `world.base`, which therefore has to end in a
 * slash.
 */
const web = (url: string): WidgetLink => ({ type: 'custom', params: { url } })
/**
 * The list page gets its id and title as JSON within the query, for example
 * `data={"id":1,"name":"美食餐饮"}`. The JSON goes in unescaped, so keep names free of `&` and `#`,
 * which would end the value early.
 */
const merchants = (id: number, name: string) =>
  page(`/packagePageA/pages/index/card/card_list?data=${JSON.stringify({ id, name })}`)
/**
 * The category is named by its label and turned into an id by `mallCategoryId`. `some` in
 * `areaPage` filters by the same function, so a picture's link and the goods listed under the same
 * label agree.
 */
const aisle = (category: string) =>
  page(
    `/onlinePages/pages/velmoraShop/index?data=${JSON.stringify({ from: 'classify', fromId: mallCategoryId(category) })}`,
  )

/**
 * Ends in a slash because the entries append `index?q=...` or `detail?id=...` directly.
 */
const pointsCardPages = '/packagePageA/pages/my/club-card/integral-card/'

/**
 * This one object is the link of several widgets on all three pages, as are the constants below it
 * on theirs. Treat them as read-only: a change in place could show up wherever the link is used.
 */
const mall = page('/onlinePages/pages/velmoraShop/index')
const recharge = page('/packagePageA/pages/index/invest/outlets_invest_list/outlets_invest_list')
const coupons = page('/onlinePages/pages/velmoraShop/get-coupon-centre')
const points = page('/onlinePages/pages/velmoraShop/integral')
/**
 * Used by one entry and two picture cards of the Hangzhou page. The entry 疗养基地 leads to
 * `travel/index` instead, so changing this path doesn't move that one.
 */
const travel = page('/page_other/pages/travel/index_old')
const phoneTopUp = page('/page_other/pages/recharge/index')
/**
 * `seckill` has a local variable of the same name that holds sale data. This link is used by the
 * opening picture of `areaPage`.
 */
const sale = page('/onlinePages/pages/velmoraShop/seckill')
/** The mall's activity area that `areaPage` draws. */
const springArea = page('/onlinePages/pages/velmoraShop/special?id=1&page_id=21')

/**
 * Looks the id up by the beginning of the name, so the link survives a change of ids but not of
 * the name. The first match wins. If nothing matches, reading `id` throws and the whole page fails
 * to build.
 */
const stay = (world: World, name: string) =>
  page(`/page_other/pages/travel/shop_detail?id=${goods(world).find((item) => item.name.startsWith(name))!.id}`)

/**
 * The order that the entry 疗养直订 hands over as JSON, so that the payment page can be opened without
 * choosing goods first. Its shop, 128, is the one that the entry 梅家坞山居 opens.
 */
const oneNight = { type: 'shopPay', shopId: 128, goods: [{ goods_id: 12801, item_id: 1280101, shop_id: 128, num: 1 }] }
/**
 * Two entries send this same place under different parameter names: `data` for `openLocation` and
 * `location` for the hotel map. The coordinates are strings, and the street stands only in
 * `hotelAddressTip`.
 */
const hotelPlace = {
  latitude: '30.2428',
  longitude: '120.1583',
  address: '西子湖畔酒店',
  addressName: '西子湖畔酒店',
  hotelAddressTip: '上城区南山路37号',
}

const payPages = '/packagePageA/pages/index/pay_order/'
/**
 * Fixes the folder and the index, so callers give only the last part, which may bring its own
 * query. `transfer_pay` becomes `/page_other/pages/app_order/transfer_pay`.
 */
const ownProgram = (path: string) => program(`/page_other/pages/app_order/${path}`, 'lumiq')
/** What a supplier's app would hand to the mini program. */
const supplyOrder = (world: World) => ({
  url: `${world.base}api/ordering/`,
  header: { version: '1.0' },
  body: { amount: '128' },
  api_type: 'purchase',
})

/**
 * Both ways of filling a goods group, `named` and `some`, go through here, so the price fields are
 * mapped in one place.
 */
const groupGoods = (world: World, item: Goods): GroupGoods => {
  const row = goodsRow(world, item)
  // The group widget's price fields are filled from the row's: `sell_price` from `min_price` and
  // the struck-through `lineation_price` from `market_price`. The spread makes a new object, so
  // the row itself stays as it was and its own price fields are still there.
  return { ...row, sell_price: row.min_price, lineation_price: row.market_price }
}

/**
 * The result follows the order of `names`, not that of the goods list. Each name is only the
 * beginning of a goods name, and the first match is taken. Stock isn't looked at, unlike in
 * `some`. The `!` merely quiets the type checker, so a renamed product has to be renamed in the
 * calls too.
 */
const named = (world: World, names: string[]): GroupGoods[] =>
  names.map((name) =>
    groupGoods(
      world,
      goods(world).find((item) => item.name.startsWith(name))!,
    ),
  )

/** A drawn picture that leads somewhere, with the corners of the cards around it. */
const advert = (
  world: World,
  size: Poster['size'],
  tone: Poster['tone'],
  title: string,
  subtitle: string,
  things: string,
  link: WidgetLink,
  action?: string,
): PictureItem => ({ url: poster(world, { size, tone, title, subtitle, things: things.split('+'), action }), link })

/**
 * Only the slides and the height differ between calls. The slides passed in are all drawn at 702
 * by 300, so a new slide should keep that shape to match its neighbours.
 */
const banner = (data: PictureItem[], height = 150) =>
  widget(
    'banner',
    { data },
    {
      border_radius: 12,
      banner_img_height: height,
      indicator_style: 'line',
      indicator_align: 'center',
      indicator_color: '#ffffff',
    },
  )

/**
 * The look that goods groups share. `group` copies it before laying a call's own styles over it,
 * so one group's changes never reach the next.
 */
const groupStyles: Widgets['goodsgroup']['styles'] = {
  margin: 8,
  content_bg_color: 'transparent',
  border_radius_top: 12,
  border_radius_bottom: 12,
  bg_color: '#ffffff',
  goods_border_radius: 10,
  title_color: '#222222',
  title_font_size: 14,
  price_color: '#f0412c',
  price_font_size: 17,
  scribing_price_color: '#b0b0b0',
  scribing_price_font_size: 11,
}

/**
 * `style` picks the layout, and `styles` is spread last, so its keys win over `groupStyles`. The
 * call with `{ title_font_size: 12, price_font_size: 15 }` gets 12 and 15 in place of 14 and 17
 * and keeps the remaining defaults.
 */
const group = (style: Widgets['goodsgroup']['content']['style'], data: GroupGoods[], styles = {}) =>
  widget(
    'goodsgroup',
    {
      style,
      data,
      show_title: true,
      show_price: true,
      show_scribing_price: true,
      show_btn: true,
      btn_text: '立即抢购',
    },
    { ...groupStyles, ...styles },
  )

/**
 * The link to more is switched on for each heading, which is why `link` is required while its
 * label falls back to 更多.
 */
const heading = (title: string, subtitle: string, link: WidgetLink, more_title = '更多') =>
  widget(
    'title',
    { title, subtitle, show_more: true, more_title, link },
    {
      title_color: '#222222',
      title_font_size: 18,
      subtitle_color: '#9a9a9a',
      subtitle_font_size: 12,
      more_color: '#9a9a9a',
      padding_top: 10,
    },
  )

/** Rows stand below one another in style 1, so only the first few are shown there. */
const seckill = (world: World, style: 1 | 2) => {
  // Splits the rows from the other fields of the sale, so that the rows can be shortened without
  // touching the rest. The local `sale` hides the link of that name within this function.
  const { lists, ...sale } = flashSale(world)
  // With six rows, style 1 sends four and style 2 sends all six; with three, both send three.
  // `slice` copies, so the list from `flashSale` keeps its length.
  return widget(
    'seckill',
    {
      data: { ...sale, lists: style === 1 ? lists.slice(0, 4) : lists },
      header_bg_type: 1,
      header_bg_image: '',
      header_icon_image: picture(world, 'icon:high-voltage'),
      header_title: '限时秒杀',
      show_haeder_more: true,
      header_more_text: '更多好价',
      style,
      show_title: true,
      show_sell: true,
    },
    {
      content_bg_color: '#fff0ea',
      border_radius_top: 12,
      border_radius_bottom: 12,
      header_bg_color: 'transparent',
      header_title_color: '#222222',
      header_title_size: 17,
      header_more_color: '#9a9a9a',
      margin: 8,
      goods_bg_color: '#ffffff',
      goods_border_radius: 10,
      title_color: '#222222',
      sell_color: '#f0412c',
    },
  )
}

/**
 * Only the hint in the field varies. The city pages use this `search2` widget, whereas `areaPage`
 * sets up a plain `search` with its own content and styles.
 */
const citySearch = (text: string) =>
  widget(
    'search2',
    { text },
    {
      bg_color: '#ffffff',
      text_align: 'left',
      border_radius: 18,
      bd_color: '#f6b149',
      icon_color: '#9a9a9a',
      color: '#9a9a9a',
      img_width: 50,
      img_height: 28,
      padding_top: 6,
      padding_bottom: 8,
      root_bg_color: '#ffffff',
    },
  )

/**
 * Each entry is a tuple of label, picture name and link. The first two are both strings, so the
 * compiler won't notice if they are swapped. The picture name gets the prefix `entry:`, so
 * 'ticket' asks `picture` for `entry:ticket`. `row` is passed on unchanged: 5 on the Hangzhou
 * page, 4 on the smaller one.
 */
const navigation = (world: World, row: number, entries: [name: string, thing: string, link: WidgetLink][]) =>
  widget(
    'navigation',
    {
      style: 1,
      row,
      data: entries.map(([name, thing, link]) => ({ name, url: picture(world, `entry:${thing}`), link })),
    },
    { bg_color: '#ffffff', border_radius: 12, img_border_radius: 14, color: '#333333' },
  )

/**
 * Wraps each text as `{ name }`, the shape the widget's data has. `areaPage` writes its notice out
 * in full because it needs `icon_type` 2, a drawn icon and no tag.
 */
const notices = (names: string[]) =>
  widget(
    'notice',
    { data: names.map((name) => ({ name })), icon_type: 1, icon: '', show_tag: true },
    { bg_color: '#ffffff', border_radius: 12, line_color: '#ececec', color: '#333333' },
  )

/**
 * Carries wording and colours only. No shops and no link are passed, so they can't be changed from
 * here.
 */
const rechargeMerchants = () =>
  widget(
    'title2',
    {
      title: '会员充值',
      hidden_subtitle: false,
      subtitle_icon: '',
      subtitle: '充得多 送得多',
      show_more: true,
      more_title: '全部门店',
      bold_show_more: false,
    },
    {
      bg_color: '#ffffff',
      border_radius_top: 12,
      border_radius_bottom: 12,
      title_color: '#222222',
      title_font_size: 17,
      subtitle_color: '#f08c1e',
      subtitle_font_size: 12,
      more_color: '#9a9a9a',
    },
  )

/**
 * These widgets get neither content nor styles, so a page decides only whether and where they
 * stand. The name is limited to the three that are used this way, which keeps a widget that needs
 * content from being added empty by mistake.
 */
const block = (name: 'platform' | 'tabs2' | 'navigation2') => widget(name, {}, {})

/**
 * Leans on particular records: the goods named in `stay` and `named` have to exist, and there has
 * to be at least one order, since 支付小票 takes the `sn` of the last one in the list. If one of them
 * is gone, the page can't be built.
 */
function hangzhouPage(world: World): WidgetRecord[] {
  // Fixes the text colours, so a card chooses only its background. `kind` goes to `picture` as it
  // is, without the `entry:` prefix of the navigation, and may join two things with a plus, such
  // as `teapot+herb`.
  const card = (title: string, subtitle: string, kind: string, bg_color: string, link: WidgetLink): GraphicItem => ({
    url: picture(world, kind),
    title,
    subtitle,
    bg_color,
    title_color: '#222222',
    subtitle_color: '#7d7d7d',
    link,
  })
  // Widgets are sent in the order of this array. In a `rubik`, the picture sizes belong to its
  // `style`: in style 4 one picture is 268 high and two are 124, and 124 + 124 + 20 = 268. Change
  // the style and the sizes together. The codes in the `q` parameters are percent-encoded, because
  // a reserved character such as `&` would otherwise cut them off.
  return [
    citySearch('搜商品、商家、优惠'),
    banner([
      advert(
        world,
        [702, 300],
        'tea',
        '明前龙井上新',
        '狮峰山核心产区 一芽一叶',
        'teapot+herb+teacup-without-handle',
        springArea,
        '进入会场',
      ),
      advert(
        world,
        [702, 300],
        'red',
        '周末食惠局',
        '本地美食团购低至5折',
        'pot-of-food+dumpling+bubble-tea',
        merchants(1, '美食餐饮'),
        '马上吃',
      ),
      advert(
        world,
        [702, 300],
        'sky',
        '一卡全城通用',
        '会员充值最高送900元',
        'credit-card+coin+wrapped-gift',
        recharge,
        '去充值',
      ),
      advert(
        world,
        [702, 300],
        'night',
        '夜游大运河',
        '跟着灯影逛拱宸桥',
        'red-paper-lantern+sake+canoe',
        web(`${world.base}web/story?id=ride`),
        '看攻略',
      ),
    ]),
    navigation(world, 5, [
      ['美食餐饮', 'steaming-bowl', merchants(1, '美食餐饮')],
      ['会员充值', 'credit-card', recharge],
      ['线上商城', 'shopping-bags', mall],
      ['领券中心', 'ticket', coupons],
      ['话费充值', 'mobile-phone', phoneTopUp],
      ['酒店住宿', 'hotel', page('/pages/my/hotelWebview')],
      ['疗休养', 'national-park', travel],
      ['积分优选', 'coin', points],
      ['电影演出', 'clapper-board', merchants(9, '电影演出')],
      ['团长分销', 'handshake', program('/pages/sales/square', 'leader')],
    ]),
    notices(['西湖景区周末单双号限行，出行请留意', '本月积分将于月底到期，记得使用', '满觉陇、龙井村新增12家合作商家']),
    widget(
      'rubik',
      {
        style: 4,
        data: [
          advert(world, [335, 268, 24], 'cream', '积分当钱花', '好物用积分换', 'coin+wrapped-gift', points, '去看看'),
          advert(world, [335, 124, 24], 'rose', '领券中心', '满100减20', 'ticket', coupons),
          advert(
            world,
            [335, 124, 24],
            'mint',
            '餐饮特惠',
            '喝茶低至9.9',
            'bubble-tea',
            page('/page_other/pages/meal_drinks/index'),
          ),
        ],
      },
      { margin: 0 },
    ),
    seckill(world, 2),
    block('tabs2'),
    rechargeMerchants(),
    block('navigation2'),
    widget(
      'rubik',
      {
        style: 3,
        data: [
          advert(world, [230, 270, 24], 'peach', '水果鲜到', '产地直发', 'cherries+peach', aisle('新鲜水果')),
          advert(
            world,
            [230, 270, 24],
            'lilac',
            '进口好物',
            '保税仓发货',
            'wine-glass+cheese-wedge',
            aisle('进口好物'),
          ),
          advert(world, [230, 270, 24], 'tea', '江南茶席', '春茶尝鲜', 'teapot+herb', aisle('茶酒饮品')),
        ],
      },
      { margin: 8 },
    ),
    heading('春日鲜食', '当季就要吃当季的', springArea, '进会场'),
    group(
      3,
      named(world, ['丹东99草莓', '奉化水蜜桃', '安吉竹林土鸡', '明前西湖龙井', '舟山冷冻大虾仁', '黄山土蜂蜜']),
    ),
    widget(
      'graphic',
      {
        data: [
          card('苏堤骑行', '2小时15元起', 'bicycle+deciduous-tree', '#eaf5ee', merchants(7, '运动健身')),
          card('龙井村喝茶', '怎么泡一杯明前茶', 'teapot+herb', '#f1f6e4', web(`${world.base}web/story?id=tea`)),
          card('西溪摇橹', '看芦苇与白鹭', 'canoe+evergreen-tree', '#e8f3fb', travel),
          card('梅家坞小住', '竹海茶山套房', 'houses+herb', '#eef6ea', stay(world, '竹海茶山')),
          card(
            '午市自助',
            '到店套餐示例',
            'fork-and-knife-with-plate',
            '#fff3e0',
            page('/packagePageA/pages/index/card/card_detail_up'),
          ),
          card('良渚看展', '一日慢游路线', 'amphora+classical-building', '#fbf1e2', travel),
        ],
      },
      { border_radius_top: 12, border_radius_bottom: 12 },
    ),
    navigation(world, 5, [
      [
        '安全检测',
        'shield',
        page('/otherPages/pages/setting/vip-setting-check?data={"token":"token-qinghe","mobile":"13800000002"}'),
      ],
      ['关注公众号', 'loudspeaker', page('/otherPages/pages/accountArticle/index?from=miniProgram&userId=10086')],
      ['会员卡章程', 'page-with-curl', page('/packagePageA/pages/index/agreement/help?content_id=article-4')],
      ['隐私政策', 'locked', page('/packagePageA/pages/index/agreement/article?content_id=article-3')],
      ['钱包开通', 'purse', page('/otherPages/pages/lianlian/temp?msg=钱包已开通')],
      ['杭城老字号', 'red-paper-lantern', page('/page_other/pages/qualityGoods/store')],
      ['浙里好店', 'convenience-store', page('/packagePageC/pages/qualityGoods/index')],
      ['本区老字号', 'scroll', page('/packagePageC/pages/qualityGoods/store')],
    ]),
    navigation(world, 5, [
      ['网页登录', 'globe-with-meridians', page('/pages/H5/H5Auth?code=cat')],
      ['小程序登录', 'key', page('/otherPages/pages/login/miniLogin')],
      ['支付宝回跳', 'right-arrow-curving-left', page('/otherPages/pages/login/appCFn?auth_code=sample')],
      ['下载应用', 'mobile-phone-with-arrow', page('/pages/H5/user_download')],
      ['权限说明', 'clipboard', page('/pages/index/app_auth')],
      ['旧商城链接', 'shopping-bags', page('/pages/velmoraShop/index')],
      ['旧付款链接', 'credit-card', page('/pages/index/outlets_invest_list')],
      ['开发测试', 'test-tube', page('/page_other/pages/testPages/index')],
    ]),
    navigation(world, 5, [
      ['活动预约', 'spiral-calendar', page('/packagePageB/pages/collection/index')],
      ['配送申请', 'motor-scooter', page('/packagePageB/pages/collection/other_index')],
      ['店铺直达', 'link', page('/otherPages/pages/blank/blank?shop_id=101&shop_type=1')],
      ['伙伴小程序', 'puzzle-piece', page('/otherPages/pages/testUrl/MiniProgram')],
      ['空白样例', 'page-facing-up', page('/otherPages/pages/testUrl/webViewUrl')],
      ['发票中心', 'receipt', page('/page_other/pages/receipt/applyFor_invoice/invoice_center')],
      ['会员卡海报', 'framed-picture', page('/page_other/pages/share_business/invest_hyCard?shop_id=115')],
      ['福利卡海报', 'red-envelope', page('/page_other/pages/share_business/invest_flCard?shop_id=9007')],
    ]),
    navigation(world, 5, [
      ['扫码券包', 'ticket', page(`/packagePageA/pages/my/coupons/index?q=${encodeURIComponent(packCode(world))}`)],
      ['适用门店', 'department-store', page('/packagePageA/pages/index/card/coupon-apply-store')],
      ['扫码付款', 'camera', page('/pages/scan/index')],
      ['红包攻略', 'red-envelope', page('/page_other/pages/strategy/index')],
      ['专用积分', 'coin', page('/packagePageA/pages/my/integral/integral-special')],
      ['积分卡兑入', 'wrapped-gift', page(`${pointsCardPages}index?q=${encodeURIComponent(pointsCardCode(world))}`)],
      ['我的积分卡', 'credit-card', page(`${pointsCardPages}detail?id=101`)],
      ['幸运大转盘', 'party-popper', page('/page_other/pages/lottery/index')],
    ]),
    navigation(world, 5, [
      ['小程序下单', 'shopping-cart', ownProgram(`create_order?data=${JSON.stringify(supplyOrder(world))}`)],
      ['小程序支付', 'money-with-wings', ownProgram('transfer_pay')],
      ['小程序查单', 'magnifying-glass-tilted-left', ownProgram('app_check_pay')],
      ['支付小票', 'receipt', page(`${payPages}pay_wx_ticket?out_trade_no=${orders(world).at(-1)!.sn}`)],
      ['充值失败', 'cross-mark', page('/packagePageA/pages/index/invest/invest_pay_error?data={"shopId":101}')],
      ['收银台样例', 'abacus', page(`${payPages}index`)],
      ['退款售后', 'package', page('/onlinePages/pages/order/order-afterSale/order-afterSale')],
      ['评价中心', 'memo', page('/onlinePages/pages/order/comment/index')],
      ['裁切样例', 'scissors', page('/page_other/pages/share_business/index')],
    ]),
    navigation(world, 5, [
      ['疗养基地', 'camping', page('/page_other/pages/travel/index')],
      ['梅家坞山居', 'teapot', page('/page_other/pages/travel/shop_home2?shopId=128')],
      ['疗养直订', 'bed', page(`/page_other/pages/travel/pay_order?data=${JSON.stringify(oneNight)}`)],
      ['疗养搜索', 'magnifying-glass-tilted-left', page('/page_other/pages/travel/search')],
      ['在线点餐', 'takeout-box', page('/packagePageC/pages/meal/mealWebview?brand_id=1')],
      ['酒店导航', 'round-pushpin', page(`/packagePageC/pages/hotel/openLocation?data=${JSON.stringify(hotelPlace)}`)],
      ['酒店地图', 'world-map', page(`/page_other/pages/hotel/index?location=${JSON.stringify(hotelPlace)}`)],
    ]),
    widget('blank', {}, { height: 6, padding_top: 0, padding_bottom: 0 }),
    block('platform'),
  ]
}

/** The page of every other city: smaller, with its name in it. */
function cityPage(world: World, name: string): WidgetRecord[] {
  // Drops only a final 市, so 宁波市 becomes 宁波 and reads naturally inside a sentence, while a name
  // without that ending stays whole. The page title in `builtPage` keeps the full name.
  const city = name.replace(/市$/, '')
  // Uses no goods and no orders, so it can be built for any city name. The slide calls `poster`
  // directly, which is why its `things` are an array here and not one string joined by plus signs.
  return [
    citySearch(`在${city}搜好店、好物`),
    banner(
      [
        {
          url: poster(world, {
            size: [702, 300],
            tone: 'mint',
            title: `${city}，你好`,
            subtitle: '本地好店陆续入驻中',
            action: '逛商城',
            things: ['houses', 'deciduous-tree', 'shopping-bags'],
          }),
          link: mall,
        },
      ],
      150,
    ),
    navigation(world, 4, [
      ['线上商城', 'shopping-bags', mall],
      ['领券中心', 'ticket', coupons],
      ['话费充值', 'mobile-phone', phoneTopUp],
      ['积分优选', 'coin', points],
    ]),
    rechargeMerchants(),
    block('navigation2'),
    widget('separate', { separate: 'dashed' }, { line_color: '#e2e2e2' }),
    block('platform'),
  ]
}

/** The mall's activity area "春茶与鲜食": the other widgets and layouts. */
function areaPage(world: World): WidgetRecord[] {
  // Local goods and those with no stock left are dropped once, before any category is picked, so a
  // sold-out product doesn't take up a place in the lists that `some` fills.
  const onSale = goods(world).filter((item) => !isLocal(item) && item.stock > 0)
  // Filters before it cuts; the other way round, goods of other categories would use up the count.
  // Rows are made last, only for what is shown. Too few goods give a shorter list and none give an
  // empty one: `some('肉蛋水产', 3)` with two in stock returns two.
  const some = (category: string, count: number) =>
    onSale
      .filter((item) => item.category === mallCategoryId(category))
      .slice(0, count)
      .map((item) => groupGoods(world, item))
  // This layout shows pictures about twice as wide as high.
  const wideTea = poster(world, {
    size: [702, 323],
    tone: 'tea',
    title: '狮峰龙井',
    subtitle: '清明前采 当日炒制',
    things: ['teapot', 'herb', 'teacup-without-handle'],
  })
  // Picture sizes go with the layouts: in style 6 one picture of 702 stands with two of 351, and
  // 351 + 351 = 702. The single product of `group(1, ...)` is copied with `wideTea` as its image,
  // since 702 by 323 is about 2.2 to 1; coming from `named`, it is shown even when out of stock.
  // The video needs only a picture address, so it takes `.url` from `advert` and the link given
  // there is dropped.
  return [
    widget(
      'rubik',
      {
        style: 1,
        data: [advert(world, [750, 420], 'tea', '春茶与鲜食', '尝一口江南春天', 'teapot+herb+cherries', sale)],
      },
      { margin: 0, padding_horizontal: 0, padding_top: 0 },
    ),
    widget(
      'search',
      { text: '搜春茶、鲜果、时令菜' },
      { bg_color: '#ffffff', text_align: 'center', border_radius: 18, icon_color: '#4c8b4a', color: '#9a9a9a' },
    ),
    widget(
      'coupon',
      {
        data: [
          { id: 1, money: '10', condition: '满99可用', name: '春茶会场券', link: coupons },
          { id: 2, money: '30', condition: '满199可用', name: '春茶会场券', link: coupons },
          { id: 3, money: '60', condition: '满399可用', name: '鲜食会场券', link: coupons },
          { id: 4, money: '100', condition: '满699可用', name: '全场通用券', link: coupons },
        ],
      },
      { bg_color: '#fff0ea', color: '#f0412c', border_radius: 10 },
    ),
    widget(
      'notice',
      {
        data: [{ name: '会场商品满199元包邮，偏远地区除外' }, { name: '明前茶现采现炒，48小时内发货' }],
        icon_type: 2,
        icon: picture(world, 'icon:loudspeaker'),
        show_tag: false,
      },
      { bg_color: '#ffffff', border_radius: 12, line_color: '#ececec', color: '#333333' },
    ),
    seckill(world, 1),
    widget(
      'rubik',
      {
        style: 6,
        data: [
          advert(
            world,
            [702, 188, 24, 6],
            'cream',
            '买茶送杯',
            '单笔满268元送手绘盖碗',
            'teacup-without-handle+wrapped-gift',
            aisle('茶酒饮品'),
          ),
          advert(world, [351, 188, 24, 6], 'peach', '鲜果专区', '坏果包赔', 'strawberry', aisle('新鲜水果')),
          advert(world, [351, 188, 24, 6], 'mint', '粮油专区', '量贩更省', 'sheaf-of-rice', aisle('粮油调味')),
        ],
      },
      { margin: 0 },
    ),
    heading('今日主推', '掌柜亲自试过', mall),
    group(1, [{ ...named(world, ['明前西湖龙井'])[0]!, image: wideTea }]),
    widget(
      'video',
      {
        url: film(world),
        poster: advert(world, [702, 395], 'tea', '一片叶子的旅程', '从茶园到茶杯', 'herb+teapot', mall).url,
      },
      { border_radius: 12 },
    ),
    heading('时令鲜食', '产地直发 坏单包赔', aisle('肉蛋水产')),
    group(4, some('肉蛋水产', 3)),
    widget('separate', { separate: 'dashed' }, { line_color: '#dcdcdc' }),
    widget(
      'rubik',
      {
        style: 5,
        data: [
          advert(world, [351, 188, 24, 6], 'sky', '牛奶饮品', '第2件半价', 'glass-of-milk', aisle('茶酒饮品')),
          advert(world, [351, 188, 24, 6], 'rose', '美妆个护', '满199减40', 'lipstick', aisle('美妆个护')),
          advert(world, [351, 188, 24, 6], 'lilac', '数码家电', '以旧换新', 'headphone', aisle('数码家电')),
          advert(world, [351, 188, 24, 6], 'cream', '休闲零食', '9.9元起', 'cookie', aisle('休闲零食')),
        ],
      },
      { margin: 0 },
    ),
    widget(
      'tabs',
      {
        data: [
          { name: '鲜果', data: some('新鲜水果', 6) },
          { name: '零食', data: some('休闲零食', 6) },
          { name: '茶饮', data: some('茶酒饮品', 6) },
          { name: '家居', data: some('居家日用', 6) },
        ],
      },
      { color: '#666666', active_color: '#f08c1e', goods_border_radius: 10 },
    ),
    group(5, some('进口好物', 6), { title_font_size: 12, price_font_size: 15 }),
    widget(
      'rubik',
      {
        style: 2,
        data: [
          advert(world, [346, 160, 24], 'gold', '积分当钱花', '100积分抵1元', 'coin', points),
          advert(world, [346, 160, 24], 'red', '天天领红包', '最高88元', 'red-envelope', coupons),
        ],
      },
      { margin: 8 },
    ),
    group(2, some('美妆个护', 4)),
    block('tabs2'),
    block('navigation2'),
    block('platform'),
  ]
}

/** Sends the page that `home/getPages` asks for; an adcode without a page of its own gets its city's. */
export function builtPage(world: World, pageType: string, adcode: string): BuiltPage {
  // Checked first, so the area code plays no part for this page. Any other page type falls through
  // to the city pages.
  if (pageType === 'prefectureDetail')
    return { common: { title: '春茶与鲜食', background: '#f6f6f6' }, content: areaPage(world) }
  // `||` also catches an empty string, which `??` would let through, so a caller without a
  // location gets Hangzhou, 330100. `cityCodeOf` is applied before the comparison below, which
  // expects a city's code.
  const city = cityCodeOf(adcode || '330100')
  // `placeOf` may find nothing. The fallback makes sure that the title and `cityPage` have a
  // string to work with.
  const name = placeOf(city)?.name ?? '杭州市'
  // The choice goes by code and not by name, so a change in how places are named can't switch the
  // page.
  const content = city === '330100' ? hangzhouPage(world) : cityPage(world, name)
  return { common: { title: name, background: '#f6f6f6' }, content }
}
