import { defineStore } from 'pinia'
import { computed, ref, shallowReactive, shallowRef } from 'vue'
import type { Id } from '../../base/types'
import { succeeds, type ApiResult } from '../../platform/request'
import { session } from '../../platform/session'
import { toast } from '../../ui/feedback'
import { toFen, yuan } from '../../ui/format'
import * as server from './cartRequests'
import type { ShopGoodsClass } from './menu'
import type { ShopInfo } from './shop'

interface Quantity {
  itemId: Id
  cartNum: number
  shopId: Id
}

/** Goods or a cart row, with the quantity on screen. */
interface Counted {
  item_id: string
  shop_id: Id
  cartNum: number
}

const checkoutTabs = [
  { way: 2, name: '门店自提' },
  { way: 1, name: '配送上门' },
] as const

/** The checkout's tabs, pick-up first. */
export const shopMethodOf = (shop?: ShopInfo) => checkoutTabs.filter(({ way }) => shop?.shop_method.includes(way))

const noCart = server.merchantCart({})

/**
 * The merchant whose pages are open: its record, its menu and its cart. The cart lives on the server, which also does
 * the sums; every change is sent, and the whole cart is read again.
 */
export const useCartStore = defineStore('cart', () => {
  const activeShopId = ref('')
  const shopInfoData = shallowRef<ShopInfo>()
  const productList = shallowRef<ShopGoodsClass[]>([])
  const goodDetailData = shallowRef<{ id: string }>()
  const cardData = shallowRef<server.MerchantCart[]>([])
  /** The cart sheet is open. */
  const shopStatusShow = ref(false)

  /** Nothing of one merchant is ever shown on the pages of another. */
  function visit(shopId: Id): void {
    if (activeShopId.value === String(shopId)) return
    activeShopId.value = String(shopId)
    shopInfoData.value = undefined
    productList.value = []
    saveCart([])
  }

  function saveShopInfoData(shop: ShopInfo): void {
    visit(shop.id)
    shopInfoData.value = shop
  }

  function saveCart(lists: server.MerchantCart[]): void {
    cardData.value = lists
    if (!lists[0]?.cart.length) shopStatusShow.value = false
  }

  const cart = computed(() => cardData.value[0] ?? noCart)
  const sumOf = (of: (row: server.MerchantCartRow) => number) => cart.value.cart.reduce((sum, row) => sum + of(row), 0)

  /** Quantities by item that the cart doesn't show yet. */
  const asked = shallowReactive(new Map<string, number>())
  const quantityOf = (row: server.MerchantCartRow) => asked.get(row.item_id) ?? row.num

  /** Pieces of one goods, over all its specifications. */
  function cartNumber(goods: { id: string; item_id?: string }): number {
    const pieces = sumOf((row) => (row.goods_id === goods.id && row.item_id !== goods.item_id ? quantityOf(row) : 0))
    const own = cart.value.cart.find((row) => row.item_id === goods.item_id)
    return pieces + (asked.get(goods.item_id ?? '') ?? own?.num ?? 0)
  }

  let newest: Promise<void> | undefined

  /** Reads the cart again. Ends when the newest reading has arrived; older ones and another shop's are dropped. */
  async function selectCard(shopId: Id): Promise<void> {
    const isActive = () => String(shopId) === activeShopId.value
    if (!isActive()) return
    // A guest has no cart, and isn't sent to sign in for looking.
    if (!session.token) return saveCart([])
    const mine: Promise<void> = server.getCart(shopId).then(({ code, msg, data }) => {
      if (mine !== newest || !isActive()) return
      if (code === 1) saveCart(data.lists)
      else toast(msg)
    })
    newest = mine
    for (let awaited; awaited !== newest;) await (awaited = newest)
  }

  const changes = shallowReactive(new Set<Promise<void>>())
  function track(change: Promise<void>): Promise<void> {
    changes.add(change)
    return change.finally(() => changes.delete(change))
  }

  /** Sets an item's quantity. One request an item is out at a time, so that they can't overtake each other. */
  async function addCard({ itemId, cartNum, shopId }: Quantity): Promise<void> {
    const item = String(itemId)
    const isOut = asked.has(item)
    asked.set(item, cartNum)
    if (!isOut) await track(sendAsked(item, shopId))
  }

  async function sendAsked(item: string, shopId: Id): Promise<void> {
    try {
      for (let sent; sent !== asked.get(item);) {
        sent = asked.get(item)!
        if (!(await succeeds(server.setQuantity(item, sent)))) return
        await selectCard(shopId)
      }
    } finally {
      asked.delete(item)
    }
  }

  const change = async (request: Promise<ApiResult>, shopId: Id) => {
    if (await succeeds(request)) await selectCard(shopId)
  }

  const step = (by: number) => (goods: Counted) =>
    addCard({
      itemId: goods.item_id,
      cartNum: Math.max(0, (asked.get(goods.item_id) ?? goods.cartNum) + by),
      shopId: goods.shop_id,
    })

  /** Ends when the cart on screen is the server's. */
  async function settled(): Promise<void> {
    while (changes.size) await Promise.allSettled(changes)
  }

  return {
    activeShopId,
    shopInfoData,
    productList,
    goodDetailData,
    cardData,
    shopStatusShow,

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

    visit,
    saveShopInfoData,
    saveGoodDetail: (goods: { id: string }) => void (goodDetailData.value = goods),
    saveProduct: (classes: ShopGoodsClass[]) => void (productList.value = classes),
    cartChenge: () => void (shopStatusShow.value = !shopStatusShow.value),

    selectCard,
    addCard,
    addShopCart: step(1),
    minusShopCart: step(-1),
    sumAddCard: ({ itemId, cartNum, shopId }: Quantity) => track(change(server.addToCart(itemId, cartNum), shopId)),
    removeCart: ({ cartList, shopId }: { cartList: string; shopId: Id }) =>
      track(change(server.deleteRows(cartList), shopId)),
    settled,
  }
})
