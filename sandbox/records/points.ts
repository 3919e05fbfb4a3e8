import { records, type World } from '../kit'
import { daysAgo, now, sum } from './money'

/* The ledger of the platform's points. A person's balance is the sum of their rows. */

export interface PointsRow {
  id: number
  person: number
  /** Below 0 when spent. */
  points: number
  msg: string
  /** 1 an order, 2 scan-to-pay, 3 granted by the platform, 6 a hotel, 7 a meal; 0 anything else. */
  source: 0 | 1 | 2 | 3 | 6 | 7
  /** 0 where there is none. */
  orderId: number
  shop: number
  /** Earned, but not credited before the order is done. */
  pending: boolean
  time: number
}

type NewRow = Pick<PointsRow, 'person' | 'points' | 'msg'> & Partial<PointsRow>

function write(ledger: PointsRow[], row: NewRow): void {
  const id = 1 + (ledger[0]?.id ?? 0)
  if (row.points) ledger.unshift({ id, source: 0, orderId: 0, shop: 0, pending: false, time: now(), ...row })
}

/** The newest first. */
export const pointsLedger = records<PointsRow[]>(() => {
  const ledger: PointsRow[] = []
  const first: [points: number, msg: string, days: number][] = [
    [2000, '新人见面礼', 48],
    [1500, 'Dorwen员工福利', 20],
    [120, '会员日赠送积分', 2],
  ]
  for (const [points, msg, days] of first) write(ledger, { person: 10086, points, msg, source: 3, time: daysAgo(days) })
  return ledger
})

export const bookPoints = (world: World, row: NewRow): void => write(pointsLedger(world), row)

/** What a person can spend, or with `pending` what they still wait for. */
export const pointsOf = (world: World, person: number, pending = false): number =>
  sum(pointsLedger(world), (row) => (row.person === person && row.pending === pending ? row.points : 0))
