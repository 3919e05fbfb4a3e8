import { computed, ref, shallowRef, watch } from 'vue'
import type { Settlement } from '../../domain/settlement/settlement'
import { toast } from '../../ui/feedback'

/** The buyer's identity papers, for customs. They stay in the page's memory. */
export interface Papers {
  name: string
  idCard: string
  faceUrl: string
  backUrl: string
}
export const noPapers: Papers = { name: '', idCard: '', faceUrl: '', backUrl: '' }

/** `papers` only ever holds what the server has accepted: the sheet edits a copy. */
export function useRealName(price: () => Settlement | undefined) {
  const papers = shallowRef(noPapers)
  const isCardStatus = computed(() => !!price()?.is_use_card)
  const isCardUrl = computed(() => !!price()?.is_use_card_url)

  watch(price, (held) => {
    if (!held?.is_use_card) return
    const { name, idCard, faceUrl, backUrl } = papers.value
    papers.value = {
      name: name || held.id_card_name,
      idCard: idCard || held.id_card_num,
      faceUrl: faceUrl || held.face_url,
      backUrl: backUrl || held.back_url,
    }
  })

  const authStatus = computed(() => {
    const { name, idCard, faceUrl, backUrl } = papers.value
    return !!(name && idCard && (!isCardUrl.value || (faceUrl && backUrl)))
  })

  const realnameStatus = ref(false)

  /** Whether the order has the papers it needs; asks for them where it hasn't. */
  function hasPapers(): boolean {
    if (!isCardStatus.value || authStatus.value) return true
    realnameStatus.value = true
    toast('请完善实名认证信息')
    return false
  }

  return { papers, isCardStatus, isCardUrl, realnameStatus, hasPapers }
}
