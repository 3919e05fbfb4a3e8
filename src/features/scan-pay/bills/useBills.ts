/*
 * Keeps the bills as pages that run from a start month back through the earlier ones. Each page
 * carries the place of the next, so nothing else has to remember how far the list has come. Once
 * the months have loaded they may move the start forward, and the list restarts from there; the
 * loaded rows are then grouped by month.
 */
import { computed, ref } from 'vue'
import type { ApiResult } from '../../../platform/request'
import { useLoad } from '../../../platform/useLoad'
import { usePagedList } from '../../../platform/usePagedList'
import { formatTime, nowInSeconds, toFen, yuan } from '../../../ui/format'
import { getBills, getMonths, pageSize, type Bill, type Month } from './api'

interface Place {
  month: Month
  page: number
}

interface BillsPage {
  list: (Bill & { month: Month; paid: string })[]
  next?: Place
}

const thisMonth = (): Month => formatTime(nowInSeconds(), 'Y-M')

/** The bills from one month backwards, as one list whose pages run through the months that have any. */
export function useBills() {
  const start = ref(thisMonth())

  async function loadPage({ month, page }: Place): Promise<ApiResult<BillsPage>> {
    const answer = await getBills(month, page)
    const { list, count, fee, card_fee } = answer.data
    const paid = yuan(toFen(fee) + toFen(card_fee))
    // Relies on the months being sorted upwards: `findLast` gives the nearest one before, as
    // `find` gives the nearest one after in `showLater`.
    const earlier = months.data?.findLast((one) => one < month)
    // An empty page ends the month even if `count` promises more, so a wrong count can't keep the
    // list asking.
    const goesOn = list.length > 0 && page * pageSize < count
    const next = goesOn ? { month, page: page + 1 } : earlier ? { month: earlier, page: 1 } : undefined
    return { ...answer, data: { list: list.map((bill) => ({ ...bill, month, paid })), next } }
  }

  const bills = usePagedList((_, previous?: BillsPage) => loadPage(previous?.next ?? { month: start.value, page: 1 }), {
    ends: ({ next }) => !next,
    later: true,
  })
  const months = useLoad(getMonths, {
    optional: true,
    onData(all) {
      // The server's month may have begun before the phone's.
      const newest = all.at(-1) ?? ''
      return showFrom(newest > thisMonth() ? newest : start.value)
    },
  })

  const groups = computed(() =>
    [...new Set(bills.rows.map(({ month }) => month))].map((month) => {
      const rows = bills.rows.filter((bill) => bill.month === month)
      return { month, paid: rows[0]!.paid, rows }
    }),
  )

  function showFrom(month: Month): Promise<void> {
    start.value = month
    return bills.restart()
  }

  /** Puts the next later month on top; where there is none, loads anew. */
  function showLater() {
    const later = months.data?.find((one) => one > start.value)
    // After a failure the start stays where it is, so that the pull repeats that load instead of
    // skipping to another month.
    if (later && !bills.failed) return showFrom(later)
    return bills.rows.length ? bills.refresh() : months.again()
  }

  return { start, months, bills, groups, showFrom, showLater }
}
