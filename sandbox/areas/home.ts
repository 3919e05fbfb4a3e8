import type { Ad } from '../../src/domain/web/links'
import { builtPage } from '../records/builtPages'
import { cityCodeOf, hotPlaces, provinces } from '../records/cities'
import { escape } from '../draw/drawing'
import { defineArea, fail, ok, picture, records, type Person, type World } from '../kit'
import { poster } from '../draw/pictures'
import { payeeName, waitingOf } from '../records/scanOrders'
import { findShops, shopCategories } from '../records/shops'

/** What the operator shows over the home tab and the my tab. */
interface AdWindow extends Ad {
  client: number | ''
  /** 0 a picture, 1 rich text. */
  ad_type: number
  title: string
  /** The picture's address, or HTML. */
  content: string
}

interface HomeSection {
  main_title: string
  deputy_title: string
  icon: string
}

/** The answer of `index/config`. */
interface AppSettings {
  grey_mode: boolean
  /** Store orders that wait for their write-off; `order_sn` is "" when there are none. */
  uncancelled_orders: { order_sn: string; count: number; shop_name: string }
  home_tpl: { periphery_shop: HomeSection; card_server: HomeSection; online_shop: HomeSection }
  privacy_protocol: string
  reg_protocol: string
  poster_image: string
}

interface Announcement {
  id: number
  title: string
  public_announcement: string
}

const operator = records(() => ({
  ad: undefined as AdWindow | undefined,
  grey: false,
  announcements: new Map<string, Announcement>([
    [
      '330500',
      {
        id: 1,
        title: '太湖开捕节本周六开幕，凭会员卡到店立减20元',
        public_announcement:
          '<h3>太湖开捕节</h3><p>本周六上午九点，太湖渔港开船迎新。活动当天凭 Lumiq 会员卡到店消费，满100元立减20元。</p><p>停车请走滨湖大道北入口。</p>',
      },
    ],
  ]),
}))

const appSettings = (world: World, person?: Person): AppSettings => {
  const waiting = waitingOf(world, person)
  const section = (main_title: string, deputy_title: string, thing: string): HomeSection => ({
    main_title,
    deputy_title,
    icon: picture(world, `icon:${thing}`),
  })
  return {
    grey_mode: operator(world).grey,
    uncancelled_orders: {
      order_sn: waiting[0]?.sn ?? '',
      count: waiting.length,
      shop_name: payeeName(world, waiting[0]),
    },
    home_tpl: {
      periphery_shop: section('周边商家', '到店消费享优惠', 'round-pushpin'),
      card_server: section('会员卡服务', '充得多 送得多', 'credit-card'),
      online_shop: section('线上商城', '正品好物到家', 'shopping-bags'),
    },
    privacy_protocol: `${world.base}agreement/privacy`,
    reg_protocol: `${world.base}agreement/register`,
    poster_image: poster(world, {
      size: [1125, 2148],
      tone: 'gold',
      action: '立即入驻',
      title: '邀您入驻 Lumiq',
      subtitle: '让附近的人，都来您的店',
      things: ['department-store', 'handshake', 'money-bag'],
    }),
  }
}

const adWindow = (world: World, rich: boolean): AdWindow => ({
  client: 1,
  ad_type: rich ? 1 : 0,
  title: rich ? '会员日公告' : '',
  content: rich
    ? '<p>每周三是会员日，到店扫码付款享 <strong>双倍积分</strong>。</p><p>活动期间，充值会员卡另赠 5%，可与店铺优惠同享。</p>'
    : poster(world, {
        size: [600, 800, 32],
        tone: 'red',
        title: '新人专享礼',
        subtitle: '注册即领188元礼包',
        action: '立即领取',
        things: ['red-envelope', 'wrapped-gift', 'coin'],
      }),
})

/** Where a tap on an ad leads. */
const leadsTo = (world: World, leads: string): Ad =>
  ({
    page: { link_type: 1, system: 'ThisSystem', pages: '/onlinePages/pages/velmoraShop/index' },
    web: { link_type: 2, link: `${world.base}web/story?id=tea` },
    program: { link_type: 1, system: 'MnpSystem', pages: '/pages/sales/square', link: 'leader' },
  })[leads] ?? { link_type: 3 }

export default defineArea({
  title: '首页',

  api: {
    'home/getPages': ({ world, data: { pageType = 'home', adcode = '' } }) => ok(builtPage(world, pageType, adcode)),
    homeCityList: () => ok({ list: { province: provinces }, hot_list: hotPlaces }),
    'user/gpsPosition': ({ data: { lng, lat } }) => (Number(lng) && Number(lat) ? ok() : fail('缺少定位')),

    'home/adWindow': ({ world }) => ok(operator(world).ad),
    'index/config': ({ world, person }) => ok(appSettings(world, person)),

    'home/publicAnnouncement'({ world, data: { city_code = '' } }) {
      const { id = 0, title = '' } = operator(world).announcements.get(city_code) ?? {}
      return ok({ id, title })
    },
    'home/announcementInfo'({ world, data }) {
      const found = [...operator(world).announcements.values()].find(({ id }) => id === Number(data.id))
      return found ? ok({ public_announcement: found.public_announcement }) : fail('公告已下线')
    },

    'home/checkShop': ({ world, data: { city_adcode = '' } }) =>
      ok({ is_show: findShops(world, { adcode: city_adcode }).length ? 1 : 0 }),

    /** A city with many merchants shows their categories, any other the nearest of them. */
    'home/surroundingShop'({ world, data }) {
      const { city_adcode = '', district_adcode, lng = '', lat = '' } = data
      const found = findShops(world, { adcode: district_adcode || city_adcode, field: 'distance', lng, lat })
      if (cityCodeOf(city_adcode) === '330100') return ok({ is_show: 2, lists: shopCategories(world) })
      const lists = found.slice(0, 5).map(({ id, logo, is_recuperation }) => ({ id, logo, is_recuperation }))
      return ok({ is_show: 1, lists })
    },

    'ad/MnpSystem': ({ data: { index } }) => (index ? ok({ original_id: `gh_${index}` }) : fail('小程序未配置')),
  },

  actions: {
    ad: {
      title: '弹窗广告',
      fields: (world) => ({
        kind: {
          label: '弹窗广告',
          options: { none: '没有', picture: '图片', text: '图文' },
          chosen: ['picture', 'text'][operator(world).ad?.ad_type ?? -1] ?? 'none',
        },
        leads: {
          label: '点开广告',
          options: { page: '商城', web: '网页', program: '小程序', nowhere: '不跳转' },
          chosen: 'page',
        },
      }),
      run(world, { kind, leads = 'page' }) {
        const ad = kind === 'none' ? undefined : { ...adWindow(world, kind === 'text'), ...leadsTo(world, leads) }
        operator(world).ad = ad
      },
    },
    greyMode: {
      title: '灰色模式',
      fields: (world) => ({
        grey: { label: '灰色模式', options: { 0: '关闭', 1: '开启' }, chosen: operator(world).grey ? '1' : '0' },
      }),
      run: (world, { grey = '1' }) => void (operator(world).grey = grey === '1'),
    },
    announce: {
      title: '城市公告',
      fields: { city: '330500', title: '南太湖音乐节周末开唱，请提前安排出行' },
      run(world, { city = '330500', title = '' }) {
        const { announcements } = operator(world)
        const id = 1 + Math.max(0, ...[...announcements.values()].map((one) => one.id))
        const public_announcement = `<h3>${escape(title)}</h3><p>详情请留意现场公告。</p>`
        announcements.set(city, { id, title, public_announcement })
      },
    },
  },
})
