import { defineStore } from 'pinia'
import { dataOrEnd, neverTwice, quietly } from '../../platform/change'
import { createInvoice, getInvoiceable, getRecord, getRecords } from './api'
import { detailsOf, ordersOf, type Application } from './application'
import { hotelKind } from './kinds'

type Orders = ReturnType<typeof ordersOf>

/** Orders are invoiced once: those that are no longer offered have their invoice. The newest one is ours if it says the same. */
async function findInvoice(
  { type, order_id, start_time = '', end_time = '' }: Orders,
  { title, spEmail }: Application,
) {
  const { order } = await dataOrEnd(getInvoiceable(type, { start_time, end_time }))
  if (order.some(({ id }) => type !== hotelKind || id === order_id)) return undefined
  const [newest] = (await dataOrEnd(quietly(() => getRecords(type, { page_no: 1, page_size: 3 })))).lists
  const filed = newest && (await dataOrEnd(quietly(() => getRecord(newest.id))))
  return filed?.email === spEmail && filed.invoiceheader === title ? {} : undefined
}

/** Files applications for invoices. It outlasts the page, since "返回修改" leads to a new one. */
export const useFiling = defineStore('invoiceFiling', () => {
  let wanted: Application
  let sent: Application
  const fileOnce = neverTwice(
    (orders: Orders) => {
      sent = wanted
      return createInvoice({ ...orders, ...detailsOf(sent) })
    },
    (orders) => findInvoice(orders, sent),
  )

  return {
    file(form: Application) {
      wanted = form
      return fileOnce(ordersOf(form))
    },
    /** False where these orders' invoice was filed before the form was changed. */
    isAsFiled: (form: Application) => JSON.stringify(form) === JSON.stringify(sent),
  }
})
