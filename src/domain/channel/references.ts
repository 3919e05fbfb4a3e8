import type { Id } from '../../base/types'

/** "readClipboard" where the offer for a copied link opened the page. */
type From = { from?: string }

/** What opens the goods detail of each platform, as its query. */
export interface References {
  taobao: { id?: Id } & From
  pdd: { data: { goodsSign: string; searchId?: string } & From }
  jd: { data: { skuIds: Id; materialId?: string } & From }
  suning: { data: { commodityStr: string; mertCode?: Id; commCode?: Id } }
  kaola: { data: { id: Id; linkList?: string } }
  vip: { id: Id }
  mogu: { data: { url: string; itemId?: Id } }
  douyin: { itemid?: Id }
}
