import { goods, goodsImage } from '../records/goods'
import { defineArea, ok, picture, type World } from '../kit'
import { shopLogo, shopOf } from '../records/shops'

/** The answer of `share/shareCommon`. */
interface ShareContent {
  shareTitle: string
  shareSummary: string
  shareImage: string
  /** The card's path inside the operator's mini program. */
  pages: string
  /** The web address for moments. */
  url: string
}

/** What a page is about: the merchant or the goods that its id names. */
function subject(world: World, pages: string, id: string): Pick<ShareContent, 'shareTitle' | 'shareImage'> {
  const shop = /card_list_sj|shop_home|invest|welfare/.test(pages) && shopOf(world, id)
  if (shop) return { shareTitle: `${shop.name}，到店更优惠`, shareImage: shopLogo(world, shop) }
  const item = /detail/.test(pages) && goods(world).find((one) => one.id === Number(id))
  if (item) return { shareTitle: `${item.name}，只要${item.price}元`, shareImage: goodsImage(world, item) }
  return { shareTitle: 'Lumiq，吃喝玩乐买都省', shareImage: picture(world, 'shopping-bags+red-envelope+bubble-tea') }
}

export default defineArea({
  title: '分享',
  api: {
    'share/shareCommon'({ world, data: { pages = '/pages/index/index', extra = '' } }) {
      const content: ShareContent = {
        ...subject(world, pages, extra),
        shareSummary: '附近的好店和好物，都在这里',
        pages,
        url: `${new URL(world.base).origin}/#${pages}`,
      }
      return ok(content)
    },
  },
})
