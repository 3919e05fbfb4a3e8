import { getIdentity } from '../../domain/user/identity'
import type { PayPasswordMessage } from '../../domain/wallet/password'
import { flagChnl } from '../../domain/wallet/useKeyboard'
import type { WalletPage } from '../../domain/wallet/webPage'

export const getWalletUser = (page: WalletPage) => getIdentity({ ...page.sender(), loading: false })

/** Opens the wallet; the platform then sends the SMS code that completes it. */
export const userActivate = (page: WalletPage, entry: PayPasswordMessage) =>
  page.post('lianlian/userActivate', { flag_chnl: flagChnl(), ...entry, token: page.token })

export const openAcctActivateVerify = (page: WalletPage, verify_code: string) =>
  page.post('lianlian/openAcctActivateVerify', { verify_code })

export const resetPassword = (page: WalletPage, entry: PayPasswordMessage & { password_new: string }) =>
  page.post('lianlian/resetPassword', { ...entry })

export const findPasswordApply = (page: WalletPage) => page.post('lianlian/findPasswordApply')

export const findPasswordVerify = (page: WalletPage, entry: PayPasswordMessage & { verify_code: string }) =>
  page.post('lianlian/findPasswordVerify', { ...entry })

export const applyRefundCard = (page: WalletPage, refund: object, entry: PayPasswordMessage) =>
  page.post('card/applyRefundCard', { ...refund, ...entry })
