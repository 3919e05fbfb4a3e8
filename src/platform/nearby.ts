import { shallowRef, watch } from 'vue'
import { device, type Position } from '../device'
import { onShown, usePage } from '../engine/page'
import { later, onAppEnd } from '../engine/stack'
import type { PagedList } from '../ui/loads'
import { chosenPlace, findForUser, findPhone, phoneLocation, standpoint } from './location'
import type { ApiResult } from './request'
import { usePagedList, type ListOptions, type PageFields, type RowsOf } from './usePagedList'

/* Where lists of merchants look, and from where they measure. */

export interface SearchArea extends Position {
  /** Of the chosen city. */
  adcode: string
}

export const pointOf = ({ lng, lat }: Record<'lng' | 'lat', number | string>): Position => ({
  lng: Number(lng),
  lat: Number(lat),
})

/** As far as is known: nobody is asked. */
export const knownArea = (): SearchArea => ({ adcode: chosenPlace().cityCode, ...pointOf(standpoint()) })

/** The last look for the phone, and how long lists wait for it. */
let look: Promise<unknown> | undefined
let wait: Promise<unknown> | undefined
let lookedAt = 0

/** In ms: a phone can travel far while the app lies in its pocket. */
const lookHolds = 600_000

/**
 * The phone is looked for once a start, and now and then where it was found. One that was never found is waited for, but
 * not long, nor for ever for an unanswered question; one that may have travelled since is looked for only where that asks
 * its user nothing.
 */
export async function searchArea(): Promise<SearchArea> {
  if (!look) onAppEnd(() => (look = wait = undefined))
  if (!look || (phoneLocation() && Date.now() - lookedAt > lookHolds)) {
    lookedAt = Date.now()
    if (phoneLocation()) look = device.permission.has('location').then<unknown>((may) => may && findPhone())
    else {
      look = findPhone()
      wait = Promise.race([look, new Promise<void>((resolve) => later(3000, resolve))])
    }
  }
  await wait
  return knownArea()
}

const looks = shallowRef(0)

/** For a user who asks for it in a popup, where no return to the page tells the list below. */
export const findAbove = () => findForUser().finally(() => looks.value++)

/** In degrees, some 200 m: less changes no list. */
const near = 0.002

/**
 * A paged list whose distances are all measured from where its first page was. It begins anew when the phone turns out to
 * be elsewhere, unless its user has gone on in it by then.
 */
export function useNearbyList<Data, Row = RowsOf<Data>>(
  load: (page: PageFields, area: SearchArea) => Promise<ApiResult<Data>>,
  { find = searchArea, ...options }: ListOptions<Data, Row> & { find?: () => SearchArea | Promise<SearchArea> } = {},
): PagedList<Row, Data> {
  const { isOnTop } = usePage()
  /** Of the rows that are here. */
  let area: SearchArea | undefined
  let hasGoneOn = false

  const list = usePagedList<Data, Row>(async (page) => {
    if (area && page.page_no > 1) {
      hasGoneOn = true
      return load(page, area)
    }
    const from = await find()
    const answer = await load(page, from)
    if (answer.code === 1) {
      area = from
      hasGoneOn = false
      void look?.then(compare)
    }
    return answer
  }, options)

  function compare() {
    if (!area || hasGoneOn || !isOnTop.value) return
    const { lng, lat } = knownArea()
    if (Math.hypot(lng - area.lng, lat - area.lat) > near) void list.refresh()
  }
  watch(looks, compare)
  onShown(async () => {
    if (!area) return
    await find()
    await look
    compare()
  })
  return list
}
