/*
 * Plays the meal cards of three canteens: which can be bound, the binding itself, and the balance
 * and payments of a bound card. What a person may do hangs on the `status` of the card, where 2
 * means bound. `EasyCard/bindEasyCard` and the action write it, the lists read it, and `aboutCard`
 * demands it before an account is shown.
 */
import { webPage } from '../draw/webPage'
import { defineArea, fail, ok, orNone, pageOf, picture, type Answer, type Call, type Endpoint } from '../kit'
import { employerSetUp, smartCardOf, type SmartCard } from '../records/cards'
import { clockText, yuanText } from '../records/money'
import { accountOf, personWith } from '../records/people'
import { shops } from '../records/shops'
import { useCode, wrongCode } from '../records/sms'

/** The first is bound by SMS code, the second by the sign-in's number, and the third needs no binding. */
const setUps = [
  { id: 1, title: '市民中心食堂一卡通', mark: '市民:cooked-rice', colours: '#2f7fd1:#1b446e', is_easy_card: 0 },
  { id: employerSetUp, title: 'Dorwen员工一卡通', mark: 'DW:teapot', colours: '#189c8a:#0e5047', is_easy_card: 0 },
  { id: 3, title: '未来科技城园区餐卡', mark: '园区:bento-box', colours: '#7b5ed2:#42306f', is_easy_card: 1 },
]
type SetUp = (typeof setUps)[number]

const logoOf = ({ world }: Call, { mark, id }: SetUp) => picture(world, `logo:${mark}`, id)
/**
 * Callers assign `status` on what this returns, so it must be the stored card and not a copy.
 */
const cardOf = ({ world, person }: Call, { id }: SetUp) => smartCardOf(world, person!.id, id)

/**
 * Finds the set-up that the request names and runs the handler when the person's card there is
 * bound. An unknown or missing id gets the same refusal as an unbound card.
 */
const aboutCard =
  (answer: (call: Call, card: SmartCard, setUp: SetUp) => Answer): Endpoint =>
  (call) => {
    const setUp = setUps.find(({ id }) => id === Number(call.data.EasyConfigId))
    // A card that needs no binding counts as bound from its first use. This has to come before the
    // test below, and from then on `EasyCard/bindCardLists` shows the card too.
    if (setUp?.is_easy_card) cardOf(call, setUp).status = 2
    return setUp && cardOf(call, setUp).status === 2
      ? answer(call, cardOf(call, setUp), setUp)
      : fail('您还没有绑定该一卡通')
  }

/**
 * Indexed by the `place` of a bill: place 0 gives `order`, and place 3 gives `hotel`.
 */
const orderTypes = ['order', '', 'orderOffline', 'hotel', 'orderFood']

export default defineArea({
  title: '一卡通',

  signedInApi: {
    'EasyCard/bindTypeLists': (call) =>
      ok(
        setUps.map((one) => ({
          id: one.id,
          title: one.title,
          logo: logoOf(call, one),
          is_easy_card: one.is_easy_card,
        })),
      ),
    'EasyCard/bindCardLists'(call) {
      const bound = setUps
        .filter((setUp) => cardOf(call, setUp).status === 2)
        .map((setUp) => ({
          balance: yuanText(cardOf(call, setUp).balance),
          EasyConfig: { id: setUp.id, title: setUp.title, bg_image: picture(call.world, `glow:${setUp.colours}`) },
        }))
      return ok(orNone(bound))
    },
    'EasyCard/checkCard'(call) {
      const { world, person } = call
      // Taken by its position, as in `EasyCard/bindEasyCard`, so the order of `setUps` must not
      // change. The status goes out as it is, which lets the app see whether a card waits to be
      // bound.
      const setUp = setUps[1]!
      return ok({
        status: cardOf(call, setUp).status,
        title: setUp.title,
        EasyConfigId: setUp.id,
        mobile: person!.mobile,
        employee_name: accountOf(world, person!).certification_info.name ?? person!.nickname,
        employee_num: `XH${person!.id}`,
        logo: logoOf(call, setUp),
        easy_card_txt: `${world.base}web/canteen-terms`,
      })
    },
    'EasyCard/bindEasyCard'(call) {
      const { world, person, data } = call
      // The presence of the field decides, not its value: a request with an SMS code is for the
      // first card, one without for the second.
      const bySms = 'verification_code' in data
      const card = cardOf(call, setUps[bySms ? 0 : 1]!)
      if (bySms && !useCode(world, data.mobile ?? '', data.verification_code, 'BDSJHMC')) return wrongCode
      // The mobile must be the person's own on both ways. Without a code the card must also be
      // known to the employer: status 1 goes on to 2, while 0 is refused.
      if (data.mobile !== person!.mobile || (!bySms && !card.status))
        return fail('该手机号未在一卡通系统登记，请联系单位后勤')
      card.status = 2
      return ok({}, '绑定成功')
    },

    'EasyCard/getAccountInfo': aboutCard(({ world, person }, card, { id, title, is_easy_card }) =>
      ok({
        accNum: `${id}0${person!.id}${person!.mobile.slice(-4)}`,
        title,
        balance: yuanText(card.balance),
        suitable_shop_num: shops(world).filter((shop) => shop.city === '330100' && shop.category <= 5).length,
        card_explain: is_easy_card
          ? ''
          : '<p>1. 余额与实体饭卡同步，由单位按月发放。</p><p>2. 可在平台的适用店铺抵扣，不可提现、不可转赠。</p><p>3. 订单退款时，抵扣的金额退回本卡。</p>',
      }),
    ),
    'EasyCard/getOrderLists': aboutCard(({ data }, card) => {
      // Bills of type 1 are left out of this list, so the count of rows on a page is taken after
      // the filter.
      const onPlatform = card.bills.filter(({ type }) => type !== 1)
      // Amounts lose their sign, so `order_type` has to tell the two kinds apart: a bill of type 2
      // gives 1 and carries a `refund_sn`, others give 0 and none.
      return ok(
        pageOf(onPlatform, data).map((bill) => ({
          id: bill.id,
          order_type: bill.type === 2 ? 1 : 0,
          refund_sn: bill.type === 2 ? bill.sn : '',
          order_sn: bill.orderSn,
          change_amount: yuanText(Math.abs(bill.amount)),
          create_time: clockText(bill.time),
          order_id: bill.orderId || '',
          type: orderTypes[bill.place],
        })),
      )
    }),
  },

  web: {
    'web/canteen-terms': () =>
      webPage(
        '一卡通授权须知',
        `<main><h1>一卡通授权须知</h1><p>绑定后，平台可以查询您的饭卡余额，并在您下单时按您的选择扣款。</p>
<p>平台只读取姓名、员工编号和余额，不读取食堂的就餐记录。</p><p>如需解除绑定，请联系单位后勤或平台客服。</p></main>`,
      ),
  },

  actions: {
    easyCard: {
      title: 'Dorwen员工一卡通（按手机号绑定）',
      fields: {
        mobile: '13800000001',
        status: { label: '状态', options: { 0: '没有', 1: '待绑定', 2: '已绑定' }, chosen: '1' },
      },
      // The form gives the status as text, and the handlers compare numbers. Setting 1 prepares a
      // card that the person can then bind without an SMS code.
      run: (world, { mobile, status }) =>
        void (smartCardOf(world, personWith(world, mobile).id).status = Number(status) as SmartCard['status']),
    },
  },
})
