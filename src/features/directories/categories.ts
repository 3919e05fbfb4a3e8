import { computed } from 'vue'
import { config } from '../../base/config'
import { onShown } from '../../engine/page'
import { id, record, text, type Clean } from '../../platform/clean'
import type { ApiResult } from '../../platform/request'
import { useLoad } from '../../platform/useLoad'

export const categoryFields = { id, name: text, image: text, image_click: text, bg_color: text }
export const category = record(categoryFields)
export type Category = Clean<typeof category>

export const allCategories = (): Category => ({
  id: '0',
  name: '全部',
  image: `${config.imgUrl}pages/image/home/map/all.png`,
  image_click: `${config.imgUrl}pages/image/home/map/all-selected.png`,
  bg_color: '#F6B149',
})

/** The field for a chosen category; none for "全部". */
export const categoryField = <Name extends string>(name: Name, chosen: string) =>
  (chosen === '0' ? {} : { [name]: chosen }) as { [Key in Name]?: string }

/** Categories with "全部" in front, which is there whatever becomes of the request. */
export function useCategories(request: () => Promise<ApiResult<Category[]>>) {
  const load = useLoad(request, { aside: true })
  onShown(() => load.failed && load.again())
  return { categories: computed(() => [allCategories(), ...(load.data ?? [])]), categoryLoad: load }
}
