import { navigateTo, openFor } from '../../engine/stack'
import { ask } from '../../ui/feedback'
import { toRealName, type Identity } from '../user/identity'

/** The keyboard's cipher, and the key of the set-up that it was made with. Never log or store it. */
export interface PayPasswordMessage {
  password: string
  random_key: string
}

/** The refund that the password page sends itself. */
export interface ReturnCardData {
  card_no: string
  reason_id: string | number
  /** Left out where nothing is to be paid out. */
  bankcard_id?: string | number
}

/** What the password pays, as far as it is known. */
export interface Bill {
  amount: string
  merchant: string
}

const wallet = 'otherPages/pages/setting/lianlianH5WebView'

/**
 * Asks for the wallet password, and answers once the asking page is on screen again. Only the payment itself tells whether
 * the password is right. "pay" is scan-to-pay.
 */
export const askPassword = async (
  from: 'orderPay' | 'pay' = 'orderPay',
  bill?: Bill,
): Promise<PayPasswordMessage | 'left'> => (await openFor('password', wallet, { from, bill })) ?? 'left'

export const toFirstPassword = () => navigateTo(wallet, { from: 'setPd' })

/**
 * Money moves on a card only with a verified name and a wallet password. True when the user has both; otherwise it offers
 * the first that is missing, and the page reads the user anew when it is shown again.
 */
export async function passesWalletGate(user: Pick<Identity, 'is_certification' | 'is_activate'>): Promise<boolean> {
  if (!user.is_certification) {
    if (await ask({ title: '实名认证', content: '您当前未实名认证，是否去实名认证' })) toRealName()
  } else if (!user.is_activate) {
    if (await ask({ title: '支付密码', content: '您当前未设置密码，是否去设置密码' })) toFirstPassword()
  } else return true
  return false
}
