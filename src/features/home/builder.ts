import { inject, watch, type InjectionKey } from 'vue'
import type { Merchant } from '../../domain/shop/merchants'
import type { Load } from '../../ui/loads'
import type { SectionTexts } from './api'

/** What widgets and blocks know of the page they stand on; its members are reactive. */
export interface BuilderHost {
  /** The activity area shows the same blocks with a few differences. */
  readonly variant: 'home' | 'area'
  /** The chosen city, such as "330100". */
  readonly cityCode: string
  /** The chosen district, or an empty text. */
  readonly districtAdcode: string
  /** Name of the chosen place. */
  readonly cityText: string
  readonly readMsgNum: number
  /** Merchants that sell recharge cards; the activity area has none. */
  readonly menDianList: Merchant[]
  /** Heading of the nearby merchants. */
  readonly periphery_shop?: SectionTexts
  /** Counts the loads of the page. Drawers stay and get new props; blocks load their own content anew. */
  readonly loads: number
  /** Counts the positions that came after the load. */
  readonly moves?: number
  /** Shows that it is loading, too, where the popup doesn't come at once. */
  openCityPopup(): void
  /** Loads the widgets' content anew, and no block. */
  renew(): void
}

export const hostKey: InjectionKey<BuilderHost> = Symbol('builder host')

export function useBuilderHost(): BuilderHost {
  const host = inject(hostKey)
  if (!host) throw new Error('Widgets stand on a page that provides a builder host')
  return host
}

/** Loads anew with the page. What is there stays meanwhile, unless it is another city's. */
export function reloadWithPage(load: Load<unknown>): void {
  const host = useBuilderHost()
  let city = host.cityCode
  watch(
    () => host.loads,
    () => {
      void (city === host.cityCode ? load.again() : load.restart())
      city = host.cityCode
    },
  )
}
