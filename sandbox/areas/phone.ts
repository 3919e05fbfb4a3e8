import type { Place, PlacePosition } from '../../src/device'
import { html } from 'hono/html'
import { cities, cityCodeOf, metres, placeOf, provinces } from '../records/cities'
import { defineArea, tellPhone, type World } from '../kit'
import { outsidePage, leave } from '../draw/outsidePage'
import { shops } from '../records/shops'

/*
 * The phone that the app runs on, and the map service that knows the places around it.
 */

/** Where the phone can be put: name, address, longitude, latitude, adcode. */
const spots = [
  ['杨公堤', '西湖区杨公堤', 120.130663, 30.240018, '330106'],
  ['武林广场', '拱墅区体育场路', 120.163974, 30.276813, '330105'],
  ['钱江新城市民中心', '上城区解放东路18号', 120.212206, 30.245853, '330102'],
  ['星光大道', '滨江区江南大道228号', 120.210862, 30.208126, '330108'],
  ['湖州南太湖', '吴兴区太湖路', 120.094012, 30.925534, '330502'],
  ['上海人民广场', '黄浦区人民大道', 121.473667, 31.230525, '310100'],
].map(([name, address, lng, lat, adcode]) => ({ name, address, lng, lat, adcode }) as Omit<Place, 'id' | 'district'>)

function places(world: World): Place[] {
  const merchants = shops(world).map((shop) => ({
    name: shop.name,
    address: shop.address,
    lng: Number(shop.longitude),
    lat: Number(shop.latitude),
    adcode: shop.district,
  }))
  return [...spots, ...merchants].map((place, index) => {
    const district = placeOf(place.adcode)
    return { ...place, id: `place-${index}`, district: district?.level === 3 ? district.name : '' }
  })
}

const nearest = <T extends { lng: number; lat: number }>(list: T[], at: { lng: number; lat: number }) =>
  list.map((place) => ({ ...place, distance: metres(at, place) })).sort((a, b) => a.distance - b.distance)

/** Far from every place it knows, the service names the city or district alone. */
function here(world: World, at: { lng: number; lat: number }): PlacePosition {
  const areas = cities
    .flatMap((city) => [city, ...(city.district ?? [])])
    .map(({ id, gcj02_lng, gcj02_lat }) => ({ name: '', adcode: id, lng: Number(gcj02_lng), lat: Number(gcj02_lat) }))
  const { name, adcode } = nearest([...places(world), ...areas], at)[0]!
  const city = cities.find(({ id }) => id === cityCodeOf(adcode))!
  const district = city.id === adcode ? '' : placeOf(adcode)!.name
  const province = provinces.find(({ id }) => id === city.parent_id)!.name
  return { ...at, name, address: { province, city: city.name, citycode: city.city_code, adcode, district } }
}

function pointOf(query: URLSearchParams) {
  const [lng = 0, lat = 0] = (query.get('location') ?? '').split(',').map(Number)
  return { lng, lat }
}
const matches = (query: URLSearchParams) => (place: Place) =>
  `${place.name}${place.address}`.includes(query.get('keywords') ?? '')

/** An answer in the service's own form, where an absent text is `[]`. */
const served = (query: URLSearchParams, fields: object) =>
  new Response(
    JSON.stringify(
      query.get('key') ? { status: '1', ...fields } : { status: '0', info: 'INVALID_USER_KEY' },
      (_, value) => (value === '' ? [] : value),
    ),
  )

const poi = ({ lng, lat, district, distance, ...named }: Place) => ({
  ...named,
  location: `${lng},${lat}`,
  ...(distance === undefined ? { district } : { adname: district, distance: String(distance) }),
})

const listOf = (text = '') => text.split(',').filter(Boolean)

export default defineArea({
  title: '手机',

  actions: {
    phone: {
      title: '手机',
      fields: ({ phone, down }) => ({
        platform: { label: '系统', options: { android: 'Android', ios: 'iPhone' }, chosen: phone.platform },
        network: { label: '网络', options: { up: '有网络', down: '没有网络' }, chosen: down ? 'down' : 'up' },
        place: {
          label: '位置',
          options: { ...Object.fromEntries(spots.map(({ name }) => [name, name])), '': '这台设备的位置' },
          chosen: spots.find(({ lng, lat }) => lng === phone.position?.lng && lat === phone.position.lat)?.name ?? '',
        },
        missing: {
          label: '没有安装',
          options: { wechat: '微信', alipay: '支付宝', other: '其他应用' },
          chosen: phone.missing,
        },
        refused: {
          label: '不允许',
          options: { location: '位置', camera: '相机', photoLibray: '相册', call_phone: '电话', notifications: '通知' },
          chosen: phone.refused,
        },
      }),
      run(world, { platform, network, place, missing, refused }) {
        const spot = spots.find(({ name }) => name === place)
        world.phone = {
          platform: platform === 'ios' ? 'ios' : 'android',
          missing: listOf(missing),
          refused: listOf(refused),
          position: spot && { lng: spot.lng, lat: spot.lat },
        }
        world.down = network === 'down'
        tellPhone(world)
      },
    },
    pushArrive: {
      title: '通知到达',
      fields: { title: '订单已发货', text: '您购买的明前龙井正在路上', pages: '/pages/my/index', scenes: '103' },
      run: (world, arrived) => tellPhone(world, { arrived }),
    },
    pushOpen: {
      title: '点开通知',
      fields: { pages: '/pages/my/index', scenes: '103', notice_id: '' },
      run: (world, extras) => tellPhone(world, { opened: extras }),
    },
  },

  web: {
    'outside/settings': () =>
      outsidePage('plain', '设置', html`<iframe src="../panel#phone" title="手机"></iframe>`, [
        leave('返回 Lumiq', { ok: true, value: undefined }),
      ]),

    'map/geocode/regeo'(world, query) {
      const { name, address } = here(world, pointOf(query))
      const city = address.city === address.province ? '' : address.city
      return served(query, { regeocode: { addressComponent: { ...address, city, building: { name } } } })
    },
    'map/place/around': (world, query) =>
      served(query, {
        pois: nearest(places(world).filter(matches(query)), pointOf(query))
          .slice(0, 20)
          .map(poi),
      }),
    'map/assistant/inputtips'(world, query) {
      const city = cityCodeOf(query.get('city') ?? '')
      const found = places(world).filter((place) => !city || cityCodeOf(place.adcode) === city)
      const mereWord = { id: '', name: query.get('keywords'), location: '' }
      return served(query, { tips: [mereWord, ...found.filter(matches(query)).slice(0, 10).map(poi)] })
    },
  },
})
