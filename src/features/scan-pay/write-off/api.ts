import type { Identity } from '../../../domain/user/identity'
import { changeBy } from '../../../platform/change'
import { amount, record, text } from '../../../platform/clean'
import { asApiResult, createTimestamp, postToPayService } from '../../../platform/payService'
import { clientCode } from '../../../platform/request'

const signs = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789'
const randomKey = () =>
  Array.from({ length: 18 }, () => signs[Math.floor(Math.random() * signs.length)]).join('') + Date.now()

const askedBy = ({ sn, mnp_config }: Identity) => ({
  userId: sn,
  openId: mnp_config.openid,
  timestamp: createTimestamp(),
})

/** 500: the order is written off already. */
export const getQrCode = (orderSn: string, user: Identity) =>
  postToPayService({
    path: 'pay/api/order/qr-code',
    body: { orderSn, ...askedBy(user), client: clientCode() },
    as: record({ qrCode: text, orderAmount: amount }),
  })

/** "success" once the merchant has scanned it; 500: the code has run out. No message may cover a code being scanned. */
export const checkQrCode = (qrCode: string, user: Identity) =>
  postToPayService({
    path: 'pay/api/order/qr-code-check',
    body: { qrCode, ...askedBy(user), randkey: randomKey(), client: clientCode() },
    quiet: true,
  })

export const refundOrder = (txnSeqno: string) =>
  changeBy(
    asApiResult(
      postToPayService({ path: 'pay/api/pay/offline-payee-refund', body: { txnSeqno, client: clientCode() } }),
    ),
  )
