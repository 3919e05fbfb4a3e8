import { onScopeDispose, shallowReactive } from 'vue'
import { onlyNewest } from '../../platform/newest'
import { awaitsSignIn, NoAnswer, refusalOf, type ApiResult } from '../../platform/request'
import { onceSignedIn, session } from '../../platform/session'
import { toast } from '../../ui/feedback'
import type { Load } from '../../ui/loads'
import { forGood, useBusy } from '../../ui/useBusy'
import { areKnown } from '../pay/known'

/** How a settlement ended; "overtaken" by a newer one, or by the order itself. One without a sign-in waits for it. */
type Settled = 'priced' | 'refused' | 'lost' | 'overtaken' | 'waits'

/** How the step that creates an order ended; with nothing, where none was sent. One "doubted" was refused, but may be made. */
export type Ordered = 'made' | 'refused' | 'doubted' | 'unknown' | void

export interface Reading<Choices> {
  /** What the server chose by itself. The amounts hold it already. */
  adopted?: Partial<Choices>
  /** What the page wants changed in view of this answer. It takes another settlement. */
  wanted?: Partial<Choices>
}

interface Options<Choices, Price> {
  start: Choices
  /** Asks the server what these choices cost; `last` is what is on screen. */
  settle: (choices: Choices, last: Price | undefined) => Promise<ApiResult<Price>>
  /** Follows each good answer that is still the newest. */
  read?: (price: Price, asked: Choices) => Reading<Choices>
  /** The amounts that the buyer agrees to with a tap, in fen. */
  charges: (price: Price) => number[]
  /** Whether a price may hold no longer: it is asked for again before it is ordered. */
  mayHaveEnded?: (price: Price) => boolean
}

export interface PricedChoices<Choices, Price> extends Load<Price> {
  /** What was chosen last. It differs from `priced` only while a settlement is out, or waits for a sign-in. */
  readonly choices: Choices
  /** The choices that `data` was computed from. */
  readonly priced: Choices
  readonly submitting: boolean
  /**
   * Changes choices and has them priced. Where that fails, the priced ones come back; if the page `doubts` their price,
   * as it does when it changes nothing, they are priced again before they are ordered.
   */
  choose(change?: Partial<Choices>, options?: { doubts?: boolean }): Promise<Settled>
  /** Runs the step that creates the order, once, with the choices behind the amount on screen. */
  submit(step: (priced: Choices, price: Price) => Promise<Ordered>): Promise<void>
}

/** Keeps a server that changes its mind with every answer from being asked without end. */
const mostFollowUps = 2

/**
 * The choices of a checkout together with their price, so that what is charged is what was shown. `Loaded` draws it.
 * Nothing is asked before the first `choose` or `again`.
 */
export function usePricedChoices<Choices extends object, Price>(
  options: Options<Choices, Price>,
): PricedChoices<Choices, Price> {
  const { busy, once } = useBusy()
  const { begin, drop } = onlyNewest()
  let running: Promise<Settled> | undefined
  /** The order is on its way, or made: its choices can't be changed any more. */
  let ordering = false
  /** The price couldn't be read, or nobody has said yet whether it still holds. */
  let inDoubt = false
  /** An order was sent and may be made. It may have emptied the cart, so that nothing is priced any more. */
  let mayBeMade = false

  const isKnown = (price: Price) => options.charges(price).every(Number.isFinite)

  async function settle(change: Partial<Choices>, followUps: number): Promise<Settled> {
    const isNewest = begin()
    const { token } = session
    const asked = { ...order.choices, ...change }
    Object.assign(order, { choices: asked, loading: true, failed: false, refusal: '', needsSignIn: false })
    const answer = await options.settle(asked, order.data).catch((error) => {
      if (!(error instanceof NoAnswer)) reportError(error)
    })
    if (!isNewest()) return 'overtaken'

    if (answer?.code !== 1 || answer.none) {
      Object.assign(order, { loading: false, failed: true }, answer && refusalOf(answer))
      // Before the first price there is nothing to go back to, and the failure has the page to itself.
      const shown = order.data !== undefined
      if (shown && answer) toast((answer.code !== 1 && answer.msg) || '订单结算失败，请重试')
      if (answer && awaitsSignIn(token, answer)) {
        // What was chosen stays, and nothing is ordered before it has its price.
        inDoubt = true
        onceSignedIn(() => isNewest() && choose(), token)
        return 'waits'
      }
      if (shown) order.choices = order.priced
      return answer ? 'refused' : 'lost'
    }

    inDoubt = !isKnown(answer.data)
    const { adopted, wanted } = options.read?.(answer.data, asked) ?? {}
    const priced = { ...asked, ...adopted }
    Object.assign(order, { data: answer.data, choices: priced, priced, loading: false })
    return wanted && Object.keys(wanted).length && followUps ? settle(wanted, followUps - 1) : 'priced'
  }

  async function choose(
    change: Partial<Choices> = {},
    { doubts = !Object.keys(change).length } = {},
  ): Promise<Settled> {
    if (ordering) return 'overtaken'
    inDoubt ||= doubts
    return (running = settle(change, mostFollowUps))
  }

  /** Whether the amount that was tapped still stands, once the settlements that are out have been answered. */
  async function stillStands(seen: Price): Promise<boolean> {
    if ((inDoubt || options.mayHaveEnded?.(seen)) && !order.loading) void choose()
    while (order.loading) {
      const awaited = running
      const settled = await awaited
      if (settled !== 'priced' && awaited === running) return mayBeMade && settled === 'refused'
    }
    const sums = options.charges(order.data!)
    if (!areKnown(...sums)) return false
    if (sums.join() === options.charges(seen).join()) return true
    toast('订单金额已更新，请确认后再支付')
    return false
  }

  const submit: PricedChoices<Choices, Price>['submit'] = (step) =>
    once(async () => {
      if (order.data === undefined || !(await stillStands(order.data))) return
      let ended: Ordered | undefined
      try {
        ordering = true
        ended = await step(order.priced, order.data)
      } finally {
        ordering = ended === 'made'
      }
      if (ended) mayBeMade = ended === 'unknown' || ended === 'doubted'
      // The reason may lie in a price, a coupon or the stock.
      if (ended === 'refused') void choose()
      // The next tap asks. The price of a cart that is empty by now would cover the refusal's own words.
      if (ended === 'doubted') inDoubt = true
      return ended === 'made' && forGood
    })

  const order = shallowReactive({
    data: undefined as Price | undefined,
    loading: false,
    failed: false,
    refusal: '',
    needsSignIn: false,
    choices: options.start,
    priced: options.start,
    get submitting() {
      return busy.value
    },
    choose,
    again: async () => void (await choose()),
    restart(): Promise<void> {
      order.data = undefined
      return order.again()
    },
    submit,
  })
  onScopeDispose(drop)
  return order
}
