import { mobileReg } from '../../ui/patterns'

export const maskBankCard = (number: string) => `${number.slice(0, 4)} **** **** ${number.slice(-3)}`
export const maskAlipay = (account: string, last: 3 | 4) => `${account.slice(0, 3)} **** ${account.slice(-last)}`

/** Where the server doesn't say which it is: a supervised card's bill may name an Alipay account, which is a mobile. */
export const maskAccount = (number: string) => (mobileReg.test(number) ? maskAlipay(number, 4) : maskBankCard(number))
