import { ref, watchEffect } from 'vue'
import type { Id } from '../../base/types'
import { myRequest, succeeds } from '../../platform/request'
import { toast } from '../../ui/feedback'
import { useBusy } from '../../ui/useBusy'

export const changeStatus = {
  shop: (shop_id: Id) => myRequest({ url: 'shop_follow/changeStatus', method: 'POST', data: { shop_id } }),
  goods: (goods_id: Id) => myRequest({ url: 'goods_collect/changeStatus', method: 'POST', data: { goods_id } }),
}

/** Keeps a shop or goods among the favourites. The server only flips it, so taps rest for a second after each answer. */
export function useFollow(kind: keyof typeof changeStatus, subject: () => { id: Id; followed: boolean }) {
  const followed = ref(false)
  watchEffect(() => (followed.value = subject().followed))

  const { once } = useBusy({ rest: 1000 })
  const toggle = () =>
    once(async () => {
      if (!(await succeeds(changeStatus[kind](subject().id)))) return
      followed.value = !followed.value
      toast(followed.value ? '收藏成功' : '取消收藏')
    })
  return { followed, toggle }
}
