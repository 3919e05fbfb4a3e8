import { ref, shallowRef } from 'vue'
import { config } from '../../base/config'
import { useHandOff } from '../../domain/pay/handOff'
import { mayPayAnother } from '../../domain/pay/news'
import type { PayWay } from '../../domain/pay/records'
import { passesWalletGate } from '../../domain/wallet/password'
import { usePage, useTimers } from '../../engine/page'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { useBusy } from '../../ui/useBusy'
import { getRechargeOffer, noOffer, notVerified, rechargeCard, type RechargeOffer, type RechargePackage } from './api'

/** A shop's packages, the user's choice among them, and its way to WeChat or Alipay. */
export function useRecharge(shopId: string, welfare: boolean) {
  const { isOnTop, leave } = usePage()
  const { leaveAfter } = useTimers()
  const { busy, once } = useBusy()

  const chosen = shallowRef<RechargePackage>()
  /** What the pay-way sheet was opened for. A reload moves the choice, but never this. */
  const ordered = shallowRef<RechargePackage>()
  const protocolStatus = ref(true)
  const showPayWays = ref(false)
  const showRealName = ref(false)
  const skipsSheet = config.isWxH5 && !welfare
  /** Whoever has closed the sheet meanwhile isn't pulled into another app. */
  const isWanted = () => skipsSheet || showPayWays.value
  const { handOff } = useHandOff({ isWanted })

  async function askForOffer() {
    const answer = await getRechargeOffer(shopId, welfare)
    if (answer.code === noOffer) {
      if (isOnTop.value) toast(answer.msg)
      leaveAfter(1000, () => offer.failed && leave())
    }
    return answer
  }
  /** Each show begins with the first package, but an offer that is merely read anew takes no choice from under the finger. */
  let staysChosen = false
  const offer = useLoad(askForOffer, {
    later: true,
    onData({ activityLists }) {
      // A choice that stays is the package as it is now.
      chosen.value = activityLists.find(({ id }) => id === chosen.value?.id)
      if (activityLists[0] && !(staysChosen && chosen.value)) choose(activityLists[0])
    },
  })
  const read = (stays: boolean) => {
    staysChosen = stays
    return offer.again()
  }
  onShownSignedIn(
    () => read(false),
    () => read(true),
  )

  function choose(wanted: RechargePackage) {
    if (wanted.is_recharge) chosen.value = wanted
    else toast('此套餐暂不能充值')
  }

  async function recharge(user: RechargeOffer) {
    if (!protocolStatus.value) return toast('请阅读并同意《单用途商业预付卡章程》')
    if (!user.is_certification) return void (showRealName.value = true)
    if (!(await passesWalletGate(user))) return
    if (!chosen.value) return toast('请选择充值的金额')
    if (!chosen.value.is_recharge) return toast(chosen.value.msg)
    // While an order is out, it would be paid under the amount of another.
    if (busy.value) return
    ordered.value = chosen.value
    if (skipsSheet) await pay(1)
    else showPayWays.value = true
  }

  const pay = (payWay: PayWay) =>
    once(async () => {
      if (!(await mayPayAnother('recharge')) || !isWanted()) return
      const { id, recharge_amount: amount } = ordered.value!
      const made = await rechargeCard(id, payWay)
      if (!isOnTop.value || !isWanted() || made.is === 'unknown') return
      if (made.is === 'refused' && made.code === notVerified)
        await passesWalletGate({ is_certification: false, is_activate: false })
      else if (made.is === 'refused') toast(made.msg)
      else if (!made.data.order_sn) toast('网络异常')
      else await handOff({ from: 'recharge', orderId: made.data.order_sn, shopId, ...kindOfShop(), payWay, amount })
    })

  /** The shop's own record may not say it, but a list of shops does. */
  function kindOfShop() {
    const { ShopTable, cardList } = offer.data ?? {}
    const told = ShopTable?.shoptype ? ShopTable : cardList?.find(({ id }) => id === shopId)
    return told && { shoptype: told.shoptype, is_recuperation: told.is_recuperation }
  }

  return { offer, chosen, ordered, protocolStatus, showPayWays, showRealName, busy, choose, recharge, pay }
}
