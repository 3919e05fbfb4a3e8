import { device } from '../device'
import { homePath, later, openLink, reLaunch } from '../engine/stack'
import { myRequest } from './request'

/** What a push notification brings along. */
interface PushExtras {
  /** A page with its query. */
  pages?: string
  scenes?: number | string
  /** 0 when there is nothing to mark as read. */
  notice_id?: number | string
}

/** Kinds of notifications that open their own page; all others lead home. */
const scenesWithPage = [103, 104, 105, 106, 107, 108, 109, 113, 114, 116, 117, 118, 119, 120, 121, 122, 123, 126]

export function startPush(): void {
  let arrived = 0
  device.push.start({
    connected: (registrationId) => void device.storage.set('registerID', registrationId),
    arrived: () => device.app.setBadge(++arrived),
    // A moment, so that the app can come to the front.
    opened: (extras) => later(1000, () => navigatorToPath(extras)),
  })
}

function navigatorToPath({ pages, scenes, notice_id }: PushExtras): void {
  if (notice_id && notice_id !== '0') void markRead(notice_id, 'system')
  if (!scenesWithPage.includes(Number(scenes))) reLaunch(homePath)
  else if (pages) openLink(pages, { byOperator: true })
}

/** Nobody waits for the answer. */
export const markRead = (id: number | string, type: string) =>
  myRequest({ url: 'notice/markRead', method: 'POST', data: { id, type }, loading: false })
