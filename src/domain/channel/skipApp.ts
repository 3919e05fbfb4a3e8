import { config } from '../../base/config'
import { urlOf } from '../../base/url'
import { outsidePlatforms } from './outside'
import type { Platform } from './platform'
import { appNamed, openOutside } from './ways'

/** It has an activity page, and no goods of its own. */
const meituan: Pick<Platform, 'name' | 'kind' | 'way'> = {
  name: '美团',
  kind: 8,
  way: (link) => ({ address: link, app: appNamed('com.sankuai.meituan', 'meituan://') }),
}

/**
 * Opens a converted link in the app of the platform with this `kind`. Douyin alone takes a `fallback`. Answers whether the
 * link has opened, in the app or as a web page; a page that only offers the app doesn't count.
 */
export async function skipApp(link: string, kind: number, fallback = ''): Promise<boolean> {
  const platform = [...outsidePlatforms, meituan].find((one) => one.kind === kind)
  const way = platform?.way(link, fallback)
  // The rest of a link carries the user's rebate mark.
  if (config.logs) console.info('skipApp', way ? kind : 'err', urlOf(link)?.host ?? '')
  const opened = way && (await openOutside(platform!.name, way))
  return opened === 'app' || (opened === 'instead' && way?.otherwise === link)
}
