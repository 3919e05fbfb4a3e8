import { shallowReactive } from 'vue'
import type { Keyboard } from '../../domain/wallet/useKeyboard'

export type NewPassword = ReturnType<typeof newPassword>

/** A new password and its confirmation, drawn by `NewPasswordFields`. */
export function newPassword(keyboard: Keyboard) {
  const entry = shallowReactive({
    first: keyboard.addField(),
    again: keyboard.addField(),
    breaksRule: false,
    differs: false,

    /** The cipher, when both entries agree and keep the rule; otherwise every field is emptied for another try. */
    read(): string | undefined {
      const { first, again } = entry
      entry.differs = first.getHash() !== again.getHash()
      if (!entry.differs) entry.breaksRule = first.getValid() === 1
      if (!entry.differs && !entry.breaksRule) return keyboard.read(first)
      keyboard.startAgain()
      return undefined
    },
  })
  return entry
}
