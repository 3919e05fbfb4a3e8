import type { Order } from '../../domain/order/detail'
import type { OrderSummary } from '../../domain/settlement/xsCart'

interface SummaryGoods {
  image: string
  name: string
  spec_value: string
  price?: string
  num: number
  /** When its flash sale ends, in Unix seconds. */
  saleEnd?: number
}

/** An online order as the cashier shows it. */
export interface CashierOrderSummary {
  name: string
  telephone: string
  address: string
  shop: { logo: string; shop_name: string; shoptype: number; goods: SummaryGoods[] }[]
  goodsAmount: string
  /** None for goods that are codes. */
  yunFree?: string
  memberAmount: string
  discountAmount: string
  platformCouponPrice: string
  cardAmount: string
  smartCardAmount: string
  creditDiscountAmount: string
  totalAmount: string
}

const sharedAmounts = (order: Order | Omit<OrderSummary, 'address'>) => ({
  discountAmount: order.discount_amount,
  platformCouponPrice: order.platform_coupon_price,
  creditDiscountAmount: order.credit_discount_amount,
  totalAmount: order.total_amount,
})

export const summaryOfOrder = (order: Order): CashierOrderSummary => ({
  name: order.consignee,
  telephone: order.mobile,
  address: order.delivery_address,
  shop: [
    {
      ...order.shop,
      shop_name: order.shop.name,
      goods: order.order_goods.map(({ image, goods_name, spec_value, goods_price, goods_num }) => ({
        image,
        name: goods_name,
        spec_value,
        price: goods_price,
        num: goods_num,
      })),
    },
  ],
  goodsAmount: order.goods_price,
  yunFree: order.is_kaquan ? undefined : order.shipping_price,
  memberAmount: order.member_amount,
  cardAmount: order.card_amount,
  smartCardAmount: order.smart_card_amount,
  ...sharedAmounts(order),
})

export const summaryOfSettlement = ({ address, ...priced }: OrderSummary): CashierOrderSummary => ({
  name: address?.contact ?? '',
  telephone: address?.telephone ?? '',
  address: address ? address.city + address.district + address.address : '',
  shop: priced.shop.map((shop) => ({
    ...shop,
    goods: shop.goods.map((goods) => ({ ...goods, saleEnd: goods.is_seckill ? goods.seckill_end_times : undefined })),
  })),
  goodsAmount: priced.goods_amount,
  yunFree: priced.shipping_price,
  memberAmount: priced.member_discount_amount,
  cardAmount: priced.allcrad_discount_amount,
  smartCardAmount: priced.smart_card_deduction_amount,
  ...sharedAmounts(priced),
})
