import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { shallowRef } from 'vue'
import { record, text, type Clean } from '../../platform/clean'

/*
 * The inside of the secure keyboard. Digits go in and never come out: a page learns how many there are, whether they keep
 * the rule, whether two fields agree, and their cipher.
 */

/** One set-up of the keyboard; what is typed under it goes to the platform with its `random_key`. */
export const keyboardSetUp = record({
  /** What each digit, from 0 to 9, is written as. */
  map_arr: text,
  rsa_public_content: text,
  random_value: text,
  random_key: text,
})
export interface KeyboardSetUp extends Clean<typeof keyboardSetUp> {
  encrypt(text: string, key: string): string
}

export const passwordLength = 6

export type Rule = (typed: string) => boolean

/** Somewhere a digit other than 0 is followed by one that is neither the same nor the next. */
export const settingRule: Rule = (typed) =>
  Array.from(typed, Number).some((digit, at, all) => {
    const next = all[at + 1]
    return digit > 0 && next !== undefined && next !== digit && next !== digit + 1
  })

export const payingRule: Rule = (typed) => /[a-zA-Z0-9]{6,12}/.test(typed)

/** Without it, a million tries would turn a digest back into its digits. */
const salt = bytesToHex(randomBytes(16))

/** One password field. It takes no digits until it is bound to a set-up. */
export class PassGuard {
  readonly #typed = shallowRef('')
  #random?: KeyboardSetUp

  constructor(private readonly rule: Rule) {}

  setRandKey(random: KeyboardSetUp): void {
    this.#random = random
    this.clearpwd()
  }

  add(digit: string): void {
    if (this.#random && this.getLength() < passwordLength) this.#typed.value += digit
  }

  del(): void {
    this.#typed.value = this.#typed.value.slice(0, -1)
  }

  clearpwd(): void {
    this.#typed.value = ''
  }

  getLength(): number {
    return this.#typed.value.length
  }

  /** 1 when the rule is broken. */
  getValid(): 0 | 1 {
    return this.rule(this.#typed.value) ? 0 : 1
  }

  getHash(): string {
    return bytesToHex(sha256(utf8ToBytes(salt + this.#typed.value)))
  }

  getOutput(): string {
    const { map_arr, random_value, rsa_public_content, encrypt } = this.#random!
    const mapped = this.#typed.value.replace(/\d/g, (digit) => map_arr[Number(digit)] ?? digit)
    return encrypt(`${random_value}:${mapped}`, rsa_public_content)
  }
}

export type Reading = { cipher: string; failure?: undefined } | { failure: 'EMPTY' | 'FORMAT_ERROR' }

/** Binds a field to a set-up, and answers with its handle. */
export function initMicroDone({ obj, random }: { obj: PassGuard; random: KeyboardSetUp }) {
  obj.setRandKey(random)
  return {
    clearAllPwd: () => obj.clearpwd(),
    /** A field that has given its cipher is empty. */
    getValue(): Reading {
      if (!obj.getLength()) return { failure: 'EMPTY' }
      if (obj.getValid()) return { failure: 'FORMAT_ERROR' }
      const cipher = obj.getOutput()
      obj.clearpwd()
      return { cipher }
    },
  }
}
