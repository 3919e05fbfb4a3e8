/*
 * Carries an order from the first tap to the platform's app and holds the state that the popups
 * show. A tap either opens the points popup or goes straight to buy(), which obtains the gift if
 * one is wanted and then converts the goods into a link. The server may ask for an authorisation
 * first, after which the conversion runs a second time. When the owning scope ends, pending steps
 * stop and an open authorisation closes.
 */
import { onScopeDispose, reactive, shallowReactive } from 'vue'
import type { Goods, Platform } from '../../../domain/channel/platform'
import { skipApp } from '../../../domain/channel/skipApp'
import { toast } from '../../../ui/feedback'
import { useBusy } from '../../../ui/useBusy'
import { authorise, isGranted } from './authorise'
import { forgetGift, usableGift, useGiftStore } from './gifts'

/** From "立即下单" into the platform's app: the popups on the way, the points gift and the converted link. */
export function useOrder({ kind, detail: { waitsOn } }: Platform, found: Goods) {
  const goods = shallowReactive({ ...found, gift: usableGift(found.gift) })
  const { busy, once } = useBusy()
  const order = reactive({
    goods,
    busy,
    showActivity: false,
    showIntegral: false,
    showOther: false,
    selectIntegral: true,
    toOrder,
    buy,
  })

  const gifts = useGiftStore()
  let authorisation: { close(): void } | undefined
  let ended = false
  onScopeDispose(() => {
    ended = true
    authorisation?.close()
  })

  function toOrder() {
    if (goods.gift) return void (order.showIntegral = true)
    if (waitsOn !== 'sheet') order.showActivity = false
    return buy()
  }

  function buy() {
    return once(async () => {
      // Declining points leaves the gift out but still converts.
      const gift = order.selectIntegral ? goods.gift : undefined
      if (gift && !(await gifts.mayObtain(gift))) return
      // Platforms that wait on something keep their popups until a link has arrived.
      if (!waitsOn) Object.assign(order, { showActivity: false, showIntegral: false, showOther: true })
      if (!gift) return convert()
      const giftId = await gifts.obtain(gift)
      // No id means the purchase failed or was refused, so nothing is converted.
      if (giftId !== undefined && !ended) await convert(giftId)
    })
  }

  async function convert(giftId?: string, authorised = false) {
    const { code, msg, data } = await goods.convert(giftId)
    // Whoever has left isn't pulled into another app; the gift waits for the next order of these goods.
    if (ended) return
    const { authorisation: clickUrl = '' } = data
    // Only a first conversion may lead to an authorisation. A second request for one falls through
    // to the message, which prevents a loop.
    if (code === 0 && !authorised && /^https?:\/\//i.test(clickUrl)) {
      authorisation = authorise(
        clickUrl,
        (url) => once(() => resume(url, giftId)),
        () => ended || once(() => convert(giftId, true)),
      )
    } else if (code !== 1) toast(msg)
    else if (!data.link) toast('打开失败，请重试')
    else {
      Object.assign(order, { showActivity: false, showIntegral: false, showOther: false })
      // A link that never opened has spent nothing: its gift serves the next order.
      if (!(await skipApp(data.link, kind, data.link)) || giftId === undefined) return
      forgetGift(found.gift!)
      // With the note gone, this is the server's own offer again, or nothing if its price is zero.
      goods.gift = usableGift(found.gift)
    }
  }

  async function resume(returnUrl: string, giftId?: string) {
    if ((await isGranted(returnUrl)) && !ended) await convert(giftId, true)
  }

  return order
}
