import { poster } from '../draw/pictures'
import { records, type Person, type World } from '../kit'
import { couponRow, coupons } from './coupons'
import { now } from './money'

export const slotLength = 7200

/** Slot follows slot from the full hour before the world began. */
export const rushClock = records(() => ({ start: now() - (now() % 3600) }))

export const runningSlot = (world: World) => Math.floor((now() - rushClock(world).start) / slotLength)

const timeText = (seconds: number) => new Date(seconds * 1000).toTimeString().slice(0, 5)

/** The platform's coupon rush: the last slot, the running one and the next, with the coupons of those two. */
export function rush(world: World, person: Person | undefined) {
  const running = runningSlot(world)
  const time_list = [2, 1, 0].map((status, at) => {
    const from = rushClock(world).start + (running + at - 1) * slotLength
    const to = from + slotLength
    return { status, start_time: timeText(from), end_time: timeText(to), start_time_int: from, end_time_int: to }
  })
  const lists = coupons(world)
    .filter(({ givenBy }) => givenBy === 'even' || givenBy === 'odd')
    .map((coupon) => {
      const row = couponRow(world, coupon, person)
      const state = coupon.remaining ? 'receive' : 'rob'
      return {
        ...row,
        is_shop: coupon.givenBy === (running % 2 ? 'odd' : 'even') ? 1 : 0,
        is_receive_status: row.is_get ? 'use' : state,
        offline_scenes: 0,
        online_scenes: 0,
      }
    })
  const things = ['ticket', 'red-envelope', 'coin']
  const get_coupon = poster(world, {
    size: [702, 220],
    tone: 'red',
    title: '整点抢神券',
    subtitle: '两小时一场 先到先得',
    things,
  })
  return { get_coupon, time_list, lists }
}
