import { shallowReactive } from 'vue'
import type { PassGuard } from '../../domain/wallet/passGuard'
import type { Keyboard } from '../../domain/wallet/useKeyboard'

export type NewPassword = ReturnType<typeof newPassword>

/** A new password and its confirmation, drawn by `NewPasswordFields`. Another try starts in the page's first field. */
export function newPassword(keyboard: Keyboard, firstOfPage?: PassGuard) {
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
      keyboard.clear(firstOfPage ?? first)
      return undefined
    },
  })
  return entry
}
