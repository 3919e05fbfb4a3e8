import { ref, shallowRef } from 'vue'
import { device } from '../../device'
import type { Ad } from './links'
import { standpoint } from '../../platform/location'
import { myRequest } from '../../platform/request'

/** What the operator puts before the user; a tap on it follows its link. */
export interface AdWindow extends Ad {
  /** The phones it is meant for; without any it doesn't count. */
  client?: number | string
  /** 0 a picture, any other a text. */
  ad_type?: number | string
  /** The picture's address, or the text as HTML. */
  content: string
  title?: string
}

/**
 * The ad over a tab: `advSend` asks for it each time the tab is shown, and AdWindow draws it.
 *
 *   <AdWindow v-if="advData" v-model:show="advStatus" :ad="advData" />
 */
export function useAdWindow() {
  const advData = shallowRef<AdWindow>()
  const advStatus = ref(false)
  async function advSend() {
    const data = { device_id: device.system().deviceId, city: standpoint().adcode }
    const answer = await myRequest<AdWindow | undefined>({ url: 'home/adWindow', data, loading: false })
    if (answer.code !== 1) return
    const { client } = answer.data ?? {}
    advStatus.value = Boolean(client) && client !== '0'
    if (advStatus.value) advData.value = answer.data
  }
  return { advData, advStatus, advSend }
}
