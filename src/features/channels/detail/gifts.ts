import { defineStore } from 'pinia'
import type { Answer, Goods } from '../../../domain/channel/platform'

type Gift = NonNullable<Goods['gift']>

/** Cash gifts that no link has carried yet. One counts from its request on, since its page may be opened anew meanwhile. */
export const useGiftStore = defineStore('cash_gifts', () => {
  const unspent = new Map<string, Answer<string>>()
  const forget = ({ key }: Gift) => void unspent.delete(key)

  /** Answers with the gift's id, and spends points only where there is none yet. */
  function obtain(gift: Gift): Answer<string> {
    let made = unspent.get(gift.key)
    if (!made) {
      unspent.set(gift.key, (made = gift.add()))
      made.then(
        ({ code }) => code === 1 || forget(gift),
        () => forget(gift),
      )
    }
    return made
  }

  return { obtain, forget }
})
