export const allKinds = -1
/** Hotel orders are invoiced one by one; the other kinds all together, over a range of dates. */
export const hotelKind = 6

export const orderKinds = [
  { type: 0, name: '商城订单' },
  { type: 1, name: '扫码订单' },
  { type: hotelKind, name: '酒店订单' },
] as const

/** The only type of invoice that can be applied for. */
export const plainInvoice = { id: '0', name: '增值税电子普通发票' }
