import { defineStore } from 'pinia'
import { computed, onScopeDispose, ref, shallowReactive, shallowRef } from 'vue'
import type { Id } from '../../base/types'
import { done, type Change } from '../../platform/change'
import { untilNewest, onlyNewest } from '../../platform/newest'
import { withoutAnswer } from '../../platform/request'
import { session } from '../../platform/session'
import { toast } from '../../ui/feedback'
import { toFen, yuan } from '../../ui/format'
import * as server from './cartRequests'
import type { ShopGoodsClass } from './menu'
import type { ShopInfo } from './shop'

interface Quantity {
  itemId: Id
  cartNum: number
}

/** Goods or a cart row. */
type Counted = Pick<server.MerchantCartRow, 'item_id'>

const checkoutTabs = [
  { way: 2, name: '门店自提' },
  { way: 1, name: '配送上门' },
] as const

/** The checkout's tabs, pick-up first. */
export const shopMethodOf = (shop?: ShopInfo) => checkoutTabs.filter(({ way }) => shop?.shop_method.includes(way))

const noCart = server.merchantCart({ shop_total_amount: '0.00', shop_goods_amount: '0.00' })

/**
 * What the pages of one merchant share: its record, its menu and its cart. The cart lives on the server, which also does
 * the sums; every change is sent, and the whole cart is read again. A "card" in the names here is this cart.
 */
const setUp = (shopId: Id) => () => {
  const shopInfoData = shallowRef<ShopInfo>()
  const productList = shallowRef<ShopGoodsClass[]>([])
  const goodDetailData = shallowRef<{ id: string }>()
  const cardData = shallowRef<server.MerchantCart[]>([])
  /** The cart sheet is open. */
  const shopStatusShow = ref(false)
  /** The last reading brought nothing, so the cart on screen may not be the server's. */
  const failed = ref(false)
  /** The sign-in whose cart is on screen; none until it has been read since the page was shown. */
  let readWith: string | undefined

  function saveCart(lists: server.MerchantCart[]): void {
    cardData.value = lists
    failed.value = false
    readWith = session.token
    if (!lists[0]?.cart.length) shopStatusShow.value = false
  }

  const cart = computed(() => cardData.value[0] ?? noCart)
  const sumOf = (of: (row: server.MerchantCartRow) => number) => cart.value.cart.reduce((sum, row) => sum + of(row), 0)

  /** Quantities by item that the cart doesn't show yet. */
  const asked = shallowReactive(new Map<string, number>())
  /** Steps by item that can't be counted before the cart has been read. They show all the same. */
  const steps = shallowReactive(new Map<string, number>())
  const withSteps = (item: string, pieces: number) => Math.max(0, pieces + (steps.get(item) ?? 0))
  const quantityOf = (row: server.MerchantCartRow) => withSteps(row.item_id, asked.get(row.item_id) ?? row.num)
  const piecesOf = (item: string) => asked.get(item) ?? cart.value.cart.find((row) => row.item_id === item)?.num ?? 0

  /** Pieces of one goods, over all its specifications. */
  function cartNumber({ id, item_id: item = '' }: { id: string; item_id?: string }): number {
    const pieces = sumOf((row) => (row.goods_id === id && row.item_id !== item ? quantityOf(row) : 0))
    return pieces + withSteps(item, piecesOf(item))
  }

  const { begin } = onlyNewest()
  const readCart = untilNewest(async () => {
    const isNewest = begin()
    const answer = await server.getCart(shopId).catch(withoutAnswer)
    if (!isNewest()) return
    if (answer?.code === 1) return saveCart(answer.data.lists)
    if (answer) toast(answer.msg)
    failed.value = true
    readWith = undefined
  })

  /** Reads the cart again. Ends when the newest reading has arrived; older ones are dropped. */
  async function selectCard(): Promise<void> {
    // A guest has no cart, and isn't sent to sign in for looking.
    if (session.token) await readCart()
    else saveCart([])
  }

  const changes = shallowReactive(new Set<Promise<unknown>>())
  function track(change: Promise<unknown>): Promise<unknown> {
    changes.add(change)
    return change.finally(() => changes.delete(change))
  }

  let reading: Promise<unknown> | undefined
  /** For a page that comes on screen: the cart may have changed elsewhere, and counts nothing until it is read again. */
  function readAnew(): Promise<unknown> {
    readWith = undefined
    const mine = track(selectCard()).finally(() => reading === mine && (reading = undefined))
    return (reading = mine)
  }

  let openPages = 0
  /** Counts the page that calls it among the merchant's. The first one begins a visit, with nothing of an earlier one. */
  function visit(): void {
    if (!openPages++) {
      saveCart([])
      readWith = undefined
    }
    onScopeDispose(() => openPages--)
  }

  /** Sets an item's quantity. One request an item is out at a time, so that they can't overtake each other. */
  async function addCard({ itemId, cartNum }: Quantity): Promise<void> {
    const item = String(itemId)
    const isOut = asked.has(item)
    asked.set(item, cartNum)
    if (!isOut) await sendAsked(item)
  }

  async function sendAsked(item: string): Promise<void> {
    try {
      for (let sent; sent !== asked.get(item);) {
        sent = asked.get(item)!
        if (!(await change(server.setQuantity(item, sent)))) return
      }
    } finally {
      asked.delete(item)
    }
  }

  const change = (request: Promise<Change>) => done(request, { reread: selectCard })

  /** The server is sent the whole quantity: counted from a cart that isn't known, it would replace what is in there. */
  async function step({ item_id: itemId }: Counted, by: number): Promise<void> {
    if (readWith !== session.token) {
      const wait = (pieces: number) => steps.set(itemId, (steps.get(itemId) ?? 0) + pieces)
      wait(by)
      await (reading ?? selectCard())
      wait(-by)
    }
    if (readWith !== session.token) return
    await addCard({ itemId, cartNum: Math.max(0, piecesOf(itemId) + by) })
  }

  /** Ends when the cart on screen is the server's. */
  async function settled(): Promise<void> {
    while (changes.size) await Promise.allSettled(changes)
  }

  return {
    shopInfoData,
    productList,
    goodDetailData,
    cardData,
    shopStatusShow,
    failed,

    shopMethod: computed(() => shopMethodOf(shopInfoData.value)),
    cartListGetter: cart,
    cartIds: computed(() => cart.value.cart.map((row) => row.cart_id).join()),
    packagingFee: computed(() => cart.value.all_packaging_fee),
    transportPrice: computed(() => cart.value.shipping_price),
    getCarPrice: computed(() => cart.value.shop_total_amount),
    shopSumPrice: computed(() => cart.value.shop_goods_amount),
    countCartPrice: computed(() => yuan(sumOf((row) => toFen(row.price) * row.num))),
    couponMoney: computed(() => cart.value.coupon?.money ?? '0'),
    couponStatus: computed(() => cart.value.coupon?.id ?? false),
    deductPrice: computed(() => cart.value.deduct_price),
    allDeduct: computed(() => cart.value.all_deduct),
    giveCredit: computed(() => cart.value.give_credit),
    cartNumberCalc: computed(() => sumOf(quantityOf)),
    goodNumber: computed(() => (goodDetailData.value ? cartNumber(goodDetailData.value) : 0)),
    /** The sums on screen are about to change. */
    isChanging: computed(() => changes.size > 0),
    cartNumber,
    quantityOf,

    saveShopInfoData: (shop: ShopInfo) => void (shopInfoData.value = shop),
    saveGoodDetail: (goods: { id: string }) => void (goodDetailData.value = goods),
    saveProduct: (classes: ShopGoodsClass[]) => void (productList.value = classes),
    cartChenge: () => void (shopStatusShow.value = !shopStatusShow.value),

    visit,
    selectCard,
    readAnew,
    addShopCart: (goods: Counted) => track(step(goods, 1)),
    minusShopCart: (goods: Counted) => track(step(goods, -1)),
    sumAddCard: ({ itemId, cartNum }: Quantity) => track(change(server.addToCart(itemId, cartNum))),
    removeCart: (cartList: string) => track(change(server.deleteRows(cartList))),
    settled,
  }
}

/** One for each merchant, by its id. */
export const useCartStore = (shopId: Id) => defineStore(`cart of ${shopId}`, setUp(shopId))()
