/*
 * Signs people in by SMS code, by password or through an outside account, and each successful
 * login ends in `signIn`. The maps below are looked up by world and carry state between requests:
 * failed passwords, the digits of drawn pictures and the links to outside accounts. A picture has
 * to be drawn by the web handler before its digits can be checked, and `account/checkMobileCode`
 * has to put a number into `proven` before `account/authLogin` accepts it.
 */
import { defineArea, fail, ok, records, type Answer, type Person, type World } from '../kit'
import { keys } from '../server/keys'
import { privacyPolicy, userAgreement, type Article } from '../records/articles'
import { people, register, signIn } from '../records/people'
import { codes, digits, proven, sendCode, useCode, wrongCode } from '../records/sms'
import { webPage } from '../draw/webPage'

/** Outside accounts by their id, and the people they belong to. */
const accounts = records(() => new Map<string, Person>())
/**
 * Failed attempts by mobile number, not by device. A successful password login deletes the entry,
 * and a missing entry counts as zero.
 */
const wrongPasswords = records(() => new Map<string, number>())
/** The digits in the picture last drawn for a device. */
const captchas = records(() => new Map<string, string>())

/**
 * A number that nobody has is registered on the spot, so callers must prove the number first.
 */
const personWith = (world: World, mobile: string): Person =>
  people(world).find((person) => person.mobile === mobile) ?? register(world, mobile)

/** An outside account signs in; the first time it needs a mobile number, proved by a code. */
function signInOutside(world: World, id = '', mobile = '', code = '', missing = 'bind_mobile'): Answer {
  // Callers build the id with `&&`, so a missing token or openid arrives here as an empty or
  // undefined id and ends in this failure.
  if (!id) return fail('授权失败，请重试')
  const known = accounts(world).get(id)
  // A link to a deleted person does not count: the request goes on as if the account were new, and
  // the link is overwritten once a number is proved.
  if (known && !known.deleted) return ok(signIn(known), '登录成功')
  if (!mobile) return fail(missing)
  if (!useCode(world, mobile, code)) return wrongCode
  const person = personWith(world, mobile)
  accounts(world).set(id, person)
  return ok(signIn(person), '登录成功')
}

/** Digits that lean and jump behind a few lines. */
function drawCaptcha(text: string): string {
  // Whole numbers with both ends included: `random(38, 46)` can give 38 as well as 46.
  const random = (from: number, to: number) => Math.round(from + Math.random() * (to - from))
  const signs = [...text].map((sign, at) => {
    // Four digits stand at x = 22, 56, 90 and 124, which fits the picture's width of 160.
    const [x, y] = [22 + at * 34, random(38, 46)]
    // The turn is about a point near the middle of the sign. Without that point SVG would turn it
    // about the picture's corner and throw it out of place.
    return `<text x="${x}" y="${y}" fill="hsl(${random(0, 360)} 60% 38%)" transform="rotate(${random(-22, 22)} ${x + 9} ${y - 10})">${sign}</text>`
  })
  const lines = Array.from(
    { length: 5 },
    () =>
      `<path d="M0 ${random(0, 60)}Q80 ${random(-20, 80)} 160 ${random(0, 60)}" stroke="hsl(${random(0, 360)} 50% 70%)"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 60" font-family="monospace" font-size="34" font-weight="700" fill="none"><rect width="160" height="60" fill="#f3f1ec"/>${lines.join('')}${signs.join('')}</svg>`
}

/** An agreement as a plain web page. */
const agreement =
  ({ title, content }: Article) =>
  () =>
    webPage(title, `<main><h1>${title}</h1>${content}</main>`)

export default defineArea({
  title: '登录',

  api: {
    'sms/send'({ world, data: { mobile = '', key = '' } }) {
      if (!/^1\d{10}$/.test(mobile)) return fail('手机号格式不正确')
      sendCode(world, mobile, key)
      return ok({}, '短信发送成功')
    },

    'account/smsLogin'({ world, data: { mobile = '', code } }) {
      // The code comes first, because `personWith` may register a new person. This login therefore
      // doubles as registration.
      if (!useCode(world, mobile, code)) return wrongCode
      return ok(signIn(personWith(world, mobile)), '登录成功')
    },

    /** After two wrong passwords, each further attempt needs the digits of a picture. */
    'account/login'({ world, data: { mobile = '', password = '', device_id = '', img_code } }) {
      // The count before this attempt. The first failure stores 1, the second stores 2 and already
      // asks for a picture, and the third request is the first that needs `img_code`.
      const wrong = wrongPasswords(world).get(mobile) ?? 0
      if (wrong >= 2) {
        if (!img_code) return fail('请输入图形验证码', 0, { verify: 'ImageVerify' })
        const drawn = captchas(world).get(device_id)
        // Deleted before the comparison, so a picture serves one attempt, right or wrong, and the
        // next needs a new one.
        captchas(world).delete(device_id)
        if (img_code !== drawn) return fail('图形验证码错误', 0, { verify: 'verify_code_error' })
      }
      const person = people(world).find((one) => one.mobile === mobile)
      // A person without a password cannot get in this way, and gets the same answer as an unknown
      // number.
      if (person?.password && person.password === keys.decryptPassword(password)) {
        wrongPasswords(world).delete(mobile)
        return ok(signIn(person), '登录成功')
      }
      wrongPasswords(world).set(mobile, wrong + 1)
      return fail('手机号或密码错误', 0, wrong ? { verify: 'ImageVerify' } : {})
    },

    'account/uinAppLogin': ({ world, data }) =>
      signInOutside(world, data.access_token && `wechat:${data.openid}`, data.mobile, data.verification_code),
    'account/iosAppLogin': ({ world, data }) =>
      signInOutside(world, data.openid && `apple:${data.openid}`, data.mobile, data.verification_code),

    'account/getUnionId': ({ data: { code } }) =>
      code
        ? ok({ unionid: `union-${code}`, openid: `web-${code}`, nickname: '西湖边的猫', headimgurl: '' })
        : fail('code 无效'),
    'account/oaLogin': ({ world, data }) =>
      signInOutside(world, data.unionid, data.mobile, data.verification_code, '请绑定手机号'),

    /** Without a number it is the signed-in person's own. */
    'account/checkMobileCode'({ world, person, data }) {
      // `||` rather than `??`, so that an empty number also falls back to the person's own.
      const mobile = data.mobile || person?.mobile || ''
      const sent = codes(world).get(mobile)
      const right = sent?.key === data.message_key && sent?.code === data.verification_code
      if (!right) return wrongCode
      proven(world).add(mobile)
      return ok()
    },
    'account/authLogin'({ world, person, data: { code, user_mobile = '' } }) {
      if (!code) return fail('微信授权已失效，请重试')
      // `delete` tells whether the number was there, so the check and the use of the proof are one
      // step, and one proof is good for one login.
      if (!proven(world).delete(user_mobile)) return fail('请先验证手机号')
      codes(world).delete(user_mobile)
      const known = people(world).find((one) => one.mobile === user_mobile)
      // A signed-in person without a number takes this one if nobody has it. It is set first so
      // that `personWith` finds that person instead of registering another. If the number has an
      // owner, the owner is signed in.
      if (!known && person && !person.mobile) person.mobile = user_mobile
      return ok(signIn(personWith(world, user_mobile)), '登录成功')
    },

    /** A picture that was asked for with the token. */
    'file/checkImageVerificationCode': ({ world, data, headers: { token = '' } }) =>
      data.code === captchas(world).get(token) && captchas(world).delete(token) ? ok() : fail('验证码错误'),
  },

  actions: {
    smsCode: {
      title: '最近的短信验证码',
      live: true,
      // Without a number it takes the last entry of the map, and an empty map gives undefined.
      run: (world, { mobile }) => (mobile ? codes(world).get(mobile) : [...codes(world).values()].at(-1))?.code,
    },
    passwords: {
      title: '可以用密码登录',
      live: true,
      run: (world) =>
        people(world)
          .filter(({ password }) => password)
          .map(({ mobile, password }) => `${mobile} ${password}`)
          .join('\n'),
    },
    numberless: {
      title: '微信账号没有手机号也能登录',
      // The key has the form that `account/uinAppLogin` builds, so the openid `wx-xiaoman` is
      // already known and skips the request for a number. `void` drops the map that `set` returns.
      run: (world) => void accounts(world).set('wechat:wx-xiaoman', register(world, '')),
    },
    captcha: { title: '最近的图形验证码', live: true, run: (world) => [...captchas(world).values()].at(-1) },
  },

  web: {
    'agreement/privacy': agreement(privacyPolicy),
    'agreement/register': agreement(userAgreement),
    'app-store/*': () => webPage('Lumiq', '<main><h1>Lumiq</h1><p>生活服务 · 免费</p><button>获取</button></main>'),
    'api/file/imageVerificationCode'(world, query) {
      // A new picture for the same device or token replaces the old digits. `no-store` below
      // matters because the same address gives another picture each time.
      const text = digits(4)
      captchas(world).set(query.get('device_id') ?? query.get('token') ?? '', text)
      return new Response(drawCaptcha(text), {
        headers: { 'content-type': 'image/svg+xml', 'cache-control': 'no-store' },
      })
    },
  },
})
