import { getDate, nowInSeconds } from '../../ui/format'

/** The last so many months, or a first and a last day as Unix times. */
export type DateChoice = 1 | 3 | 6 | [first: number, last: number]

export interface Filter {
  dates: DateChoice
  /** The place of the status tab. */
  status: number
}

export function dayText(time: number): string {
  const { year, month, day } = getDate(time, true)
  return `${year}-${month}-${day}`
}

export function spanOf(dates: DateChoice) {
  const now = nowInSeconds()
  const [first, last] = Array.isArray(dates) ? dates : [now - dates * 30 * 86_400, now + 86_399]
  return { start_time: dayText(first), end_time: dayText(last) }
}
