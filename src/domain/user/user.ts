import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

/** The signed-in user's profile, as `user/center` answers it. */
export interface UserInfo {
  id: number | string
  avatar: string
  nickname: string
  /** Member number. */
  sn: string
  card_balance: string
  integral: string | number
  voucher: string | number
  coupon: string | number
}

export const useUserStore = defineStore('user', () => {
  const user = shallowRef<UserInfo>()
  const setUserInfo = (info: UserInfo | undefined) => void (user.value = info)
  return { user, setUserInfo }
})
