import { onScopeDispose, ref, watchEffect } from 'vue'
import type { Id } from '../../base/types'
import { post } from '../../platform/calls'
import { succeeds } from '../../platform/request'
import { toast } from '../../ui/feedback'
import { useBusy } from '../../ui/useBusy'

type Kind = 'shop' | 'goods'
const listeners = new Set<(kind: Kind, id: string) => void>()

/** Hears of every favourite that is set or cleared, on whichever page. */
export function onFavouriteFlipped(listener: (kind: Kind, id: string) => void): void {
  listeners.add(listener)
  onScopeDispose(() => listeners.delete(listener))
}

async function flip(kind: Kind, url: string, id: Id) {
  const answer = await post(url, { [`${kind}_id`]: id })
  if (answer.code === 1) for (const hear of listeners) hear(kind, String(id))
  return answer
}

export const changeStatus = {
  shop: (id: Id) => flip('shop', 'shop_follow/changeStatus', id),
  goods: (id: Id) => flip('goods', 'goods_collect/changeStatus', id),
}

/** Keeps a shop or goods among the favourites. The server only flips it, so taps rest for a second after each answer. */
export function useFollow(kind: Kind, subject: () => { id: Id; followed: boolean }) {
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
