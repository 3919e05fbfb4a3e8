import { records } from '../kit'

/** Welfare cards that have been claimed, by their numbers; amounts in yuan. */
export const claimedCards = records(() => new Map<string, { person: number; shop: number; amount: string }>())
