/*
 * Takes a prepaid card back for money: it quotes the sum, saves payout accounts, files the
 * request, shows its progress, and lets the person confirm or cancel. Where a refund stands is
 * read from its own fields `applied`, `approved`, `done` and `refused`. The action
 * `cardRefundStep` plays the other side and first approves. After that, a second step pays out an
 * ordinary card, while a supervised one waits for `card/confirmedPaid`.
 */
import { poster } from '../draw/pictures'
import { defineArea, fail, ok, records, type Answer, type Call, type Endpoint } from '../kit'
import { applyFor, cardRefunds, openRefundOf, payOut, payoutsOf, refundOf, withdraw } from '../records/cardRefunds'
import type { BankAccount, CardRefund } from '../records/cardRefunds'
import { aboutCardIn, cards } from '../records/cards'
import { anyShopRow } from '../records/jointShops'
import { clockText, now, yuanText } from '../records/money'
import { shopSummary } from '../records/onlineShops'
import { nextId } from '../records/payables'
import { accountOf } from '../records/people'
import { sendCode, useCode, wrongCode } from '../records/sms'
import { passwordRefusal } from '../records/wallet'

/**
 * Requests name a reason by its place, counted from 1, so the order matters.
 */
const reasons = ['搬家或工作变动', '不常去这家店了', '对服务不满意', '门店停业或迁址', '充值时选错了金额', '其他原因']
const banks = {
  ICBC: '中国工商银行',
  ABC: '中国农业银行',
  BOC: '中国银行',
  CCB: '中国建设银行',
  COMM: '交通银行',
  CMB: '招商银行',
  PSBC: '中国邮政储蓄银行',
  SPDB: '浦发银行',
  HZCB: '杭州银行',
  NBCB: '宁波银行',
}
const tooEarly = '充值后第二个自然日10:00后可申请退款'
const isCardNumber = (text = '') => /^\d{16,19}$/.test(text)

/** The bank card that the payment provider has sent a code for. */
const binding = records(() => new Map<number, string>())

const holderOf = ({ world, person }: Call) => accountOf(world, person!).certification_info.name ?? ''

const aboutCard = aboutCardIn('card_no')

/**
 * Finds a refund of the person's own cards by card number or by refund id, which comes as
 * `order_id` or `apply_id`. Where a card has several, the first in the list is taken.
 */
const aboutRefund =
  (answer: (refund: CardRefund, call: Call) => Answer): Endpoint =>
  (call) => {
    const { card_no, order_id, apply_id } = call.data
    const refund = cardRefunds(call.world).find(
      ({ id, card }) => card.person === call.person!.id && (card.no === card_no || id === Number(order_id ?? apply_id)),
    )
    return refund ? answer(refund, call) : fail('退卡记录不存在')
  }

/** The account that a request names, if it is the person's own. */
function accountIn({ world, person, data }: Call): CardRefund['account'] | undefined {
  // A person has one account of each kind. Saving gives it a new id, so a request that still names
  // the former one finds nothing.
  const { bank, ali } = payoutsOf(world, person!.id)
  if (bank?.id === Number(data.bankcard_id)) return { type: 'bank', name: bank.bank_name, number: bank.bankcard }
  if (ali?.id === Number(data.ali_account_id)) return { type: 'ali', name: ali.ali_name, number: ali.ali_account }
  return undefined
}

function saveBank({ world, person, data }: Call): Answer {
  // Without `bank_json` the object is empty, and the number check below refuses it.
  const bank = JSON.parse(data.bank_json ?? '{}') as BankAccount
  if (!isCardNumber(bank.bankcard)) return fail('银行卡号不正确')
  // With `supervision_platform` 1 no code is asked for. Otherwise the number must be the one that
  // `lianlian/binkBankApply` noted for this person. It is compared first, so another number does
  // not reach `useCode`.
  const isProven =
    data.supervision_platform === '1' ||
    (binding(world).get(person!.id) === bank.bankcard &&
      useCode(world, data.linked_phone ?? '', data.verify_code, 'bank'))
  if (!isProven) return wrongCode
  // The new id comes last, so it wins over an id in the JSON sent. The account saved before is
  // replaced.
  payoutsOf(world, person!.id).bank = { ...bank, id: nextId(world) }
  return ok({}, '绑定成功')
}

/**
 * A stage counts as handled as soon as it has a time.
 */
const stage = (title: string, time?: number) => ({ title, is_handle: time ? 1 : 0, stage_time: clockText(time) })
const step = (title: string, desc: string, time?: number, other: object = []) => ({
  status: time ? 1 : 0,
  title,
  time: clockText(time),
  desc,
  other,
})

export default defineArea({
  title: '退卡',

  signedInApi: {
    'card/userRefundCardView': aboutCard((call, card) => {
      const { world, person } = call
      // Accounts that are not saved yet go out as empty objects.
      const { bank = {}, ali = {} } = payoutsOf(world, person!.id)
      const { gifts, fee, paidOut } = refundOf(card)
      const { give_credit_growth } = anyShopRow(world, card.shop)
      // `is_click` tests the same moment as `card/applyRefundCard`, so the button opens when the
      // request would pass.
      return ok({
        shop: { ...shopSummary(world, card.shop), user_card_no: card.no, give_credit_growth },
        balance: yuanText(card.balance),
        user_name: holderOf(call),
        compute_refund: { refund_amount_bank: yuanText(paidOut), handling_fee: yuanText(fee) },
        refund_amount_text: `已扣除${gifts ? `赠送金额${yuanText(gifts)}元和` : ''}退卡服务费`,
        refund_handling_fee_text: card.supervised ? '监管卡不收取退卡服务费' : '按可退本金的1%收取，由支付机构代扣',
        refund_account: bank,
        ali_account: ali,
        supervision_platform: Number(card.supervised),
        is_click: Number(now() >= card.refundableFrom),
        content_text: tooEarly,
        refund_msg_list: reasons.map((reason, at) => ({ id: at + 1, reason })),
        title_1: '福利卡余额可在全部适用商家使用',
        title_2: '退卡后不再享受下单赠积分的权益',
      })
    }),
    'card/applyRefundCard': aboutCard((call, card) => {
      const { world, person, data } = call
      // A card in status 1 may be handed in. In another status that is possible only where the
      // seller refused its open refund, so that the person can ask again.
      if (card.status !== 1 && !openRefundOf(world, card)?.refused) return fail('该卡已在退款中')
      if (!card.balance) return fail('卡内没有余额')
      if (now() < card.refundableFrom) return fail(tooEarly)
      // Six reasons make 1 to 6 valid: 3 reads place 2, while 0, 7 or a missing id reads nothing
      // and is refused.
      if (!reasons[Number(data.reason_id) - 1]) return fail('请选择退卡原因')
      const account = accountIn(call)
      // An account is needed only when money is left to pay out. With nothing left the request
      // goes on, and a blank account is filed below.
      if (!account && refundOf(card).paidOut) return fail('退款账户不存在')
      // Supervised cards skip the payment password: the value is then `false`, which counts as no
      // refusal.
      const refusal = !card.supervised && passwordRefusal(world, person!, data)
      if (refusal) return fail(refusal)
      applyFor(world, card, account ?? { type: 'bank', name: '', number: '' })
      return ok({}, '申请成功')
    }),

    'card/refundCardProgress': aboutRefund(({ paidOut, account, applied, approved, done }) =>
      ok({
        refund_bank: {
          refund_amount_bank: yuanText(paidOut),
          account: account.number ? { bank_name: account.name, bankcard: account.number } : {},
          progress: {
            stage_1: stage('提交退卡申请', applied),
            stage_2: stage('平台审核通过', approved),
            stage_3: stage('退款已到账', done),
          },
        },
      }),
    ),
    'card/offlineRefundCardProgress': aboutRefund((refund, { world }) => {
      const { paidOut, account, applied, approved, done, refused, complaint } = refund
      const payment_certificate = poster(world, {
        size: [600, 720],
        tone: 'sky',
        title: `转账成功 ¥${yuanText(paidOut)}`,
        subtitle: `收款方 ${account.name} 尾号${account.number.slice(-4)}`,
        things: ['receipt'],
      })
      // A complaint changes just this wording; no deadline is reckoned here.
      const waiting = complaint ? '售后处理中，自动确认收款已延长3天' : '请核对到账情况，7天后将自动确认收款'
      // Steps have status 0 or 1 by whether they have a time. A refusal sets 2 over that, and
      // brings its reason. The payment certificate goes out only after approval.
      return ok({
        apply_id: refund.id,
        shop_id: refund.card.shop,
        refund_account: { account_name: account.name, account_number: account.number },
        account_type: account.type,
        refund_amount_actual: yuanText(paidOut),
        step1: step('提交退卡申请', '申请已发送给商家', applied),
        step2: refused
          ? { ...step('商家已拒绝', '商家拒绝了退卡申请', now(), { reject_reason: refused }), status: 2 }
          : step('商家打款', approved ? '商家已向您的账户打款' : '商家将在3个工作日内处理', approved),
        step3: step('确认收款', done ? '您已确认收到退款' : waiting, done, approved ? { payment_certificate } : []),
        step4: step('退卡完成', done ? '卡内余额已结清' : '', done),
      })
    }),
    'card/confirmedPaid': aboutRefund((refund) => {
      // There must be a payment to confirm, and a second confirmation is refused, so `payOut` does
      // not run twice from here.
      if (!refund.approved || refund.done) return fail('当前不能确认收款')
      payOut(refund)
      return ok()
    }),
    'card/cancelRefundCard': aboutRefund((refund, { world }) => {
      // Approval is the point of no return. A refused request has none, so it can still be
      // withdrawn.
      if (refund.approved) return fail('商家已打款，不能取消')
      withdraw(world, refund)
      return ok()
    }),
    'user/cardFeedback': aboutRefund((refund, { data }) => {
      if (!data.img_list?.includes('uploads/')) return fail('请上传凭证')
      // Kept on the refund, where `card/offlineRefundCardProgress` picks its waiting text by it.
      refund.complaint = data.question_txt
      return ok()
    }),

    'user/userBankInfo'(call) {
      // A saved account is laid over the blanks. Without one they remain, and the mobile is the
      // person's own.
      const { bank } = payoutsOf(call.world, call.person!.id)
      const blank = {
        bankcard: '',
        bank_name: '',
        bank_abbreviation: '',
        logo: '',
        type: '',
        mobile: call.person!.mobile,
      }
      return ok({ ...blank, ...bank, user_name: holderOf(call), bank_list: banks })
    },
    /** Nothing here can read a picture: every photo shows the same card. */
    'user/bankCardSpot': ({ world, data: { bank_image = '' } }) =>
      bank_image.startsWith(`${world.base}uploads/`)
        ? ok({ bank_name: banks.CMB, bankcard: '6214835712098836', bank_abbreviation: 'CMB', logo: '', type: '储蓄卡' })
        : fail('照片无法识别，请重新拍摄'),
    'lianlian/binkBankApply'({ world, person, data }) {
      // One variable holds either refusal. The number is tested first, so the password is not
      // looked at for a malformed one.
      const refusal = isCardNumber(data.linked_acctno) ? passwordRefusal(world, person!, data) : '银行卡号不正确'
      if (refusal) return fail(refusal)
      // One number for each person: applying again replaces it, and `saveBank` then accepts the
      // later one alone.
      binding(world).set(person!.id, data.linked_acctno!)
      sendCode(world, data.linked_phone ?? '', 'bank')
      return ok()
    },
    'user/refundCardAccount': saveBank,
    'user/bankCardAccount': saveBank,
    'user/saveAlipayInfo'({ world, person, data: { ali_account = '', ali_name = '' } }) {
      // Replaces the account saved before, under a new id.
      payoutsOf(world, person!.id).ali = { id: nextId(world), ali_name, ali_account }
      return ok({}, '保存成功')
    },
  },

  actions: {
    cardRefundStep: {
      title: '处理最新的退卡申请',
      fields: {
        step: { label: '处理', options: { on: '下一步（审核、打款）', refuse: '商家拒绝（监管卡）' }, chosen: 'on' },
        reason: '余额与门店记录不一致，请到店核对',
      },
      run(world, { step = 'on', reason = '' }) {
        // Finished and refused requests are passed over, so repeated runs move on to the next one
        // that waits.
        const refund = cardRefunds(world).find(({ done, refused }) => !done && !refused)
        if (!refund) return '没有待处理的退卡申请'
        const { card, approved } = refund
        if (step === 'refuse') {
          // Only a supervised card can be refused, and only before approval.
          if (!card.supervised || approved) return '这笔申请不能拒绝'
          // Never left empty, since other code tells a refusal by whether this text is there.
          refund.refused = reason || '商家未说明原因'
        } else if (!approved) {
          // The first run approves and marks the card. Paying out takes another run, so the state
          // in between can be seen.
          refund.approved = now()
          card.status = 3
        } else if (card.supervised) return '等待用户确认收款'
        else payOut(refund)
        return `${card.name} 已处理`
      },
    },
    cardsRefundable: {
      title: '刚充值的卡满一天，可以退卡',
      // A moment long past, so that the time checks on the cards that exist now pass at once.
      run: (world) => cards(world).forEach((card) => (card.refundableFrom = 0)),
    },
  },
})
