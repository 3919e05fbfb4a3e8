import { records, type World } from '../kit'
import { heldCoupons, type Coupon, type HeldCoupon } from './coupons'
import { serial } from './money'

/** Vouchers that were paid for together. */
export interface Purchase {
  sn: string
  person: number
  coupon: Coupon
  payTime: number
  copies: HeldCoupon[]
}

/** The oldest first. */
export const purchases = records<Purchase[]>((world) =>
  heldCoupons(world)
    .filter((held) => held.coupon.data_type)
    .map((held) => {
      const { id, person, coupon, received } = held
      return { sn: serial(id, received), person, coupon, payTime: received, copies: [held] }
    }),
)

export const purchasesOf = (world: World, person: number): Purchase[] =>
  purchases(world).filter((purchase) => purchase.person === person)
