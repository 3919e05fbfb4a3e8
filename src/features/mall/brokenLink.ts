import { usePage, useTimers } from '../../engine/page'
import { toast } from '../../ui/feedback'

/** For a page whose link has lost the record that says what to list. */
export function leaveBrokenLink(): void {
  toast('链接有误')
  useTimers().leaveAfter(1500, usePage().leave)
}
