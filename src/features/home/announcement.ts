import { computed, shallowRef, watch } from 'vue'
import { navigateTo } from '../../engine/stack'
import { dataOf, myRequest } from '../../platform/request'
import { useBuilderHost } from './builder'

interface Announcement {
  id: number | string
  title: string
}

/** What the chosen city has to say, for the bar among the nearby merchants. */
export function useAnnouncement() {
  const host = useBuilderHost()
  const announcement = shallowRef<Announcement>()
  watch(() => host.loads, getNoticeList, { immediate: true })

  async function getNoticeList() {
    const { cityCode } = host
    const found = await dataOf(
      myRequest<Announcement>({ url: 'home/publicAnnouncement', data: { city_code: cityCode }, loading: false }),
    )
    if (found && cityCode === host.cityCode) announcement.value = found
  }

  async function goNoticeDetail() {
    const found = await dataOf(
      myRequest<{ public_announcement: string }>({
        url: 'home/announcementInfo',
        data: { id: announcement.value?.id },
      }),
    )
    if (found) navigateTo('otherPages/pages/notice-detail', { data: found.public_announcement })
  }

  /** One title, or none. */
  const noticeList = computed(() => [announcement.value?.title].filter(Boolean) as string[])
  return { noticeList, goNoticeDetail }
}
