import { ref, watchEffect } from 'vue'
import type { Id } from '../../base/types'
import { useTimers } from '../../engine/page'
import { myRequest, succeeds } from '../../platform/request'
import { toast } from '../../ui/feedback'

const changeStatus = {
  shop: (shop_id: Id) => myRequest({ url: 'shop_follow/changeStatus', method: 'POST', data: { shop_id } }),
  goods: (goods_id: Id) => myRequest({ url: 'goods_collect/changeStatus', method: 'POST', data: { goods_id } }),
}

/** Keeps a shop or goods among the favourites. The server only flips it, so taps rest for a second after each answer. */
export function useFollow(kind: keyof typeof changeStatus, subject: () => { id: Id; followed: boolean }) {
  const followed = ref(false)
  watchEffect(() => (followed.value = subject().followed))

  const timers = useTimers()
  let resting = false
  async function toggle(): Promise<void> {
    if (resting) return
    resting = true
    try {
      if (!(await succeeds(changeStatus[kind](subject().id)))) return
      followed.value = !followed.value
      toast(followed.value ? '收藏成功' : '取消收藏')
    } finally {
      timers.after(1000, () => (resting = false))
    }
  }
  return { followed, toggle }
}
