import { device } from '../device'

declare module '../device/types' {
  interface Stored {
    unsettled: Unsettled[]
  }
}

/**
 * Something that costs money, points or a code, was sent, and whose outcome the user hasn't read yet. It holds nothing
 * that could pay.
 */
export interface Unsettled {
  /** As the server names the order's kind; "gift", "code" and the like for the rest. */
  kind: string
  /** The order's number, or whatever else it goes by. */
  key: string
  amount?: string
  /** What a gift has cost, beside the amount that it is worth. */
  points?: string
  /** When it was sent, in ms. */
  time: number
  /** A voucher order's id, beside its key; a gift's, once it is known. */
  id?: string
  /** The merchant that a top-up leads back to. */
  shop?: { id: string; shoptype: number; is_recuperation: number }
  /** The server has called it unpaid since. The news of a payment can lag, so it may be paid all the same. */
  unpaid?: boolean
  /** Another one needs no further question: the server has called this unpaid, or the user went on all the same. */
  letsPass?: boolean
  /** How the try before this one stands. */
  earlier?: Unsettled
}

export type Named = Pick<Unsettled, 'kind' | 'key'>

const threeDays = 3 * 24 * 3600_000
const others = (one: Named) => unsettled.all().filter(({ kind, key }) => kind !== one.kind || key !== one.key)

/** Kept on the phone, so that neither another page nor a new start forgets it. */
export const unsettled = {
  all: (): Unsettled[] => (device.storage.get('unsettled') ?? []).filter(({ time }) => Date.now() - time < threeDays),

  /** Only another try tells what became of a code or a gift. */
  payments: (): Unsettled[] => unsettled.all().filter(({ kind }) => kind !== 'code' && kind !== 'gift'),

  find: (one: Named): Unsettled | undefined =>
    unsettled.all().find(({ kind, key }) => kind === one.kind && key === one.key),

  /** It was sent, and the server hasn't called it unpaid since. */
  inDoubt: (one: Named): boolean => unsettled.find(one)?.unpaid === false,

  /** Before it is sent, or another app opens. */
  note(one: Omit<Unsettled, 'time' | 'unpaid' | 'letsPass' | 'earlier'>): void {
    const before = unsettled.find(one)
    const earlier = before && { ...before, earlier: undefined }
    const noted = { ...before, ...one, time: Date.now(), unpaid: false, letsPass: false, earlier }
    device.storage.set('unsettled', [...others(one), noted])
  },

  /** This try came to nothing. One before it may still be on its way. */
  takeBack(one: Named): void {
    const earlier = unsettled.find(one)?.earlier
    device.storage.set('unsettled', earlier ? [...others(one), earlier] : others(one))
  },

  mark(one: Named, as: 'unpaid' | 'letsPass'): void {
    const noted = unsettled.find(one)
    if (noted) device.storage.set('unsettled', [...others(one), { ...noted, [as]: true }])
  },

  /** The user has read what became of it, or nothing did. */
  clear: (one: Named) => void device.storage.set('unsettled', others(one)),
}
