import { engine, navigateTo } from '../../engine/stack'
import { post } from '../../platform/calls'
import { record, text } from '../../platform/clean'
import { aboutTheApp } from '../../platform/request'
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

/** Claims a card and opens it; or else opens what still stands in the user's way. */
export async function cardCashInactivate(
  { key }: WelfareCard,
  needs: () => Promise<ClaimNeeds | undefined>,
): Promise<void> {
  const from = engine.top
  const { code, msg, data } = await post(
    'card/cardCashInactivate',
    { key },
    record({ card_number: text, user_card_no: text }),
  )
  if (code === 1) {
    if (engine.top !== from) return toast('领取成功', { icon: 'success' })
    const { card_number, user_card_no } = data
    return navigateTo('page_other/pages/get_coupon/sucess', { card_number, user_card_no })
  }
  toast(msg)
  // 409: it is claimed already, as after a tap whose answer was lost.
  if (code === 409 || aboutTheApp.includes(code)) return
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
