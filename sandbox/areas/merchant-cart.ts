import { defineArea, fail, ok, type Answer, type Call } from '../kit'
import { cartOf, cartRows, onlineCartOf, quantityOf, removeRows, setQuantity } from '../records/carts'
import { goodsImage } from '../records/goods'
import { itemOf } from '../records/items'
import { sum, yuanText } from '../records/money'
import { personWith } from '../records/people'
import { price } from '../records/pricing'

function change({ world, person, data }: Call, quantity: (held: number) => number, done: string): Answer {
  const item = itemOf(world, data.item_id)
  if (!item) return fail('商品已下架')
  const refusal = setQuantity(world, person!, item, quantity(quantityOf(world, person!, item)))
  return refusal ? fail(refusal) : ok({}, done)
}

export default defineArea({
  title: '购物车',
  signedInApi: {
    'cart/lists'({ world, person, data }) {
      const rows = cartOf(world, person!).filter(({ item }) => item.goods.shop === Number(data.shopid))
      const { shops } = price(world, person!, rows, { coupons: 'best', delivery: {} })
      const lists = shops.map(({ lines, coupons: { used }, ...part }) => ({
        cart: lines.map(({ id, item, num }) => ({
          cart_id: id,
          goods_id: item.goods.id,
          item_id: item.id,
          num,
          price: item.price.toFixed(2),
          market_price: item.market.toFixed(2),
          image: goodsImage(world, item.goods),
          goods_name: item.goods.name,
          spec_value_str: item.spec_value_str,
        })),
        usecredit: part.usablePoints ? 1 : 0,
        coupon: used ? { id: used.id, money: yuanText(part.coupon) } : null,
        all_packaging_fee: yuanText(part.packaging),
        shipping_price: yuanText(part.shipping),
        // Whether it is delivered is chosen in the checkout.
        shop_total_amount: yuanText(part.cash - part.shipping),
        shop_goods_amount: yuanText(part.goods),
        deduct_price: yuanText(part.usablePoints),
        all_deduct: yuanText(part.coupon),
        give_credit: part.givesPoints,
      }))
      return ok({ lists })
    },
    'cart/changecart': (call) => change(call, () => Number(call.data.goodsnum), '修改成功'),
    'cart/add': (call) => change(call, (held) => held + Number(call.data.goods_num), '加入购物车成功'),
    'cart/del'({ world, person, data }) {
      removeRows(world, cartRows(world, person!, data.cart_id))
      return ok({}, '删除成功')
    },
    'cart/num': ({ world, person }) => ok({ num: sum(onlineCartOf(world, person!), (row) => row.num) }),
  },
  actions: {
    fillCart: {
      title: '把商品放进购物车（规格编号x数量）',
      fields: { items: '500101x2,503501x1' },
      run(world, { items = '', mobile }) {
        const person = personWith(world, mobile)
        return items.split(',').map((entry) => {
          const [id, num = 1] = entry.split('x')
          const item = itemOf(world, id)
          if (!item) return '商品已下架'
          const refusal = setQuantity(world, person, item, Number(num))
          return refusal ?? cartOf(world, person).find((row) => row.item === item)?.id
        })
      },
    },
  },
})
