import type { Ad } from '../../src/platform/links'
import { builtPage } from '../builtPages'
import { cityCodeOf, hotPlaces, provinces } from '../cities'
import { defineArea, fail, ok, picture, records, type World } from '../kit'
import { poster } from '../pictures'
import { findShops, shopCategories, type ShopCategory, type ShopRow } from '../shops'

/** What the operator shows over the home tab and the my tab. */
export interface AdWindow extends Ad {
  client: number | ''
  /** 0 a picture, 1 rich text. */
  ad_type: number
  title: string
  /** The picture's address, or HTML. */
  content: string
}

export interface HomeSection {
  main_title: string
  deputy_title: string
  icon: string
}

/** The answer of `index/config`. */
export interface AppSettings {
  grey_mode: boolean
  /** Store orders that wait for their write-off; `order_sn` is "" when there are none. */
  uncancelled_orders: { order_sn: string; count: number; shop_name: string }
  home_tpl: { periphery_shop: HomeSection; card_server: HomeSection; online_shop: HomeSection }
  privacy_protocol: string
  reg_protocol: string
  poster_image: string
}

/** The answer of `home/surroundingShop`: 2 a grid of categories, 1 a row of merchants. */
export type NearbyBlock =
  { is_show: 2; lists: ShopCategory[] } | { is_show: 1; lists: Pick<ShopRow, 'id' | 'logo' | 'is_recuperation'>[] }

interface Announcement {
  id: number
  title: string
  public_announcement: string
}

const operator = records(() => ({
  ad: undefined as AdWindow | undefined,
  grey: false,
  waiting: { order_sn: '', count: 0, shop_name: '' },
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

const appSettings = (world: World): AppSettings => {
  const section = (main_title: string, deputy_title: string, thing: string): HomeSection => ({
    main_title,
    deputy_title,
    icon: picture(world, `icon:${thing}`),
  })
  return {
    grey_mode: operator(world).grey,
    uncancelled_orders: operator(world).waiting,
    home_tpl: {
      periphery_shop: section('周边商家', '到店消费享优惠', 'round-pushpin'),
      card_server: section('会员卡服务', '充得多 送得多', 'credit-card'),
      online_shop: section('线上商城', '正品好物到家', 'shopping-bags'),
    },
    privacy_protocol: `${world.base}agreement/privacy`,
    reg_protocol: `${world.base}agreement/register`,
    poster_image: poster(world, {
      size: [750, 1334],
      tone: 'gold',
      title: '邀您入驻 Lumiq',
      subtitle: '让附近的人，都来您的店',
      things: ['department-store', 'handshake', 'money-bag'],
    }),
  }
}

export default defineArea({
  title: '首页',

  api: {
    'home/getPages': ({ world, data: { pageType = 'home', adcode = '' } }) => ok(builtPage(world, pageType, adcode)),
    homeCityList: () => ok({ list: { province: provinces }, hot_list: hotPlaces }),
    'user/gpsPosition': ({ data: { lng, lat } }) => (Number(lng) && Number(lat) ? ok() : fail('缺少定位')),

    'home/adWindow': ({ world }) => ok(operator(world).ad),
    'index/config': ({ world }) => ok(appSettings(world)),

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
    showAd: {
      title: '投放弹窗广告',
      fields: { kind: 'picture', link_type: '1', system: 'ThisSystem', pages: '/onlinePages/pages/velmoraShop/index' },
      run(world, { kind, title = '会员日公告', content, link_type = '3', link, pages, system }) {
        const text = '<p>每周三是会员日，到店扫码付款享 <strong>双倍积分</strong>，抽奖再送免单机会。</p>'
        const image = poster(world, {
          size: [600, 800],
          tone: 'red',
          title: '新人专享礼',
          subtitle: '注册即领188元礼包',
          action: '立即领取',
          things: ['red-envelope', 'wrapped-gift', 'coin'],
        })
        const rich = kind === 'text'
        operator(world).ad = {
          client: 1,
          ad_type: rich ? 1 : 0,
          title,
          content: content || (rich ? text : image),
          link_type,
          link,
          pages,
          system,
        }
      },
    },
    endAd: { title: '撤下弹窗广告', run: (world) => void (operator(world).ad = undefined) },
    announce: {
      title: '发布城市公告',
      fields: { city: '330100', title: '西湖景区周末限行，请提前安排出行' },
      run(world, { city = '330100', title = '', content = `<h3>${title}</h3><p>详情请留意景区现场公告。</p>` }) {
        const { announcements } = operator(world)
        const id = 1 + Math.max(0, ...[...announcements.values()].map((one) => one.id))
        announcements.set(city, { id, title, public_announcement: content })
      },
    },
    greyMode: {
      title: '切换灰色模式',
      run: (world) => (operator(world).grey = !operator(world).grey),
    },
    storeOrder: {
      title: '留下未核销的门店订单',
      fields: { count: '1' },
      run(world, { count = '1' }) {
        const waits = Number(count) > 0
        operator(world).waiting = {
          order_sn: waits ? 'LM20260314102233' : '',
          count: Number(count),
          shop_name: waits ? '湖畔小笼馆·湖滨店' : '',
        }
      },
    },
  },
})
