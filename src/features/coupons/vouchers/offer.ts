import { keepFresh, usePage } from '../../../engine/page'
import { useLoad } from '../../../platform/useLoad'
import { shopTitle } from '../terms'
import { getVoucherOffer } from './api'

/** A voucher on sale; the page takes its shop's name. */
export function useVoucherOffer(id: string) {
  const { setTitle } = usePage()
  const offer = useLoad(() => getVoucherOffer(id), {
    onData: ({ shop }) => shop.name && setTitle(shopTitle(shop.name)),
  })
  // The cashier believes the price on screen.
  keepFresh(() => offer.loading || offer.again(), offer.again)
  return offer
}
