const digitsOf = (text: string) => text.normalize('NFKC').replace(/\D/g, '')

/** Address books copy a mobile number as "+86 138 0000 0001". */
export const mobileDigits = (text: string): string => digitsOf(text).replace(/^86(?=1\d{10}$)/, '')

/**
 * What was typed, pasted or filled into a field for digits, which then shows just that. What is too many is left out where it
 * came in, as under the browser's own limit.
 */
export function readDigits({ target }: Event, max: unknown = Infinity): string {
  const input = target as HTMLInputElement
  const all = (input.type === 'tel' ? mobileDigits : digitsOf)(input.value)
  const tooMany = Math.max(0, all.length - Number(max))
  const cursor = Math.max(0, all.length - digitsOf(input.value.slice(input.selectionEnd!)).length - tooMany)
  const digits = all.slice(0, cursor) + all.slice(cursor + tooMany)
  if (digits !== input.value) {
    input.value = digits
    // Not where it stands at the end by now: Safari gives the field the focus, too, and may have filled it in by itself.
    if (cursor < digits.length) input.setSelectionRange(cursor, cursor)
  }
  return digits
}
