export const maskBankCard = (number: string) => `${number.slice(0, 4)} **** **** ${number.slice(-3)}`
export const maskAlipay = (account: string, last: 3 | 4) => `${account.slice(0, 3)} **** ${account.slice(-last)}`
