const digitsOf = (text: string) => text.normalize('NFKC').replace(/\D/g, '')

/** Address books copy a mobile number as "+86 138 0000 0001". */
export const mobileDigits = (text: string): string => digitsOf(text).replace(/^86(?=1\d{10}$)/, '')

/** What was typed, pasted or filled into a field for digits, which then shows just that. */
export function readDigits({ target }: Event, max: unknown = Infinity): string {
  const input = target as HTMLInputElement
  const digits = (input.type === 'tel' ? mobileDigits : digitsOf)(input.value).slice(0, Number(max))
  if (digits !== input.value) input.value = digits
  return digits
}
