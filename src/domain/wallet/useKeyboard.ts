import { shallowReactive } from 'vue'
import { device } from '../../device'
import { onHidden } from '../../engine/page'
import { loadCode, type ApiResult } from '../../platform/request'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { initMicroDone, keyboardSetUp, PassGuard, passwordLength, type KeyboardSetUp, type Rule } from './passGuard'
import type { WalletPage } from './webPage'

export const flagChnl = () => (device.system().platform === 'android' ? 'ANDROID' : 'IOS')

/** The code that encrypts comes along with the set-up, so that the page itself doesn't wait for it. */
async function getRandomData(page: WalletPage): Promise<ApiResult<KeyboardSetUp>> {
  const [answer, { rsaEncrypt: encrypt }] = await Promise.all([
    page.post('lianlian/getRandomData', { flag_chnl: flagChnl() }, { as: keyboardSetUp, loading: false }),
    loadCode(import('../../platform/signing')),
  ])
  return { ...answer, data: { ...answer.data, encrypt } }
}

export const sixDigitsWanted = '请输入6位数字密码'
const failures = { EMPTY: sixDigitsWanted, FORMAT_ERROR: '密码格式不正确' }

export type Keyboard = ReturnType<typeof useKeyboard>

/**
 * A page's secure keyboard, drawn by `SecureKeyboard`, and its fields, each drawn by a `PasswordField`. `setUp.restart`
 * binds them all anew.
 */
export function useKeyboard(page: WalletPage, rule: Rule, { later = false } = {}) {
  const handles = new Map<PassGuard, ReturnType<typeof initMicroDone> | undefined>()
  const setUp = useLoad(() => getRandomData(page), {
    later,
    onData: (random) => handles.forEach((_, obj) => handles.set(obj, initMicroDone({ obj, random }))),
  })

  const keyboard = shallowReactive({
    setUp,
    /** The field that takes the keys; the keyboard is away without one. */
    focused: undefined as PassGuard | undefined,

    /** In the order that they stand on the page. */
    addField(): PassGuard {
      const field = new PassGuard(rule)
      handles.set(field, undefined)
      return field
    },

    /** A full field hands on to the next that isn't. */
    press(digit: string) {
      keyboard.focused?.add(digit)
      if (!keyboard.focused || isShort(keyboard.focused) || handles.size === 1) return
      keyboard.focused = [...handles.keys()].find(isShort)
    },

    /** Empties every field, and the keyboard goes away. */
    clear() {
      handles.forEach((handle) => handle?.clearAllPwd())
      keyboard.focused = undefined
    },

    /** Empties every field for another try, which starts in the page's first. */
    startAgain() {
      keyboard.clear()
      keyboard.focused = [...handles.keys()][0]
    },

    /** The field's cipher; where there is none, the user is told and starts again. */
    read(field: PassGuard): string | undefined {
      const reading = handles.get(field)?.getValue() ?? { failure: 'EMPTY' }
      if (!reading.failure) return reading.cipher
      toast(failures[reading.failure])
      keyboard.startAgain()
      return undefined
    },

    randomKey: () => setUp.data?.random_key ?? '',

    /** For a request that brings what was typed: though it fails, it may have used up the set-up. */
    async spend<T>(request: Promise<T>): Promise<T> {
      let result: T | undefined
      try {
        return (result = await request)
      } finally {
        if (!result) void setUp.restart()
      }
    },
  })
  onHidden(() => (keyboard.focused = undefined))
  return keyboard
}

export const isShort = (field: PassGuard) => field.getLength() < passwordLength
