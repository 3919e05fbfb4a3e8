import { computed } from 'vue'
import { navigateTo, unlessLeft } from '../../../engine/stack'
import { dataOf } from '../../../platform/request'
import { useLoad } from '../../../platform/useLoad'
import { getAnnouncement, getAnnouncementText } from './api'
import { reloadWithPage, useBuilderHost } from '../builder'

/** What the chosen city has to say, for the bar among the nearby merchants. */
export function useAnnouncement() {
  const host = useBuilderHost()
  const announcement = useLoad(() => getAnnouncement(host.cityCode), { optional: true, aside: true })
  reloadWithPage(announcement)

  async function goNoticeDetail() {
    const found = await unlessLeft(dataOf(getAnnouncementText(announcement.data?.id)))
    if (found) navigateTo('otherPages/pages/notice-detail', { data: found.public_announcement })
  }

  /** One title, or none. */
  const noticeList = computed(() => [announcement.data?.title].filter(Boolean) as string[])
  return { noticeList, goNoticeDetail }
}
