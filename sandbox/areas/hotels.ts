import script from '../draw/sites.js?raw'
import { webPage } from '../draw/webPage'
import { defineArea, fail, ok, picture, type World } from '../kit'
import { bookStay, hotels, staysOf, type Hotel } from '../records/hotels'
import { usualDishes } from '../records/meals'
import { settle, stateOf } from '../records/payables'

const stateNames = { unpaid: '待支付', paid: '待入住', cancelled: '已取消', refunded: '已退款' }

const hotelRow = (world: World, { thing, ...hotel }: Hotel) => ({ ...hotel, image: picture(world, thing, hotel.id) })

const style =
  'article{display:flex;gap:14px;margin:16px 0}article img{width:96px;height:96px;border-radius:10px}article h2{margin:0}' +
  'article b{display:block;color:#f0412c}details{margin-top:32px;color:#8c8c8c;font-size:13px;overflow-wrap:anywhere}'

const site = (title: string) => () => webPage(title, `<style>${style}</style><main></main><script>${script}</script>`)

export default defineArea({
  title: '酒店与点餐',

  web: { 'web/hotel/': site('酒店'), 'web/meal/': site('点餐') },

  /* Those of "…/site" are asked by the sites, with the token that the app has handed them. */
  api: {
    'hotel/site/hotels': ({ world }) => ok(hotels.map((hotel) => hotelRow(world, hotel))),
    'meal/site/dishes': ({ world }) =>
      ok(
        usualDishes.map(({ name, spec, price, thing }) => ({
          name,
          spec,
          price: price / 100,
          image: picture(world, thing),
        })),
      ),
  },
  signedInApi: {
    'hotel/hotelOrder/hotelOrderTraces': ({ world, person }) =>
      ok({ num: staysOf(world, person!.id).filter(({ state }) => state === 'paid').length }),
    'hotel/site/stays': ({ world, person }) =>
      ok(
        staysOf(world, person!.id).map((stay) => ({
          ...hotelRow(world, stay.hotel ?? hotels[0]!),
          id: stay.id,
          sn: stay.sn,
          price: stay.cash / 100,
          state: stateNames[stateOf(stay)],
        })),
      ),
    'hotel/site/book'({ world, person, data }) {
      const hotel = hotels.find(({ id }) => id === Number(data.hotelId))
      return hotel ? ok({ id: bookStay(world, person!.id, hotel).id }) : fail('酒店不存在')
    },
    'hotel/site/pay'({ world, person, data }) {
      const stay = staysOf(world, person!.id).find(({ id }) => id === Number(data.id))
      const obstacle = stay ? settle(world, [stay], 'wechat') : '订单不存在'
      return obstacle ? fail(obstacle) : ok({ id: stay!.id })
    },
  },
})
