import { myRequest } from '../../platform/request'

export interface Category {
  id: number | string
  name: string
  image: string
}

/** One way to shop, with its categories. */
export interface ChannelGroup {
  channel_name: string
  channel_icon: string
  channel_code: string
  cates: readonly Category[]
}

interface Cates {
  o2o?: ChannelGroup
  travel?: ChannelGroup
  qmtz: ChannelGroup
  /** The outside platforms and services. */
  channel?: Record<string, ChannelGroup>
}

export const getCates = (city_adcode: string) =>
  myRequest<Cates>({ url: 'out/cates', method: 'POST', data: { city_adcode } })
