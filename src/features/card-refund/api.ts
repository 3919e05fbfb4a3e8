import type { PayPasswordMessage } from '../../domain/wallet/password'
import type { WalletPage } from '../../domain/wallet/webPage'
import { read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { amount, flag, id, keyed, list, maybe, num, orZero, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

const refundView = record({
  shop: record({ id, logo: text, name: text, user_card_no: text, give_credit_growth: num }),
  balance: amount,
  user_name: text,
  compute_refund: record({ refund_amount_bank: amount, handling_fee: orZero(amount) }),
  refund_amount_text: text,
  refund_handling_fee_text: text,
  refund_account: maybe(record({ id, bank_name: text, bankcard: text })),
  ali_account: maybe(record({ id, ali_name: text, ali_account: text })),
  /** A supervision platform holds the money, so the merchant pays it back. */
  supervision_platform: flag,
  /** False while it is too early for a refund; `content_text` says why. */
  is_click: (value) => maybe(flag)(value) ?? true,
  content_text: text,
  refund_msg_list: list(record({ id, reason: text })),
  title_1: text,
  title_2: text,
})
export type RefundView = Clean<typeof refundView>

export const getRefundView = (card_no: string) => read('card/userRefundCardView', { card_no }, refundView)

/** Only for supervised cards; the wallet's password page sends the others. */
export const applyRefundCard = (
  request: { card_no: string; reason_id: string } & ({ bankcard_id: string } | { ali_account_id: string }),
) => change('card/applyRefundCard', { ...request, is_again: '0' })

/** A refund by its card, or else by the order id of its bill. */
export type RefundKey = { cardNo?: string; id?: string }
const keyFields = ({ cardNo, id }: RefundKey) => (cardNo ? { card_no: cardNo } : id ? { order_id: id } : {})

const stage = record({ title: text, is_handle: flag, stage_time: text })
const stages = record({ stage_1: stage, stage_2: stage, stage_3: stage })
export type Stages = Clean<typeof stages>

const refundBank = record({
  refund_amount_bank: amount,
  account: maybe(record({ bank_name: text, bankcard: text })),
  progress: maybe(stages),
})

export const getProgress = (key: RefundKey) =>
  read('card/refundCardProgress', keyFields(key), record({ refund_bank: maybe(refundBank) }))

/** `status` is 0 pending, 1 done, 2 refused by the merchant. */
const step = record({
  status: num,
  title: text,
  time: text,
  desc: text,
  other: record({ reject_reason: text, payment_certificate: text }),
})

const supervisedRefund = record({
  apply_id: id,
  shop_id: id,
  /** The part that goes back to the account which paid for the card. */
  refund_original: maybe(record({ refund_amount_original: amount, progress: maybe(stages) })),
  /** Where the merchant pays the rest: a "bank" card or an "ali" account. */
  refund_account: maybe(record({ account_name: text, account_number: text })),
  account_type: text,
  refund_amount_actual: amount,
  step1: step,
  step2: step,
  step3: step,
  step4: step,
})
export type SupervisedRefund = Clean<typeof supervisedRefund>

export const getSupervisedRefund = (key: RefundKey) =>
  readByPost('card/offlineRefundCardProgress', keyFields(key), supervisedRefund)

export const confirmedPaid = (apply_id: string) => change('card/confirmedPaid', { apply_id })
/** A card whose refund is under way can't be used. */
export const getCardStatus = (user_card_no: string) =>
  read('card/cardDetails', { user_card_no }, record({ status: num }))
export const cancelRefundCard = (apply_id: string) => change('card/cancelRefundCard', { apply_id })
export const cardFeedback = (apply_id: string, question_txt: string, img_list: string[]) =>
  change('user/cardFeedback', { apply_id, question_txt, img_list })

/* The bank's requests speak for the user of a wallet `page`, or without one for whoever is signed in. */

const bankFields = { bank_name: text, bankcard: text, bank_abbreviation: text, logo: text, type: text }
export const bankCard = record(bankFields)
export type BankCard = Clean<typeof bankCard>

/** Banks by key, or in a plain list. */
const bankNames = (value: unknown) => Object.values(keyed(text)(value))
const bankInfo = record({ ...bankFields, user_name: text, mobile: text, bank_list: bankNames })
export type BankInfo = Clean<typeof bankInfo>

export const getBankInfo = (page?: WalletPage) =>
  myRequest({ url: 'user/userBankInfo', ...page?.sender(), as: bankInfo, loading: false })

export const bankCardSpot = (bank_image: string, page?: WalletPage) =>
  myRequest({
    url: 'user/bankCardSpot',
    method: 'POST',
    data: { bank_image },
    ...page?.sender({ bank_image }),
    as: bankCard,
  })

/** The payment provider checks the password, and sends its code to the bank card's phone. */
export const binkBankApply = (page: WalletPage, { mobile, bankcard }: BankInfo, password: PayPasswordMessage) =>
  page.post('lianlian/binkBankApply', { linked_phone: mobile, linked_acctno: bankcard, ...password })

export const bindBankAccount = (page: WalletPage, info: BankInfo, verify_code: string) =>
  page.change(page.from === 'bindCardTeam' ? 'user/bankCardAccount' : 'user/refundCardAccount', {
    bank_json: { ...info, bank_list: undefined },
    verify_code,
    linked_phone: info.mobile,
  })

/** A merchant pays into it, so no payment provider has to approve it. */
export const saveBankAccount = ({ bank_name, bankcard, bank_abbreviation, logo, type }: BankCard) =>
  change('user/refundCardAccount', {
    bank_json: { bank_name, bankcard, bank_abbreviation, logo, type },
    verify_code: '',
    supervision_platform: '1',
  })

export const saveAlipayInfo = (ali_account: string, ali_name: string) =>
  change('user/saveAlipayInfo', { ali_account, ali_name })
