import { records, type World } from '../kit'
import { daysAgo, now } from './money'

/** The pack that 湖畔小笼馆 has printed on its tables: `key` stands in its code, and `code` goes with its gift. */
export const pack = records(() => ({
  key: 'aHVwYW4tcGFjaw==',
  code: 'HP2026',
  goods: 10_111,
  coupons: [1011, 1012, 90_021],
  ends: daysAgo(-3.4),
}))

export const hasEnded = (world: World): boolean => pack(world).ends <= now()

export const packCode = (world: World): string => `${world.base}couponpack?key=${pack(world).key}`
