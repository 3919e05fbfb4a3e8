import { chatPage } from '../draw/chatPage'
import { escape } from '../draw/drawing'
import { defineArea, fail, ok, pageOf, type World } from '../kit'
import { chatAddress, chats, chatWith, say, serviceOf } from '../records/chats'
import { goodsOf } from '../records/goods'
import { noticeKinds, notices, timeText, type Notice, type NoticeType } from '../records/notices'
import { people, personOf, personWith } from '../records/people'

/** The scene of a notice that leads to its own text. */
const plainScene = '106'

const noticeRow = ({ pages, scene = plainScene, ...notice }: Notice) => ({
  ...notice,
  scene,
  other: { scenes: Number(scene), pages: pages ?? `/otherPages/pages/message/message_detail?id=${notice.id}` },
})

/** What a service says by itself to a question with one of these words. */
const answers: [words: RegExp, answer: string][] = [
  [/退/, '未发货的订单可以直接申请退款，已收货的请在订单详情里申请售后，我们会在24小时内处理。'],
  [/发货|物流|快递/, '16点前付款的订单当天发出，物流进度可以在订单详情里查看。'],
  [/发票/, '订单完成后，可以在首页的发票中心申请电子发票。'],
  [/./, '收到，正在为您查询，请稍等。'],
]

/** The chat of whoever the address's token names; a service link names them by its key instead. Without either, a guest's. */
function chatOf(world: World, query: URLSearchParams) {
  if (!query.has('token') && !query.has('key')) return chatWith(world, 0, Number(query.get('shop')))
  const linked = people(world).find(({ id }) => query.get('key') === `link-${id}`)
  const person = linked ?? personOf(world, query.get('token') ?? '')
  return person && chatWith(world, person.id, Number(query.get('shop')))
}

function topicOf(world: World, query: URLSearchParams): string | undefined {
  const order = query.get('order_sn') ?? query.get('order_id')
  if (order) return `${query.has('is_after_sale') ? '售后' : '订单'} ${order}`
  return goodsOf(world, Number(query.get('goods_id')))?.name
}

export default defineArea({
  title: '消息与客服',

  signedInApi: {
    'notice/index': ({ world, person }) => ok(noticeKinds(world, person!.id)),
    /** Notice "0" is all of its kind. */
    'notice/markRead'({ world, person, data: { id, type } }) {
      for (const notice of notices(world)) {
        const meant = Number(id) === 0 ? notice.type === type : notice.id === Number(id)
        if (meant && notice.person === person!.id) notice.read = '1'
      }
      return ok()
    },

    'notice/lists'({ world, person, data }) {
      const own = notices(world).filter((notice) => notice.person === person!.id && notice.type === data.type)
      return ok({ list: pageOf(own, data).map(noticeRow), unread_num: own.filter(({ read }) => read === '0').length })
    },
    'notice/details'({ world, person, data: { id } }) {
      const notice = notices(world).find((one) => one.id === Number(id) && one.person === person!.id)
      if (!notice) return fail('消息不存在')
      const content = `<p>${escape(notice.content)}</p><p style="color:#8c8c8c">Lumiq · ${notice.create_time}</p>`
      return ok({ param: { title: notice.title, content } })
    },
    'notice/getNoticeScene': () => ok([103, 104, 105, 106, 116, 117, 118, 119, 120, 121, 126]),

    'notice/getChatLists'({ world, person }) {
      const own = chats(world).filter((chat) => chat.person === person!.id && chat.lines.length)
      return ok(
        own.map(({ shop, lines, unread, time }) => ({
          shop_id: shop,
          shop: serviceOf(world, shop),
          msg_type: 1,
          msg: lines.at(-1)!.text,
          update_time: time.slice(5),
          unread_num: unread,
        })),
      )
    },
    'user/getKeFuLink': ({ world, person, data: { kefu_id, shop_id } }) =>
      kefu_id ? ok({ kefu_url: `${chatAddress(world, shop_id)}&key=link-${person!.id}` }) : fail('客服不存在'),
  },

  actions: {
    notice: {
      title: '站内通知',
      fields: {
        mobile: '13800000001',
        title: '会员日双倍积分',
        content: '今天到店付款，积分翻倍。',
        type: {
          label: '类别',
          options: { system: '系统通知', order: '订单通知', prepaidCard: '会员卡通知' },
          chosen: 'system',
        },
      },
      run(world, { mobile, type = 'system', title = '系统通知', content = '' }) {
        const list = notices(world)
        const id = 1 + Math.max(...list.map((notice) => notice.id))
        const person = personWith(world, mobile).id
        const create_time = timeText()
        list.unshift({ id, person, type: type as NoticeType, read: '0', title, content, create_time })
      },
    },
    serviceSays: {
      title: '客服发来消息',
      fields: { mobile: '13800000001', shop: '101', text: '您预订的靠窗座位已经留好了' },
      run(world, { mobile, shop, text = '' }) {
        const chat = chatWith(world, personWith(world, mobile).id, Number(shop))
        say(world, chat, 'service', text)
        chat.unread++
      },
    },
  },

  web: {
    'web/chat'(world, query) {
      const chat = chatOf(world, query)
      if (!chat) return new Response('Unauthorized', { status: 401 })
      return chatPage(serviceOf(world, chat.shop), topicOf(world, query))
    },
    /** Takes what the user says, if anything, and answers with all that has been said. */
    'web/chat/lines'(world, query) {
      const chat = chatOf(world, query)
      const text = query.get('say')?.trim()
      if (!chat) return Response.json([])
      if (text) {
        say(world, chat, 'user', text)
        say(world, chat, 'service', answers.find(([words]) => words.test(text))![1])
      }
      chat.unread = 0
      return Response.json(chat.lines)
    },
  },
})
