import { navigateTo, type StackPath } from '../../engine/stack'

interface Entry {
  name: string
  home: StackPath
}

const known = {
  taobao: { name: '淘宝', home: 'otherPages/pages/taobao/index' },
  pdd: { name: '拼多多', home: 'otherPages/pages/pdd/index' },
  jd: { name: '京东', home: 'otherPages/pages/jd/index' },
  suning: { name: '苏宁', home: 'otherPages/pages/suning/index' },
  kaola: { name: '考拉', home: 'otherPages/pages/kaola/index' },
  vip: { name: '唯品会', home: 'otherPages/pages/vip/index' },
  mogu: { name: '蘑菇街', home: 'otherPages/pages/mogu/index' },
  douyin: { name: '抖音', home: 'otherPages/pages/tiktok/index' },
} satisfies Record<string, Entry>

export type PlatformCode = keyof typeof known

/** The outside platforms by the codes that the server gives them. */
export const platforms: Record<string, Entry | undefined> = known

/** Opens a platform's home, as its query `data`. */
export interface ChannelPageQuery {
  /** "classfiy": at the category `id`. */
  from: 'home' | 'classfiy'
  id: number | string
  channel_code: string
}

/** Opens a platform's home, at one of its categories when given; nothing for any other code. */
export function openChannel(channel_code: string, category?: number | string): void {
  const platform = platforms[channel_code]
  if (!platform) return
  const data: ChannelPageQuery = {
    from: category === undefined ? 'home' : 'classfiy',
    id: category ?? '',
    channel_code,
  }
  navigateTo(platform.home, { data })
}
