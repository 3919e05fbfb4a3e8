import { defineArea, fail, ok } from '../kit'
import { claimedCards } from '../records/claimedCards'
import { anyShopRow, jointShops } from '../records/jointShops'
import { shopSummary } from '../records/onlineShops'

const content =
  '<h3>三步领到红包</h3><p>1. 点击上方“领取红包”，前往活动小程序。</p><p>2. 每天可抽奖一次，红包自动存入云闪付账户。</p>' +
  '<p>3. 在合作商家付款时，红包自动抵扣。</p><h3>小提示</h3><p>红包领取后7天内有效，不可提现、不可转赠。</p>'

export default defineArea({
  title: '活动',

  api: { 'article/redEnvelopeArticle': () => ok({ content }) },

  signedInApi: {
    'card/getTheDetails'({ world, data, person }) {
      const card = claimedCards(world).get(data.card_number ?? '')
      if (card?.person !== person!.id) return fail('福利卡不存在')
      return ok({
        shop_name: shopSummary(world, card.shop).name,
        mobile: person!.mobile,
        amount: card.amount,
        cardList: jointShops(world, card.shop).map((id) => anyShopRow(world, id)),
      })
    },
  },
})
