import { ref, shallowRef, watch } from 'vue'
import { useTill } from '../../domain/counter/till'
import { askPassword } from '../../domain/wallet/password'
import { usePage } from '../../engine/page'
import { navigateTo, showAnew } from '../../engine/stack'
import { text } from '../../platform/clean'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { confirmPayment, getCardDetails } from './api'
import { isUsable } from './card'

/** What the till tells. Whatever else it holds goes back to the server unchanged. */
type CounterPayment = { operate?: unknown; out_trade_no?: unknown }

/** Until when a trade is ignored. One list for all, since several card pages can be open and each hears the till. */
const ignoredUntil = new Map<string, number>()
/** A till goes on asking, and whoever has declined, or must top up the card first, needs a moment to do so. */
const restAfterDeclining = 8000
/** A till that still wants the password has asked again by then. */
const askingHolds = 5000

const asksPassword = ({ operate }: CounterPayment) => operate === 'OpenKey'
const tradeOf = (payment: CounterPayment) => text(payment.out_trade_no) || JSON.stringify(payment)
const isIgnored = (payment: CounterPayment) => Date.now() < (ignoredUntil.get(tradeOf(payment)) ?? 0)
const ignore = (payment: CounterPayment, ms: number) => ignoredUntil.set(tradeOf(payment), Date.now() + ms)

/** A card that is held out at a merchant's counter: loaded at every show, and paying when the till asks. */
export function useCardAtCounter(userCardNo: string | undefined) {
  const { isOnTop } = usePage()
  const card = useLoad(() => getCardDetails(userCardNo), { later: true })

  /** The newest reply, until this page is on top and free. */
  const waiting = shallowRef<{ payment: CounterPayment; until: number }>()
  const paying = ref(false)

  const till = useTill({
    card_scan_code(payment: CounterPayment) {
      if (isIgnored(payment)) return
      waiting.value = { payment, until: asksPassword(payment) ? Date.now() + askingHolds : Infinity }
    },
  })
  onShownSignedIn(() => {
    if (!paying.value) till.ask('card_scan_code')
    void card.again()
  })

  const isFree = () => isOnTop.value && !paying.value && !!card.data && isUsable(card.data)
  watch([waiting, isFree], ([reply, free]) => reply && free && serve(reply))

  function serve({ payment, until }: { payment: CounterPayment; until: number }) {
    waiting.value = undefined
    if (isIgnored(payment) || Date.now() > until) return
    ignore(payment, Infinity)
    till.stop()
    if (asksPassword(payment)) void pay(payment)
    else navigateTo('packagePageA/pages/my/club-card/club-card-verify', { outTradeNo: text(payment.out_trade_no) })
  }

  async function pay(payment: CounterPayment) {
    paying.value = true
    // After a wrong password or a lost answer it may be tried again at once; the server pays a trade only once.
    let rest = 0
    try {
      const password = await askPassword()
      if (password === 'left') return void (rest = restAfterDeclining)
      const paid = await confirmPayment({ ...payment, ...password })
      if (paid.is === 'done') {
        rest = Infinity
        toast('付款成功', { icon: 'success' })
      } else if (paid.is === 'refused') {
        if (!paid.msg.includes('密码')) rest = restAfterDeclining
        toast(paid.msg)
      }
    } finally {
      ignore(payment, rest)
      paying.value = false
      till.ask('card_scan_code')
      // Also after a lost answer: the money may have gone all the same.
      void card.again()
      if (!isOnTop.value) showAnew()
    }
  }

  return card
}
