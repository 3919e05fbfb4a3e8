import { reactive, ref, watchEffect } from 'vue'
import { useTill } from '../../domain/counter/till'
import { useTimers } from '../../engine/page'
import { text } from '../../platform/clean'
import { succeeds } from '../../platform/request'
import { couponSign, type ScanKind } from './api'

/**
 * The codes that a till has scanned while the page was open. Each is reported, also one that the page doesn't show:
 * the platform tells of no other before that. It asks as long as `waits` says so.
 */
export function useScannedCodes(kind: ScanKind, waits: (scanned: ReadonlySet<string>) => boolean): ReadonlySet<string> {
  const { after } = useTimers()
  const scanned = reactive(new Set<string>())
  const reporting = ref(0)

  async function report(told: { coupon_code?: unknown }) {
    const code = text(told.coupon_code)
    if (!code) return
    scanned.add(code)
    reporting.value++
    let taken = false
    try {
      taken = await succeeds(couponSign(code, kind))
    } finally {
      // A code whose report failed is told again, so asking at once would go round without a rest.
      after(taken ? 0 : 2000, () => reporting.value--)
    }
  }

  const till = useTill({ [kind]: report })
  watchEffect(() => (waits(scanned) && !reporting.value ? till.ask(kind) : till.stop()))
  return scanned
}
