import { defineStore } from 'pinia'
import { computed, reactive, ref, watch, watchEffect } from 'vue'
import { useTill } from '../../domain/counter/till'
import { askPassword } from '../../domain/wallet/password'
import { usePage } from '../../engine/page'
import { later, navigateTo } from '../../engine/stack'
import { text } from '../../platform/clean'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { confirmPayment, getCardDetails } from './api'
import { isUsable } from './card'

/** What the till tells. Whatever else it holds goes back to the server unchanged. */
type CounterPayment = { operate?: unknown; out_trade_no?: unknown; amount?: unknown; shop_name?: unknown }

/** How far a trade has come; one that the till asks for anew has no stage. */
type Stage =
  /** The password is being typed, or on its way. */
  | 'asked'
  /** The user has declined, or must top up the card first; the till goes on asking. */
  | 'put off'
  /** The till is still to say so, and its requests may lag. */
  | 'paid'
  /** The till has told what it took, and so has the result page. */
  | 'shown'

/** Every open card page hears the till, and the till repeats itself. */
const useTrades = defineStore('counterTrades', () => ({ stages: reactive(new Map<string, Stage>()) }))

/** To leave the card, or to top it up. */
const putOffFor = 8000

/** A card that is held out at a merchant's counter: loaded at every show, and paying when the till asks. */
export function useCardAtCounter(userCardNo: string | undefined) {
  const { isOnTop } = usePage()
  const card = useLoad(() => getCardDetails(userCardNo), { later: true })
  onShownSignedIn(card.again)

  const { stages } = useTrades()
  const isHeldOut = computed(() => isOnTop.value && !!card.data && isUsable(card.data))
  /** The newest trade that the till has taken; its result waits until the card is on screen. */
  const taken = ref('')

  const till = useTill({
    card_scan_code(payment: CounterPayment) {
      const trade = text(payment.out_trade_no)
      const isPaying = [...stages.values()].includes('asked')
      if (payment.operate !== 'OpenKey') taken.value = trade
      else if (isHeldOut.value && !isPaying && !stages.has(trade)) void pay(trade, payment)
    },
  })
  watch(isHeldOut, (heldOut) => (heldOut ? till.ask('card_scan_code') : till.stop()))

  watchEffect(() => {
    if (!taken.value || !isHeldOut.value || stages.get(taken.value) === 'shown') return
    stages.set(taken.value, 'shown')
    // What the answer to the password has said, or that there was none.
    toast('')
    navigateTo('packagePageA/pages/my/club-card/club-card-verify', { outTradeNo: taken.value })
  })

  async function pay(trade: string, payment: CounterPayment) {
    stages.set(trade, 'asked')
    const bill = { amount: text(payment.amount), merchant: text(payment.shop_name) }
    const password = await askPassword('orderPay', bill)
    if (password === 'left') return putOff(trade)

    const paid = await confirmPayment({ ...payment, ...password })
    // Also after a lost answer: the money may have gone all the same.
    void card.again()
    if (stages.get(trade) === 'shown') return toast('')
    // A till that still wants the money asks again, and the server takes it only once.
    stages.delete(trade)
    if (paid.is === 'done') {
      stages.set(trade, 'paid')
      toast('付款成功', { icon: 'success' })
    } else if (paid.is === 'refused') {
      if (!paid.msg.includes('密码')) putOff(trade)
      toast(paid.msg)
    }
  }

  function putOff(trade: string) {
    if (stages.get(trade) === 'shown') return
    stages.set(trade, 'put off')
    later(putOffFor, () => stages.get(trade) === 'put off' && stages.delete(trade))
  }

  return card
}
