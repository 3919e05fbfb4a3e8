/*
 * Answers the settings screens: app versions and downloads, profile edits, change of mobile number
 * or password, deletion of the account, and feedback. The sensitive changes share one gate, the
 * `proven` numbers of the world. `account/checkVerificationCode` adds the person's current number
 * there, and a successful change takes it out again, so that one proof pays for one change.
 * Released versions and feedback are state of the world too, which the actions at the end show or
 * alter.
 */
import { html } from 'hono/html'
import { leave, outsidePage, rows } from '../draw/outsidePage'
import { defineArea, fail, ok, records, type Person, type World } from '../kit'
import { deletionNotice } from '../records/articles'
import { daysAgo } from '../records/money'
import { ordersOf, orderStatus } from '../records/orders'
import { accountOf, people } from '../records/people'
import { proven, useCode, wrongCode } from '../records/sms'

/**
 * The `release` action writes into this object in place, and `index/appConfig` reads it at each
 * request, so a new version shows at the next check.
 */
const released = records(() => ({ android: '4.4.0', ios: '4.4.0' }))
const feedback = records<string[]>(() => [])

const releaseNotes = '<ol><li>扫码付款更快了</li><li>会员卡可以调整扣款顺序</li><li>修复了一些已知问题</li></ol>'

/** Open, or finished less than 15 days ago. */
const hasOrdersInTheWay = (world: World, person: Person): boolean =>
  ordersOf(world, person.id).some((order) => orderStatus(order) !== 4 && (order.doneTime ?? Infinity) > daysAgo(15))

const unproven = fail('请先验证手机号')

/** Arrives over some seconds, so that there is a progress to see. */
function slowPackage(): Response {
  // 25 pieces of 80,000 bytes make 2,000,000 bytes, and with 160 ms before each piece the download
  // takes about 4 seconds.
  const [pieces, size] = [25, 80_000]
  let sent = 0
  const body = new ReadableStream({
    async pull(stream) {
      await new Promise((resolve) => setTimeout(resolve, 160))
      stream.enqueue(new Uint8Array(size))
      // Counted after the piece is queued, so the 25th still goes out before the stream closes.
      // Once closed, the stream calls `pull` no more.
      if (++sent === pieces) stream.close()
    },
  })
  // The length has to equal what the stream really sends: progress is reckoned from it, and a body
  // of another length would break the download.
  const headers = { 'content-type': 'application/vnd.android.package-archive', 'content-length': String(pieces * size) }
  return new Response(body, { headers })
}

export default defineArea({
  title: '设置',

  api: {
    /** With a `type` it names the stores' pages, for the download pages on the web. */
    'index/appConfig'({ world, data: { type } }) {
      const { android, ios } = released(world)
      // With a `type` both systems get a page under `app-store/`, such as `app-store/ios-`
      // followed by the type. Without one, the second argument is used as it stands.
      const download = (system: string, own: string) => (type ? `${world.base}app-store/${system}-${type}` : own)
      return ok({
        android: {
          version: android,
          doc: releaseNotes,
          download: download('android', `${world.base}packages/lumiq-${android}.apk`),
        },
        ios: { version: ios, download: download('ios', 'https://apps.apple.com/cn/app/lumiq/id0') },
      })
    },
  },

  signedInApi: {
    'account/logout'({ person }) {
      Object.assign(person!, { token: '', socketKey: '' })
      return ok()
    },

    'user/setInfo'({ world, person, data: { field, value = '' } }) {
      // The two fields live in different records: the avatar in the account, the nickname in the
      // person. Trimming serves just to refuse a blank name; the limit of 20 counts outer spaces
      // too, and the name is stored as sent.
      if (field === 'avatar') accountOf(world, person!).avatar = value
      else if (field !== 'nickname') return fail('参数错误')
      else if (!value.trim() || value.length > 20) return fail('昵称为1-20个字')
      else person!.nickname = value
      return ok()
    },

    'account/modifyMobile'({ world, person, data: { mobile = '', message_key, verification_code } }) {
      // The proof belongs to the old number, while the code below is checked against the new one,
      // so both numbers have to be shown as the person's.
      if (!proven(world).has(person!.mobile)) return unproven
      if (people(world).some((one) => one.mobile === mobile)) return fail('该手机号已被绑定')
      if (!useCode(world, mobile, verification_code, message_key)) return wrongCode
      // Spent last, so that a taken number or a wrong code leaves the proof for another try. It
      // must go before `mobile` changes, since the old number is its key.
      proven(world).delete(person!.mobile)
      person!.mobile = mobile
      return ok()
    },
    'account/modifyPassword'({ world, person, data: { password = '', password_confirm } }) {
      // Compared before the proof is touched, so a mistyped repeat does not cost the person a new
      // code.
      if (password !== password_confirm) return fail('两次密码不一致')
      // `delete` tells whether the number was there, which tests and spends the proof in one step.
      if (!proven(world).delete(person!.mobile)) return unproven
      person!.password = password
      return ok()
    },

    'account/logoutAccountCheck': ({ world, person }) =>
      ok({ logout_content: deletionNotice, is_check: Number(hasOrdersInTheWay(world, person!)) }),
    'account/checkVerificationCode'({ world, person, data }) {
      if (!useCode(world, person!.mobile, data.verification_code, 'LOGOUT')) return wrongCode
      proven(world).add(person!.mobile)
      return ok()
    },
    'account/logoutAccount'({ world, person }) {
      // Asked again here, since an order may have come in after `account/logoutAccountCheck`. It
      // stands before the proof is spent.
      if (hasOrdersInTheWay(world, person!)) return fail('您还有未完成的订单')
      if (!proven(world).delete(person!.mobile)) return unproven
      // The record stays and is flagged. With its `mobile` cleared, `account/modifyMobile` no
      // longer finds the old number taken by this person.
      Object.assign(person!, { deleted: true, mobile: '', password: '', token: '', socketKey: '' })
      return ok()
    },

    'notice/setNoticeConfig': ({ data }) => ok({ is_notice: Number(data.is_notice) }),

    'user/userFeedback'({ world, person, data: { question_txt = '', img_list = '[]' } }) {
      // The list arrives as JSON text, and counts as 0 pictures when it is left out. Just the
      // count is kept.
      const pictures = JSON.parse(img_list) as string[]
      // Put in front, so that the `feedback` action shows the newest first.
      feedback(world).unshift(`${person!.nickname}：${question_txt}（${pictures.length}张图片）`)
      return ok()
    },
  },

  actions: {
    release: {
      title: '发布版本',
      // A copy, so that the form cannot alter the stored versions before `run` does.
      fields: (world) => ({ ...released(world) }),
      run: (world, versions) => void Object.assign(released(world), versions),
    },
    feedback: { title: '收到的反馈', live: true, run: (world) => feedback(world).join('\n') },
  },

  web: {
    'packages/*': slowPackage,
    'outside/installer': (_, query) =>
      outsidePage(
        'plain',
        '软件包安装程序',
        html`<div class="card">
          <h1 class="middle">要安装 Lumiq 的更新吗？</h1>
          ${rows({ 安装包: query.get('url')?.split('/').at(-1), 大小: `${Number(query.get('size')) / 1e6} MB` })}
        </div>`,
        [leave('返回 Lumiq', { ok: true, value: undefined })],
      ),
  },
})
