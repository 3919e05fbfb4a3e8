import { device } from '../../device'
import { useVouched } from '../../engine/vouched'
import { id, list, num, record, text } from '../../platform/clean'
import { scanMethod, useCommonStore } from '../../platform/invitation'
import { toast } from '../../ui/feedback'
import { readScanned } from '../web/scanned'

const shopPageData = record({ shopId: id, from: text, goodList: list(record({ itemId: id, num })) })

/** Which shop the shop page was opened for, and what of an earlier order goes into its cart again. */
export function readEntry(query: { data?: unknown; shopId?: unknown; q?: unknown; scene?: unknown }) {
  const data = shopPageData(query.data)
  const inCode = readScanned(query.q).shop_id
  const named = scanMethod(query).shop_id || inCode || data.shopId || text(query.shopId)
  if ((inCode || !query.data) && !device.storage.set('shop_id', inCode || text(query.shopId))) toast('存储id失败')
  const isOrdered = data.from === 'order' && useVouched()
  return {
    shopId: named || useCommonStore().takeShopId(),
    again: isOrdered ? data.goodList.filter((line) => line.itemId && line.num > 0) : [],
  }
}
