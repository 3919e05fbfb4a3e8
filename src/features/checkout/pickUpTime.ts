import { formatTime } from '../../ui/format'

const minuteStep = 5
const daysAhead = 30

/** As the merchant gets it: "2026-3-04 09:05". */
export const pickUpText = (at: Date): string =>
  `${at.getFullYear()}-${at.getMonth() + 1}-${formatTime(at.getTime() / 1000, 'D h:m')}`

/** Days from today, hour and minute. */
export type Picked = [day: number, hour: number, minute: number]

export const timeOf = (today: Date, [day, hour, minute]: Picked): Date =>
  new Date(today.getFullYear(), today.getMonth(), today.getDate() + day, hour, minute)

export function pickedOf(today: Date, at: Date): Picked {
  const [from, to] = [today, at].map((date) => timeOf(date, [0, 0, 0]).getTime())
  return [Math.round((to! - from!) / 86_400_000), at.getHours(), at.getMinutes()]
}

/** Leaves the merchant a quarter of an hour. */
export function soonest(now: Date): Picked {
  const minutes = Math.ceil((now.getHours() * 60 + now.getMinutes() + 15) / minuteStep) * minuteStep
  return [Math.floor(minutes / 1440), Math.floor(minutes / 60) % 24, minutes % 60]
}

export function pickerColumns(today: Date) {
  const column = (length: number, step: number, text: (value: number) => string) =>
    Array.from({ length }, (_, at) => ({ value: at * step, text: text(at * step) }))
  const dayName = (day: number) => {
    const date = timeOf(today, [day, 0, 0])
    return ['今天', '明天'][day] ?? `${date.getMonth() + 1}月${date.getDate()}日`
  }
  return [
    column(daysAhead, 1, dayName),
    column(24, 1, (hour) => `${hour}时`),
    column(60 / minuteStep, minuteStep, (minute) => `${String(minute).padStart(2, '0')}分`),
  ]
}
