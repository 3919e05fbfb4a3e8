import { id, list, num, record, text, type Clean } from '../../platform/clean'

/** What stands beside an online shop's name. */
export const shopHeadFields = {
  id,
  name: text,
  logo: text,
  /** 1 run by the platform itself. */
  type: num,
  /** 3 sells imports. */
  shoptype: num,
  /** Comes as a list or as "1,2". */
  other_type: (codes: unknown) => list(text)(Array.isArray(codes) ? codes : text(codes).split(',')),
  goods_on_sale: num,
}

const shopHead = record(shopHeadFields)
export type ShopHead = Clean<typeof shopHead>
