import { isBusinessKf, toKefuPage } from '../../domain/service/service'
import { usePage } from '../../engine/page'
import { toast } from '../../ui/feedback'
import { useBusy } from '../../ui/useBusy'

/** The tap that opens a shop's chat. */
export function useShopService(shopId: string) {
  const { isOnTop } = usePage()
  const { once } = useBusy()
  return () =>
    once(async () => {
      if (!(await isBusinessKf(shopId))) toast('当前商家没有配置客服')
      else if (isOnTop.value) toKefuPage({ shop_id: shopId })
    })
}
