import { config } from '../../../base/config'
import { device } from '../../../device'
import { later, redirectTo } from '../../../engine/stack'
import { decodeScene } from '../../../platform/invitation'
import { toast } from '../../../ui/feedback'

export const scanPrompt = '请扫描正确的积分卡'

const addressIn = (text: string) => (config.pointsCardUrl ? text.indexOf(config.pointsCardUrl) : -1)

/** All that follows "?key=" in a card's code. Whatever is wrapped around our address has no say in it. */
export function cardKeyOf(q = ''): string {
  const text = q.includes('?') ? q : decodeScene(q)
  const [, query = ''] = text.slice(Math.max(0, addressIn(text))).split('?')
  return query.slice('key='.length)
}

/** Opens the scanned card in the place of the page on screen. */
export async function scanCard(): Promise<void> {
  const scanned = await device.scan({ album: true })
  if (!scanned.ok || addressIn(scanned.value) < 0) return later(400, () => toast(scanPrompt))
  redirectTo('packagePageA/pages/my/club-card/integral-card/index', { q: scanned.value })
}
