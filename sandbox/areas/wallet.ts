/*
 * Handles a person's proof of identity and the payment password that depends on it. A password
 * travels as a cipher tied to a `random_key` from `lianlian/getRandomData`, and `typedIn` reads
 * it. A first password needs a certified account and waits in `opening` until its SMS code is
 * proved; a forgotten one is replaced in one request that carries both the code and the new
 * password. The actions show the passwords and set what the ID photo check sees.
 */
import { defineArea, fail, ok, records, type Call } from '../kit'
import { accountOf, certified, people } from '../records/people'
import { sendCode, useCode, wrongCode } from '../records/sms'
import {
  chosenPasswords,
  newSetUp,
  passwordRefusal,
  readCipher,
  staleCipher,
  useUp,
  walletPasswordOf,
} from '../records/wallet'

/** First passwords that wait for their SMS code. */
const opening = records(() => new Map<number, string>())
/** What the platform makes of the ID photos that it is sent. */
const reader = records(() => ({ sees: 'own' }))

/** The six digits in a field of the request. */
function typedIn({ world, person, data }: Call, field: string): string | undefined {
  // Checks the length but not that the signs are digits. An unreadable cipher and a wrong length
  // both give undefined, which callers answer with `staleCipher`.
  const typed = readCipher(world, person!, data[field], data.random_key)
  return typed?.length === 6 ? typed : undefined
}

export default defineArea({
  title: '实名与支付密码',

  signedInApi: {
    'lianlian/getRandomData': ({ world, person }) =>
      ok({ ret_code: '0000', ret_msg: '交易成功', ...newSetUp(world, person!) }),

    'lianlian/userActivate'(call) {
      const { world, person, data } = call
      const account = accountOf(world, person!)
      if (!account.is_certification) return fail('请先完成实名认证')
      if (account.is_activate) return fail('您已设置过支付密码')
      const typed = typedIn(call, 'password')
      if (!typed) return fail(staleCipher)
      useUp(world, data.random_key)
      // The password is not in force yet: it is just kept until `lianlian/openAcctActivateVerify`
      // moves it to `chosenPasswords`.
      opening(world).set(person!.id, typed)
      sendCode(world, person!.mobile, 'wallet-open')
      return ok()
    },
    'lianlian/openAcctActivateVerify'({ world, person, data }) {
      // The last argument must be the same key that `sendCode` was given; finding a password uses
      // a different one.
      if (!useCode(world, person!.mobile, data.verify_code, 'wallet-open')) return wrongCode
      chosenPasswords(world).set(person!.id, opening(world).get(person!.id)!)
      // From here on `lianlian/userActivate` refuses, and `lianlian/findPasswordApply` is open to
      // this person.
      accountOf(world, person!).is_activate = 1
      return ok()
    },

    'lianlian/resetPassword'(call) {
      const { world, person, data } = call
      const typed = typedIn(call, 'password_new')
      if (!typed) return fail(staleCipher)
      // Returns the message to show, or nothing if the change may go ahead; the new password is
      // stored after that.
      const refusal = passwordRefusal(world, person!, data)
      if (refusal) return fail(refusal)
      chosenPasswords(world).set(person!.id, typed)
      return ok()
    },

    'lianlian/findPasswordApply'({ world, person }) {
      if (!accountOf(world, person!).is_activate) return fail('请先设置支付密码')
      sendCode(world, person!.mobile, 'wallet-find')
      return ok()
    },
    'lianlian/findPasswordVerify'(call) {
      const { world, person, data } = call
      const typed = typedIn(call, 'password')
      if (!typed) return fail(staleCipher)
      // The cipher is read before the code is tried, and the `random_key` is used up after it, so
      // a wrong code does not get as far as using up the key.
      if (!useCode(world, person!.mobile, data.verify_code, 'wallet-find')) return wrongCode
      useUp(world, data.random_key)
      chosenPasswords(world).set(person!.id, typed)
      return ok()
    },

    /** Nothing here can read a picture: the panel says what it shows. */
    'user/checkImageIdCard'({ world, person, data: { img_path = '', side } }) {
      const { sees } = reader(world)
      // The photo must have an address under this world's `uploads/`, the kind that
      // `file/formImage` hands out.
      if (sees === 'blurred' || !img_path.startsWith(`${world.base}uploads/`)) return fail('照片无法识别，请重新拍摄')
      // Just the `face` side carries a name and number, so any other side gets an empty answer.
      if (side !== 'face') return ok([])
      if (sees === 'other') return ok({ name: '王建军', id_card: '330103197611230035' })
      // Someone already certified gets their own details back, so that `user/saveCertification`
      // accepts them; others get a sample pair.
      const { name = '周念初', num = '330108199902140626' } = accountOf(world, person!).certification_info
      return ok({ name, id_card: num })
    },
    'user/saveCertification'({ world, person, data: { id_name = '', id_num = '', face_url, back_url } }) {
      const account = accountOf(world, person!)
      const known = account.certification_info
      // A final x may be typed small; it is raised before the check and before the comparison with
      // the stored number.
      const num = id_num.toUpperCase()
      if (!/^[\p{Script=Han}·]{2,}$/u.test(id_name) || !/^\d{17}[\dX]$/.test(num)) return fail('姓名与身份证号不匹配')
      // Once a number is stored, the identity is fixed. The same name and number may be sent
      // again, for example to add photos.
      if (known.num && (known.num !== num || known.name !== id_name)) return fail('与已认证的身份信息不一致')
      account.is_certification = 1
      // Both photos are needed to set the mark to 1; otherwise the earlier value stays.
      account.certification_info = certified(id_name, num, face_url && back_url ? 1 : known.is_card_url)
      return ok({}, '认证成功')
    },
  },

  actions: {
    walletPasswords: {
      title: '支付密码',
      live: true,
      run: (world) =>
        people(world)
          .map((person) => {
            const { is_certification, protocol_status } = accountOf(world, person)
            // Without a password the text tells whether one is still to be set or the person is
            // not certified at all.
            const password = walletPasswordOf(world, person) ?? (is_certification ? '未设置' : '未实名')
            return `${person.mobile} ${password}${protocol_status ? ' 免密' : ''}`
          })
          .join('\n'),
    },
    idPhoto: {
      title: '证件照识别',
      // A function, so that the panel preselects the current setting rather than the initial one.
      fields: (world) => ({
        sees: {
          label: '证件照',
          options: { own: '本人', other: '别人', blurred: '看不清' },
          chosen: reader(world).sees,
        },
      }),
      run: (world, { sees = 'own' }) => void (reader(world).sees = sees),
    },
  },
})
