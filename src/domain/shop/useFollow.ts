import { onScopeDispose, ref, watch } from 'vue'
import type { Id } from '../../base/types'
import { read } from '../../platform/calls'
import { change, done, look } from '../../platform/change'
import { flag, maybe, record } from '../../platform/clean'
import { withoutAnswer } from '../../platform/request'
import { session } from '../../platform/session'
import { toast } from '../../ui/feedback'
import { useBusy } from '../../ui/useBusy'

type Kind = 'shop' | 'goods'
const listeners = new Set<(kind: Kind, id: string) => void>()

/** Hears of every favourite that is set or cleared, on whichever page. */
export function onFavouriteFlipped(listener: (kind: Kind, id: string) => void): void {
  listeners.add(listener)
  onScopeDispose(() => listeners.delete(listener))
}

const tellFlipped = (kind: Kind, id: Id) => listeners.forEach((hear) => hear(kind, String(id)))

async function flip(kind: Kind, url: string, id: Id) {
  const flipped = await change(url, { [`${kind}_id`]: id })
  if (flipped.is === 'done') tellFlipped(kind, id)
  return flipped
}

export const changeStatus = {
  shop: (id: Id) => flip('shop', 'shop_follow/changeStatus', id),
  goods: (id: Id) => flip('goods', 'goods_collect/changeStatus', id),
}

/** Nothing where the record doesn't say. */
const getStatus = {
  shop: (shop_id: Id) =>
    read(
      'shop/getShopInfo',
      { shop_id },
      (shop) => record({ shop_follow_status: maybe(flag) })(shop).shop_follow_status,
    ),
  goods: (goods_id: Id) =>
    read('goods/getGoodsDetail', { goods_id }, (goods) => record({ is_collect: maybe(flag) })(goods).is_collect),
}

/** Keeps a shop or goods among the favourites. The server only flips it, so taps rest for a second after each answer. */
export function useFollow(kind: Kind, subject: () => { id: Id; followed: boolean }) {
  const followed = ref(false)
  const { busy, once } = useBusy({ rest: 1000 })
  // Each reload tells, though not one that was on its way during a tap: it would take the tap back.
  watch(subject, (told) => busy.value || (followed.value = told.followed), { immediate: true })
  // The same shop or goods may lie on the stack twice.
  onFavouriteFlipped((flipped, id) => {
    if (flipped === kind && id === String(subject().id)) followed.value = !followed.value
  })

  const toggle = () =>
    once(async () => {
      const wanted = !followed.value
      const { id } = subject()
      /** Has every star of it follow where the server says so. */
      async function isNow(state: boolean, most?: number): Promise<boolean> {
        const { code, none, data } = await look(() => getStatus[kind](id), most)
        // A guest's answer, which comes where the sign-in has expired, tells of nobody's star.
        if (code !== 1 || none || data !== state || !session.token) return false
        tellFlipped(kind, id)
        return true
      }
      const isDone = () => isNow(wanted)
      let isUndone = false
      // Another phone may have done it already, or a change without an answer: flipping it would then undo it.
      if (!(await isDone())) {
        if (!(await done(changeStatus[kind](id), { ifUnknown: isDone }))) return
        // A browser can have sent it twice, which undoes it.
        isUndone = !!(await isNow(!wanted, 3000).catch(withoutAnswer))
      }
      toast(wanted !== isUndone ? '收藏成功' : '取消收藏')
    })
  return { followed, toggle }
}
