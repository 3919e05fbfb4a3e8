/** The typed amount after a key of the keypad: at most five digits and two decimals, and no leading zero. */
export function afterKey(typed: string, key: string): string {
  if (key === 'back') return typed.slice(0, -1)
  return /^(0|[1-9]\d{0,4})(\.\d{0,2})?$/.test(typed + key) ? typed + key : typed
}
