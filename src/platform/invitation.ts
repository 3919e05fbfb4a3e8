import { defineStore } from 'pinia'
import { computed, ref } from 'vue'

export type InviteData = Record<string, string>

/** What a shared link brought along. */
export const useCommonStore = defineStore('common', () => {
  const inviteData = ref<InviteData>()
  /** The shop of the link that the app was opened with; it serves one opening of a merchant's page. */
  const shopId = ref('')
  const bjImage = ref('')

  /** "agent=12&t=3&shopId=7", already decoded. */
  function saveInviteCode(text: string): void {
    const record = readScene(text)
    if (record.agent && record.t) inviteData.value = record
    if (record.shopId) shopId.value = record.shopId
  }

  /** The linked shop, once. */
  function takeShopId(): string {
    const taken = shopId.value
    shopId.value = ''
    return taken
  }

  return {
    inviteData,
    shopId,
    bjImage,
    inviteCodeData: computed(() => inviteData.value),
    getBjImg: computed(() => bjImage.value),
    saveInviteCode,
    takeShopId,
    saveBjImg: (image: string) => void (bjImage.value = image),
  }
})

/** The text that a shared link carries encoded; empty when it can't be read. */
export function decodeScene(scene: unknown): string {
  try {
    return decodeURIComponent(String(scene ?? ''))
  } catch {
    return ''
  }
}

/** The pairs of a shared link's text; whatever follows a second "=" is dropped. */
function readScene(text: string): Record<string, string> {
  const pairs = text.split('&').map((pair) => pair.split('='))
  return Object.fromEntries(pairs.filter(([key]) => key).map(([key, value = '']) => [key, value]))
}

/** What the scanned code that opened a page says, such as its `shop_id`. */
export const scanMethod = (query: { scene?: unknown }): Record<string, string> => readScene(decodeScene(query.scene))
