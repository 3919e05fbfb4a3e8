import { engine, navigateTo } from '../../engine/stack'
import { readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { amount, list, maybe, record, text } from '../../platform/clean'
import { forgetTry, glance, redeem, tellLate, wasTried } from '../../platform/redeem'
import { toast } from '../../ui/feedback'

/** A card that a merchant gave to a mobile number and that waits to be claimed. */
export interface WelfareCard {
  key: string
  card_amount: string
  ShopTable: { name: string }
}

/** What a claim can need first: 1 once the real name is verified, and once the wallet has a payment password. */
export interface ClaimNeeds {
  is_certification?: number | string | boolean
  is_activate?: number | string | boolean
}

const redeemed = record({ balance: maybe(amount), card_number: text, user_card_no: text })

/** 409: the card is used; 555: refused, for a reason that the user should read. */
export const redeemWelfareCard = (key: string) =>
  redeem(key, async () => {
    const ended = await change('card/cardCashInactivate', { key }, redeemed)
    if (ended.is !== 'refused' || ended.code !== 500) return ended
    // The server's own trouble says nothing about the card.
    toast(ended.msg)
    return { is: 'unknown' }
  })

/** Nothing where that isn't known. */
async function isWaiting({ key }: WelfareCard): Promise<boolean | undefined> {
  const waiting = await glance(() => readByPost('card/checkCardCashInactivateData', {}, list(record({ key: text }))))
  return waiting?.code === 1 ? waiting.data.some((card) => card.key === key) : undefined
}

/** Claims a card and opens it; or else opens what still stands in the user's way. */
export async function cardCashInactivate(
  card: WelfareCard,
  needs: () => Promise<ClaimNeeds | undefined>,
): Promise<void> {
  const from = engine.top
  const sayClaimed = () => {
    forgetTry(card.key)
    tellLate('领取成功')
  }
  const wasWaiting = await isWaiting(card)
  const claimed = await redeemWelfareCard(card.key)
  if (claimed.is === 'unknown') return void ((await isWaiting(card)) === false && sayClaimed())
  if (claimed.is === 'done') {
    if (engine.top !== from) return sayClaimed()
    const { card_number, user_card_no } = claimed.data
    return navigateTo('page_other/pages/get_coupon/sucess', { card_number, user_card_no })
  }
  // Nobody else can claim it. A browser can have sent the claim twice, and the second is refused.
  if (claimed.code === 409 && wasTried(card.key)) return sayClaimed()
  if (claimed.verdict && wasWaiting && (await isWaiting(card)) === false) return sayClaimed()
  toast(claimed.msg)
  if (claimed.code === 409 || !claimed.verdict) return
  const { is_certification, is_activate } = (await needs()) ?? {}
  if (engine.top !== from) return
  switch (`${Number(is_certification)} ${Number(is_activate)}`) {
    case '0 0':
      return navigateTo('otherPages/pages/setting/realAuthentication', { data: { cardImg: '选填', is_activate: true } })
    case '0 1':
      return navigateTo('otherPages/pages/setting/realAuthentication', { data: { cardImg: '选填' } })
    case '1 0':
      return navigateTo('otherPages/pages/setting/lianlianH5WebView', { from: 'setPd' })
    case '1 1':
      return navigateTo('page_other/pages/get_coupon/fail')
  }
}
