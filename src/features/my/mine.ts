import { ref, shallowReactive, shallowRef } from 'vue'
import { onLaunched } from '../../platform/entry'
import { onOutdated, onShown } from '../../engine/page'
import { checkData } from '../../platform/signInCheck'
import { useAdWindow } from '../../domain/web/ads'
import { nameMember } from '../../platform/lastPerson'
import { onlyNewest, untilNewest } from '../../platform/newest'
import { dataOf, type ApiResult } from '../../platform/request'
import { session } from '../../platform/session'
import { useUserStore, type UserInfo } from '../../domain/user/user'
import * as api from './api'

/** What the tab knows of one user. Answers that come late land in the record of the user who was asked about. */
const emptyMine = () =>
  shallowReactive({
    /** The sign-in of the user. */
    token: session.token,
    userinfoData: undefined as UserInfo | undefined,
    /** The newest request for it: the user may come from changing it. */
    setting: undefined as Promise<ApiResult<api.UserSetting>> | undefined,
    /** Orders that wait for the user. */
    mallOrders: undefined as api.OrderCount | undefined,
    hotelOrders: undefined as api.OrderCount | undefined,
    swiperList: undefined as readonly api.Advert[] | undefined,
    welfareList: [] as readonly api.PendingCard[],
    welfarePopupShow: false,
    cardInfo: undefined as api.EasyCard | undefined,
    showBingCardPopup: false,
  })
export type Mine = ReturnType<typeof emptyMine>

/** The most urgent first. */
const orderStates = ['待收货', '待发货', '待使用', '待付款', '退款/售后', '待评价']

/** Everything of the user on the tab: fresh on every visit, and gone as soon as they are signed out. */
export function useMine() {
  const { setUserInfo } = useUserStore()
  const { advData, advStatus, advSend } = useAdWindow()
  const mine = shallowRef(emptyMine())
  /** A kept sign-in counts until the server has refused it: a slow or troubled server is no reason to offer one. */
  const loginStatus = ref(session.token !== '')
  const isCurrent = ({ token }: Mine) => token === session.token

  /** Nothing is known of the signed-in user, and nothing is on its way. */
  const failed = ref(false)

  async function refresh() {
    await onLaunched
    if (!isCurrent(mine.value)) forget()
    failed.value = false
    try {
      if ((await checkData(false)) && session.token) await init(mine.value)
    } finally {
      if (!session.token) forget()
      failed.value = loginStatus.value && !mine.value.userinfoData
    }
  }
  onShown(refresh)
  onOutdated(() => {
    if (!session.token || !isCurrent(mine.value)) return
    void dropClaimed(mine.value)
    return readUser(mine.value)
  })

  function forget() {
    mine.value = emptyMine()
    loginStatus.value = session.token !== ''
    advStatus.value = false
    setUserInfo(undefined)
  }

  function init(my: Mine) {
    void getWelfareList(my)
    void getAdvertisingList(my)
    // Nothing of the answer is shown; the server may count on being asked.
    void api.getShopCredit()
    return readUser(my)
  }

  function readUser(my: Mine) {
    my.setting = api.getUserSetting(false)
    void my.setting.then(({ code, data }) => code === 1 && isCurrent(my) && nameMember(data))
    const user = _initGetUserinfo(my)
    void loadOrderStatusData(my)
    void loadHotelOrderStatusData(my)
    return user
  }

  const { begin } = onlyNewest()
  const _initGetUserinfo = untilNewest(async (my: Mine) => {
    const isNewest = begin()
    const user = await api.getUser(!my.userinfoData)
    if (!user || !isNewest()) return
    my.userinfoData = user
    if (isCurrent(my)) setUserInfo(user)
  })

  /** For steps that depend on it: what the visit has asked for, or else asked again. */
  async function userSetting(): Promise<api.UserSetting | undefined> {
    const my = mine.value
    const known = await my.setting?.catch(() => undefined)
    return known?.code === 1 ? known.data : dataOf((my.setting = api.getUserSetting(true)))
  }

  async function loadOrderStatusData(my: Mine) {
    const counts = await api.getOrderStat()
    if (!counts) return
    my.mallOrders = orderStates.map((state) => counts.find(({ name, num }) => name === state && num > 0)).find(Boolean)
  }

  async function loadHotelOrderStatusData(my: Mine) {
    const traces = await api.getHotelTraces()
    if (traces) my.hotelOrders = traces.num > 0 ? { name: '待入住', num: traces.num } : undefined
  }

  async function getAdvertisingList(my: Mine) {
    try {
      my.swiperList = (await api.getAdverts()) ?? my.swiperList
    } finally {
      my.swiperList ??= []
    }
  }

  /* One popup at most: a card to claim, else a canteen card to bind, else an ad. */

  async function getWelfareList(my: Mine) {
    const cards = await api.getPendingCards()
    if (!cards) return
    my.welfareList = cards
    my.welfarePopupShow = cards.length > 0
    if (cards.length) my.showBingCardPopup = advStatus.value = false
    else await checkAllInOneCardData(my)
  }

  async function checkAllInOneCardData(my: Mine) {
    const card = await api.checkCard()
    if (!card) return
    my.cardInfo = card
    my.showBingCardPopup = card.status === 1
    if (my.showBingCardPopup) advStatus.value = false
    if (card.status === 0 && isCurrent(my)) await advSend()
  }

  /** Opens no popup over whoever is using the page, but closes one whose card has been claimed or bound by now. */
  async function dropClaimed(my: Mine) {
    const [cards, card] = await Promise.all([api.getPendingCards(), my.showBingCardPopup ? api.checkCard() : undefined])
    if (card) my.showBingCardPopup &&= card.status === 1
    if (!cards) return
    my.welfarePopupShow &&= cards[0]?.key === my.welfareList[0]?.key
    my.welfareList = cards
  }

  return { loginStatus, failed, refresh, mine, advData, advStatus, userSetting }
}
