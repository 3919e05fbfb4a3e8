import { defineStore } from 'pinia'
import type { Goods } from '../../../domain/channel/platform'
import { mayRepeat } from '../../../platform/change'
import { unsettled } from '../../../platform/unsettled'
import { toast } from '../../../ui/feedback'

/*
 * Cash gifts that points have bought. Each is noted on the phone until its link has opened, and serves the next order of
 * those goods. The server tells a gift's id only once, so one whose answer was lost can't be found again.
 */

type Gift = NonNullable<Goods['gift']>

const noted = ({ key }: Gift) => unsettled.find({ kind: 'gift', key })

/** What an order can use: the gift that is paid for, as it was offered then, or else what the server offers now. */
export function usableGift(offer?: Gift): Gift | undefined {
  const paid = offer && noted(offer)
  const gift = offer && paid?.id ? { ...offer, price: paid.amount!, points: paid.points! } : offer
  return Number(gift?.price) ? gift : undefined
}

/** The gift's link has opened. */
export const forgetGift = ({ key }: Gift) => unsettled.clear({ kind: 'gift', key })

export const useGiftStore = defineStore('cash_gifts', () => {
  /** Their page may be opened anew meanwhile. */
  const onTheWay = new Map<string, Promise<string | undefined>>()

  /** Whether the user lets points be spent, where they may have been before. */
  async function mayObtain(gift: Gift): Promise<boolean> {
    const before = noted(gift)
    return !before || Boolean(before.id) || onTheWay.has(gift.key) || mayRepeat()
  }

  async function add(gift: Gift): Promise<string | undefined> {
    const { key, price: amount, points } = gift
    const before = noted(gift)
    unsettled.note({ kind: 'gift', key, amount, points })
    const added = await gift.add()
    if (added.is === 'done') {
      // After a sign-out, nothing more is kept of its person.
      if (noted(gift)) unsettled.note({ kind: 'gift', key, id: added.data })
      return added.data
    }
    if (added.is === 'refused') {
      toast(added.msg)
      // A refusal is about this attempt; an earlier one may have been paid.
      if (!before) forgetGift(gift)
    }
  }

  /** Answers with the gift's id, and spends points only where there is none yet. */
  function obtain(gift: Gift): Promise<string | undefined> {
    const id = noted(gift)?.id
    if (id) return Promise.resolve(id)
    let adding = onTheWay.get(gift.key)
    if (!adding) {
      adding = add(gift).finally(() => onTheWay.delete(gift.key))
      onTheWay.set(gift.key, adding)
    }
    return adding
  }

  return { mayObtain, obtain }
})
