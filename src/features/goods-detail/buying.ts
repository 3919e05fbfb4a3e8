import { computed, ref, watch } from 'vue'
import { receiveCoupon } from '../../domain/coupon/coupons'
import type { GoodsSku } from '../../domain/goods/specs'
import { chatOf, getCustomerService, toKefuPage } from '../../domain/service/service'
import { addToCart } from '../../domain/shop/cartRequests'
import { offlineShop } from '../../domain/shop/merchants'
import { changeStatus } from '../../domain/shop/useFollow'
import { keepFresh, usePage, useTimers } from '../../engine/page'
import { navigateTo, redirectTo } from '../../engine/stack'
import { done, neverTwice } from '../../platform/change'
import { dial } from '../../platform/otherApps'
import { session } from '../../platform/session'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { useBusy } from '../../ui/useBusy'
import { getCartNum, getHeart, getOptimalCoupon, type GoodsCoupon } from './api'
import type { useGoods } from './goods'

/** Everything that the user can do with the goods once it is on screen. */
export function useBuying({ id, load, choice, coupons }: ReturnType<typeof useGoods>, travel: boolean) {
  const { isOnTop } = usePage()
  const { after } = useTimers()
  const goods = computed(() => load.data!)
  const isRecuperation = computed(() => travel || goods.value.is_recuperate)
  const showSelect = ref(false)
  const guard = useBusy({ rest: 1000 })
  const buying = useBusy()

  const cart = useLoad(getCartNum, { later: true, aside: true })
  const service = useLoad(() => getCustomerService(goods.value.shop_id, { loading: false }), {
    later: true,
    aside: true,
    optional: true,
  })
  const countCart = () => load.data && !isRecuperation.value && session.token && cart.again()
  watch(
    goods,
    () => {
      if (!travel) void service.again()
      void countCart()
    },
    { once: true },
  )

  const setHeart = (is_collect: boolean) => load.data && (load.data = { ...load.data, is_collect })
  const heart = useLoad(() => getHeart(id), {
    later: true,
    onData: ({ is_collect }) => is_collect !== load.data?.is_collect && setHeart(is_collect),
  })
  // In the pages above, the user may have signed in, changed the cart, kept the goods or received its coupons.
  keepFresh(() => load.data && session.token && Promise.all([countCart(), heart.again(), coupons.refresh()]))
  /** A travel shop's chat also needs its key. */
  const isBuskf = computed(() => (isRecuperation.value && !service.data?.shop?.h5_key ? '' : chatOf(service.data)))

  /** The chosen item; where there is none to be had, the user is told why. */
  function chosenItem(): GoodsSku | undefined {
    const { sku } = choice
    const hasStock = goods.value.stock > 0 && goods.value.goods_item.some((item) => item.stock > 0)
    if (hasStock && sku?.stock) return sku
    toast(hasStock && !sku ? '请选择规格' : '库存不足')
    return undefined
  }
  const lineOf = (item: GoodsSku) => ({
    goods_id: item.goods_id,
    item_id: item.id,
    shop_id: goods.value.shop_id,
    num: choice.count,
  })

  const add = neverTwice(addToCart)

  function addCart() {
    const item = chosenItem()
    if (!item) return
    return guard.once(async () => {
      if (!(await done(add(item.id, choice.count)))) return
      showSelect.value = false
      toast('添加到购物车成功', { icon: 'success' })
      void cart.again()
    })
  }

  const toBuy = () =>
    buying.once(async () => {
      const item = chosenItem()
      if (!item) return
      const line = lineOf(item)
      const shopId = goods.value.shop.id
      const held = coupons.rows.filter((coupon) => coupon.is_get)
      // The checkout has a choice of its own where this one doesn't come.
      const giveUp = new Promise<string>((end) => after(2000, () => end('')))
      const couponId = await Promise.race([getOptimalCoupon(item.id, line.num, held), giveUp])
      const data = { type: 'shopPay' as const, goods: [line], couponId }
      if (!isOnTop.value) return
      if (travel) return navigateTo('page_other/pages/travel/pay_order', { data })
      const shopTypePay = isRecuperation.value ? ('isRecuperation' as const) : undefined
      navigateTo('onlinePages/pages/xh_order/xs_order_sure', {
        data: { ...data, shopId, shopTypePay },
      })
    })

  function toBuyCoupon() {
    const item = chosenItem()
    if (!item) return
    const { shop, market_price } = goods.value
    navigateTo('packagePageA/pages/index/order/order_offline_shop', {
      shopOrderData: { ...lineOf(item), goodName: shop.name, marketPrice: market_price, orderType: 'cardCoupon' },
    })
  }

  const getUserCoupon = (coupon: GoodsCoupon) =>
    guard.once(async () => {
      if (!(await receiveCoupon(coupon.id))) return
      const at = coupons.rows.findIndex((row) => row.id === coupon.id)
      if (at >= 0) coupons.rows[at] = { ...coupon, is_get_num: coupon.is_get_num + 1, is_get: true }
      coupons.repeatRefresh()
    })

  const toCollect = () =>
    guard.once(async () => {
      const { is_collect } = goods.value
      const flipped = await changeStatus.goods(goods.value.id)
      if (flipped.is === 'done') setHeart(!is_collect)
      if (flipped.is !== 'unknown') toast(flipped.msg)
      // The server only flips it, whatever another phone has done before, so only the server knows where it stands now.
      void heart.again()
    })

  function toStore() {
    if (!isRecuperation.value) return navigateTo('onlinePages/pages/store/index', { id: goods.value.shop_id })
    offlineShop({ id: goods.value.shop.id, is_recuperation: 1 }, redirectTo)
  }

  return {
    showSelect,
    /** No tap on the cart, the heart or a coupon is taken just now. */
    busy: guard.busy,
    cartNum: computed(() => cart.data?.num ?? 0),
    isBuskf,
    addCart,
    toBuy,
    toBuyCoupon,
    getUserCoupon,
    toCollect,
    toStore,
    toCart: () => navigateTo('pages/cart/otherPageCart', { from: 'goods' }),
    toService: () => toKefuPage({ shop_id: goods.value.shop_id, kefu_url: isBuskf.value, goods_id: goods.value.id }),
    callBus: () => goods.value.shop.mobile && dial(goods.value.shop.mobile),
  }
}

export type Buying = ReturnType<typeof useBuying>
