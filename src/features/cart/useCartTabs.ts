import { computed, ref, watch } from 'vue'
import { useXsCartStore } from '../../domain/settlement/xsCart'
import { onOutdated, onShown } from '../../engine/page'
import { checkData } from '../../platform/signInCheck'
import { onLaunched } from '../../platform/entry'
import { session } from '../../platform/session'
import { useLoad } from '../../platform/useLoad'
import { getCartTabs } from './api'

/** Which cart is on screen, and its tabs' labels. Both are the server's word on every show. */
export function useCartTabs(isTab: boolean) {
  const store = useXsCartStore()
  const tabCurrent = ref(0)
  const cart = computed(() => (tabCurrent.value ? store.xs_BondedData : store.xs_TradeData))
  /** The sign-in that the page is showing. */
  const token = ref(session.token)
  /** The sign-in couldn't be checked, so the cart can't be told from an empty one. */
  const unchecked = ref(false)

  /** A tab tapped while the server was being asked stays. */
  let tabWhenAsked: number | undefined
  let shows = 0
  /** The last show whose tabs have come. */
  const shown = ref(0)
  const tabs = useLoad(getCartTabs, {
    later: true,
    optional: true,
    aside: true,
    onData({ selectcart }) {
      if (tabCurrent.value === tabWhenAsked) tabCurrent.value = Number(selectcart === 2)
      // From now on somebody is using the tab on screen.
      tabWhenAsked = undefined
      shown.value = shows
    },
  })
  // Another tab is read when it opens, and the one on screen once a show. Both at once are one reading.
  watch([cart, shown], () => cart.value.init())

  function recount() {
    tabWhenAsked = tabCurrent.value
    return tabs.again()
  }

  function followSession() {
    store.followSession()
    if (token.value !== session.token) tabs.clear()
    token.value = session.token
  }

  let isFirst = true
  async function mayAsk(): Promise<boolean> {
    // Opened as a page, it leads to the sign-in once; coming back from there must not open it again.
    if (!isTab) return isFirst || !!session.token
    await onLaunched
    return checkData(false)
  }

  async function show() {
    followSession()
    store.shown()
    unchecked.value = false
    tabWhenAsked = tabCurrent.value
    const asks = await mayAsk().catch(() => undefined)
    isFirst = false
    if (asks) {
      shows++
      await tabs.again()
    } else if (asks === false) {
      store.clear()
      tabs.clear()
    }
    unchecked.value = !asks && !tabs.data
    followSession()
  }
  onShown(show)
  onOutdated(() => {
    if (!tabs.data) return
    // Until the cart has been read anew, no quantity is counted from it.
    store.shown()
    shows++
    return tabs.again()
  })

  return { tabs, tabCurrent, cart, unchecked, show, recount, signedIn: computed(() => !!token.value) }
}
