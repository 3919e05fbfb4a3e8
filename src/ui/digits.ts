/**
 * What was typed, pasted or filled into a field for digits, which then shows just that. Address books copy a mobile number
 * as "+86 138 0000 0001".
 */
export function readDigits({ target }: Event, max: unknown = Infinity): string {
  const input = target as HTMLInputElement
  let digits = input.value.normalize('NFKC').replace(/\D/g, '')
  if (input.type === 'tel') digits = digits.replace(/^86(?=1\d{10}$)/, '')
  digits = digits.slice(0, Number(max))
  if (digits !== input.value) input.value = digits
  return digits
}
