import { getCityList } from '../../../domain/place/cities'
import type { RegionNode } from '../../../domain/place/regions'
import { read, readByPost } from '../../../platform/calls'
import { change } from '../../../platform/change'
import { amount, id, list, num, record, text, type Clean } from '../../../platform/clean'
import type { ApiResult } from '../../../platform/request'

const productFields = { id, name: text, price: amount, faceprice: amount }
export type TopUpProduct = Record<keyof typeof productFields, string>

const notes = record({ title: text, content: text })
const created = record({ order_id: id })

const savedAccount = record({ card_num: text, province: text, city: text, user_ext: text })
export const noAccount = savedAccount({})

const gridCompany = record({
  id,
  name: text,
  desc: text,
  /** 1 slow, 2 fast. */
  types: list(num),
  pro: list(record({ ...productFields, type: num })),
  plat: notes,
  /** The account that the user has topped up last. */
  cardinfo: savedAccount,
})

export const getGridCompanies = () => read('wikeyun/product', {}, list(gridCompany))

export async function getCityTree(): Promise<ApiResult<RegionNode[]>> {
  const answer = await getCityList()
  const level = ({ id, name }: { id: string; name: string }) => ({ value: id, label: name })
  const provinces = answer.data.list.province.filter(({ city }) => city.length)
  return { ...answer, data: provinces.map((one) => ({ ...level(one), children: one.city.map(level) })) }
}

interface ElectricityOrder {
  province: string
  city: string
  /** The company's place among the tabs. */
  type: number
  paytype: string
  card_num: string
  livepay_id: string
  user_ext?: string
}

export const createElectricityOrder = (order: ElectricityOrder) =>
  change('wikeyun/create', { ...order, remark: '' }, created)

const attribution = record({ isp: text, prov: text, ispname: text })
export type Attribution = Clean<typeof attribution>

/** A number's first seven digits tell its province and operator. */
export const getAttribution = (mobile: string) => readByPost('chengyang/nature', { mobile }, attribution)

/** `paytype` 1 arrives within a day, 2 at once. */
const phoneProduct = record({ ...productFields, paytype: num })
export type PhoneProduct = Clean<typeof phoneProduct>
const phoneProducts = record({ fast: list(phoneProduct), slow: list(phoneProduct) })

const phoneBillData = record({
  plat: notes,
  /** `{}` and `[]` say that nothing is on offer; where it is left out, the last products still hold. */
  pro: (value) => (value ? phoneProducts(value) : undefined),
})

export const getPhoneProducts = (isp: string) => readByPost('chengyang/product', isp ? { isp } : {}, phoneBillData)

export const createPhoneOrder = (data: { id: string; code_name: string; mobile: string }) =>
  change('chengyang/create', data, created)
