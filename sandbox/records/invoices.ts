import type { Stay as StayFields, Title } from '../../src/features/invoices/api'
import { picture, records, type World } from '../kit'
import { liveCases } from './afterSales'
import { hotels, staysOf, type Stay } from './hotels'
import { clockText, daysAgo, now, yuanText } from './money'
import { shopSummary } from './onlineShops'
import { orders, orderStatus } from './orders'
import { cardPart, makePayable, nextId, type Payable } from './payables'
import { scanOrders } from './scanOrders'

/* Invoice titles, what can be invoiced, and the applications. Amounts are in fen. */

export const companies = [
  ['杭州西溪茶业有限公司', '91330106MA27XT8K3D', '杭州市西湖区文三西路88号'],
  ['杭州西溪云栖网络科技有限公司', '91330110MA2B0QH57L', '杭州市余杭区文一西路1200号4幢'],
  ['杭州西子文化传播有限公司', '91330102MA2H3WP91C', '杭州市上城区南山路200号'],
  ['杭州运河人家餐饮管理有限公司', '91330105MA28LR6N2F', '杭州市拱墅区小河路300号'],
  ['浙江青禾建筑设计股份有限公司', '91330000MA2KD45Y8B', '杭州市滨江区江南大道560号'],
].map(([name = '', taxid = '', address = ''], at) => ({ id: `c${at + 1}`, name, taxid, address }))

export type SavedTitle = Omit<Title, 'header_type_text'> & { person: number }

export const noDetails = { taxid: '', bankname: '', banknumber: '', address: '', phone: '' }

const savedTitles = (world: World): SavedTitle[] => {
  const { name, taxid, address } = companies[4]!
  const bank = { bankname: '杭州银行滨江支行', banknumber: '3301040160001234567', phone: '0571-86600000' }
  return [
    { header: name, headertype: 1, is_default: 1, taxid, address, ...bank },
    { header: '林小满', headertype: 0, is_default: 0, ...noDetails },
  ].map((title) => ({ ...title, id: String(nextId(world)), person: 10086 }))
}

/** The newest first. */
export const titles = records(savedTitles)

export const kindNames: Record<string, string> = { 0: '商城订单', 1: '扫码订单', 6: '酒店订单' }

/** A finished order of any kind. */
export interface Purchase {
  order: Payable
  doneTime: number
  /** Its row's own fields: each kind has other names for them. */
  row: object
}

/** Coupons, points and the all-in-one card aren't invoiced. */
export const invoiceAmount = (order: Payable): number => order.cash + cardPart(order)

const dayOf = (time: number): string => clockText(time).slice(0, 10)

const mallPurchases = (world: World): Purchase[] =>
  orders(world)
    .filter((order) => orderStatus(order) === 3 && !liveCases(order).length)
    .map((order) => ({
      order,
      doneTime: order.doneTime!,
      row: {
        shop: order.seller,
        order_sn: order.sn,
        order_amount: yuanText(invoiceAmount(order) + order.smartCard + order.pointsAmount),
        invoice_amount: yuanText(invoiceAmount(order)),
      },
    }))

const scanPurchases = (world: World): Purchase[] =>
  scanOrders(world).map((order) => ({
    order,
    doneTime: order.payTime ?? 0,
    row: {
      shop: shopSummary(world, order.shop),
      pay_no: order.sn,
      total_amount: yuanText(order.amount),
      invoce_amount: yuanText(invoiceAmount(order)),
    },
  }))

/** 小满's nights of the last weeks, which the hotel site no longer lists. */
const pastStays = records((world): Stay[] =>
  [hotels[0]!, hotels[2]!].map((hotel, at) => {
    const createTime = daysAgo(6 + at * 11)
    const paid = { state: 'paid', createTime, payTime: createTime, way: 'wechat' } as const
    return { ...makePayable(world, { from: 'hotel', person: 10086, cash: hotel.price * 100, ...paid }), hotel }
  }),
)

const hotelPurchases = (world: World, person: number): Purchase[] =>
  [...staysOf(world, person), ...pastStays(world)].map((order) => {
    const { name, thing, room } = order.hotel ?? hotels[0]!
    const doneTime = order.createTime + 86_400
    const stay: StayFields = {
      check_in_date: dayOf(order.createTime),
      check_out_date: dayOf(doneTime),
      nights: 1,
      room_name: room,
    }
    const money = { total_amount: yuanText(order.cash), invoice_amount: yuanText(invoiceAmount(order)) }
    const shop = { name, logo: picture(world, `entry:${thing}`) }
    return { order, doneTime, row: { shop, order_an: order.sn, ...money, ...stay } }
  })

const books: Record<string, typeof hotelPurchases> = { 0: mallPurchases, 1: scanPurchases, 6: hotelPurchases }

function purchasesOf(world: World, person: number, kind: string): Purchase[] {
  const all = books[kind]?.(world, person) ?? []
  return all.filter(({ order }) => order.person === person && order.state === 'paid' && invoiceAmount(order) > 0)
}

export interface Invoice {
  id: number
  person: number
  kind: string
  purchases: Purchase[]
  /** What the applicant filled in, under the request's names. */
  form: Record<string, string | undefined>
  time: number
  issued: boolean
}

/** The newest first. 小满 had her payments of some months ago invoiced. */
export const invoices = records((world): Invoice[] => {
  const purchases = purchasesOf(world, 10086, '1').filter(({ doneTime }) => doneTime < daysAgo(120))
  const form = { invoiceheader: '林小满', subject_type: '0', invtype: '1', email: 'xiaoman@example.com' }
  return [{ id: nextId(world), person: 10086, kind: '1', purchases, form, time: daysAgo(118), issued: true }]
})

/** An order waits until the day after it was finished; the panel can let those days pass. */
export const calendar = records(() => ({ daysAhead: 0 }))

export function invoiceable(world: World, person: number, kind: string, from?: string, to?: string): Purchase[] {
  const { daysAhead } = calendar(world)
  const today = dayOf(now() + daysAhead * 86_400)
  const invoiced = new Set(invoices(world).flatMap(({ purchases }) => purchases.map(({ order }) => order)))
  return purchasesOf(world, person, kind).filter(({ order, doneTime }) => {
    const day = dayOf(order.createTime)
    // Once days have passed, the order is that much older than the phone's today.
    const isAsked = (!from || day >= from) && (!to || dayOf(order.createTime - daysAhead * 86_400) <= to)
    return !invoiced.has(order) && dayOf(doneTime) < today && isAsked
  })
}
