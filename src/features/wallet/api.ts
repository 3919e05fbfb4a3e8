import { getIdentity } from '../../domain/user/identity'
import type { PayPasswordMessage } from '../../domain/wallet/password'
import { flagChnl } from '../../domain/wallet/useKeyboard'
import type { WalletPage } from '../../domain/wallet/webPage'
import { flag, record } from '../../platform/clean'
import { myRequest } from '../../platform/request'

export const getWalletUser = (page: WalletPage) => getIdentity(page.sender())

/** Opens the wallet; the platform then sends the SMS code that completes it. */
export const userActivate = (page: WalletPage, entry: PayPasswordMessage) =>
  page.post('lianlian/userActivate', { flag_chnl: flagChnl(), ...entry, token: page.token })

export const openAcctActivateVerify = (page: WalletPage, verify_code: string) =>
  page.change('lianlian/openAcctActivateVerify', { verify_code })

export const resetPassword = (page: WalletPage, entry: PayPasswordMessage & { password_new: string }) =>
  page.change('lianlian/resetPassword', { ...entry })

export const findPasswordApply = (page: WalletPage) => page.post('lianlian/findPasswordApply')

export const findPasswordVerify = (page: WalletPage, entry: PayPasswordMessage & { verify_code: string }) =>
  page.change('lianlian/findPasswordVerify', { ...entry })

export const applyRefundCard = (page: WalletPage, refund: object, entry: PayPasswordMessage) =>
  page.change('card/applyRefundCard', { ...refund, ...entry })

/** Whether the wallet has its password. */
export const isOpen = async (page: WalletPage): Promise<boolean> => (await getWalletUser(page)).data.is_activate

const progress = record({ stage_1: record({ is_handle: flag }), stage_3: record({ is_handle: flag }) })

/** Whether a card's refund is under way. An earlier one has ended. */
export async function isRefunding(page: WalletPage, card_no: string): Promise<boolean> {
  const { code, data } = await myRequest({
    url: 'card/refundCardProgress',
    ...page.sender({ card_no }),
    as: record({ refund_bank: record({ progress }) }),
    loading: false,
  })
  const { stage_1, stage_3 } = data.refund_bank.progress
  return code === 1 && stage_1.is_handle && !stage_3.is_handle
}
