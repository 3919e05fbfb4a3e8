import { onScopeDispose, ref, watch } from 'vue'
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
  // By its value, so that a reload which was on its way during a tap doesn't take the tap back.
  watch([() => subject().followed, () => subject().id], ([told]) => (followed.value = told), { immediate: true })
  // The same shop or goods may lie on the stack twice.
  onFavouriteFlipped((flipped, id) => {
    if (flipped === kind && id === String(subject().id)) followed.value = !followed.value
  })

  const { once } = useBusy({ rest: 1000 })
  const toggle = () =>
    once(async () => {
      const wanted = !followed.value
      if (!(await succeeds(changeStatus[kind](subject().id)))) return
      followed.value = wanted
      toast(wanted ? '收藏成功' : '取消收藏')
    })
  return { followed, toggle }
}
