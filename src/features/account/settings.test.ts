import { defineStore } from 'pinia'
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { openApp } from '../../../tests/app'
import { photo } from '../../../tests/photo'
import { signInAgain } from '../../../tests/signInAgain'
import { device, type Device, type Outcome } from '../../device'
import { engine } from '../../engine/stack'
import { useAppStore } from '../../platform/socketStatus'
import { socket } from '../../platform/socket'

const settings = 'otherPages/pages/setting/index'
const about = 'otherPages/pages/setting/aboutUs'
const done: Outcome = { ok: true, value: undefined }

test('signing out leaves nothing of the person: no page, store, key, history entry or socket', async () => {
  const useAnyStore = defineStore('any', () => ({ secret: ref('') }))
  const stored = { searchList: ['孕妇装'] }
  const app = await openApp({ at: 'pages/my/index', signedIn: true, stored })
  socket.init()
  await expect.poll(() => useAppStore().socketStatus).toBe(true)
  const before = useAnyStore()
  before.secret = '小满的'
  await app.tap('我的设置')
  await app.tap('关于我们')
  await app.tap('平台介绍')
  await app.sees('联系我们')
  await app.back()
  await app.back()

  await app.world.answer('account/logout', { code: 0, msg: '请稍后再试' }, { times: 1 })
  await app.tap('退出当前账号')
  await app.tap(/^退出$/)
  await app.sees('请稍后再试')
  expect(device.storage.get('token')).toBe('token-xiaoman')

  await app.tap(/^退出$/)
  await app.isAt('pages/index/index')
  before.secret = 'a late answer'
  expect(useAnyStore().secret).toBe('')
  await expect.poll(() => engine.living.map(({ path }) => path)).toEqual(['pages/index/index'])
  expect((['token', 'socketkey', 'searchList'] as const).filter((key) => device.storage.get(key))).toEqual([])
  expect(device.storage.get('appAuthStatus')).toBe(true)
  await expect.poll(() => navigation.entries().at(-1)?.url).toMatch(/#\/pages\/index\/index$/)
  expect(await app.world.act('openSockets')).toBe(0)
})

test('whoever isn’t signed in is told so, and not that loading has failed', async () => {
  const app = await openApp({ at: settings })
  await app.isAt('otherPages/pages/login/index')
  await app.back()
  await app.sees('退出当前账号')
  // In its own place: a toast says so for a moment only.
  expect(document.querySelector('.page:not(.covered) .profile')!.textContent).toContain('请先登录')
})

test('a new picture and nickname show once the server has kept them', async () => {
  const app = await openApp({ at: settings, signedIn: true })
  const avatar = () => document.querySelector<HTMLImageElement>('.page:not(.covered) .avatar img')?.src
  await app.tap('小满')
  await app.world.answer('user/setInfo', { code: 0, msg: '图片不合规' }, { times: 1 })
  for (const kept of [false, true]) {
    await app.tap('头像')
    app.picks(await photo())
    await app.tap('相册')
    if (!kept) await app.sees('图片不合规')
    await expect.poll(() => avatar()?.includes('/uploads/')).toBe(kept)
    await app.misses('拍照')
  }

  await app.tap('昵称')
  await app.tap('清空')
  await app.tap('保存')
  await app.sees('昵称为1-20个字')
  await app.type('请输入内容', '满&满')
  await app.tap('保存')
  await app.isAt('otherPages/pages/setting/personal')
  await app.sees('满&满')
  await app.back()
  await app.isAt(settings)
  await app.tap('满&满')

  const before = avatar()
  const { upload } = device.files
  const [asked, allowed] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  vi.spyOn(device.files, 'upload').mockImplementation(async (picture) => {
    asked.resolve()
    await allowed.promise
    return upload(picture)
  })
  await app.tap('头像')
  app.picks(await photo())
  await app.tap('相册')
  await asked.promise
  await app.back()
  allowed.resolve()
  await expect.poll(avatar).not.toBe(before)
  expect(app.path).toBe(settings)
})

test('the card settings need a real name, whose number reaches no history entry', async () => {
  const unverified = await openApp({ at: settings, stored: { token: 'token-achu' } })
  await unverified.sees('阿初')
  await unverified.tap('会员卡设置')
  await unverified.tap('去认证')
  await unverified.isAt('otherPages/pages/setting/realAuthentication')
  expect(unverified.query).toEqual({ data: { cardImg: '选填' } })

  const app = await openApp({ at: settings, signedIn: true })
  await app.tap('已认证')
  await expect.poll(() => location.hash).toBe('#/otherPages/pages/setting/realAuthentication-info')
  expect(JSON.stringify(app.query)).toContain('330106199405212048')
  expect(JSON.stringify(history.state)).not.toContain('330106')
})

test('the push switch ends where the phone’s settings stand, and the server is told', async () => {
  const app = await openApp({
    at: 'otherPages/pages/setting/message',
    signedIn: true,
    phone: { refused: ['notifications'] },
  })
  const toggle = () => document.querySelector<HTMLElement>('[role=switch]')!
  const told = async () => (await app.world.calls('notice/setNoticeConfig')).map(({ is_notice }) => is_notice)
  await expect.poll(told).toEqual(['0'])

  toggle().click()
  await app.tap('关闭')
  await expect.poll(() => toggle().ariaChecked).toBe('false')

  for (const allowed of [false, true]) {
    toggle().click()
    await app.sees('通知权限开启提醒')
    await app.tap('去设置')
    device.permission = { ...device.permission, ask: async () => allowed }
    await app.tap('返回 Lumiq')
    await expect.poll(told).toEqual(allowed ? ['0', '0', '1'] : ['0', '0'])
    expect(toggle().ariaChecked).toBe(String(allowed))
  }
})

test('feedback is checked, goes out with its photos once, and can be sent again after a failure', async () => {
  const app = await openApp({ at: 'otherPages/pages/setting/feedback', signedIn: true })
  await app.type('请填写10个字以上', '只有九个字的描述啊')
  await app.tap('提交')
  await app.sees('请填写不少于10个字的问题描述')
  await app.type('请填写10个字以上', '正好十个字的描述啊啊')
  await app.type('选填，便于我们与您联系', '12345')
  await app.tap('提交')
  await app.sees('请填写正确的联系电话')

  app.picks(await photo(), await photo())
  await app.tap('上传照片')
  await app.sees('2/4')
  app.picks(...(await Promise.all([1, 2, 3, 4].map(() => photo()))))
  await app.tap('上传照片')
  await app.sees('已保留前4张')
  await app.tap('删除照片1')
  await app.tap('删除照片1')
  await app.world.answer('file/formImage', { code: 0 }, { times: 1 })
  await app.tap('提交')
  await app.sees('上传失败')
  await signInAgain(app, () => app.tap('提交'))
  const submit = await app.sees('提交')
  submit.click()
  submit.click()
  await app.sees('提交成功')
  const sent = await app.world.calls('user/userFeedback')
  expect(sent).toMatchObject([{ question_txt: '正好十个字的描述啊啊', contact_number: '' }])
  expect(JSON.parse(sent[0]!.img_list!)).toEqual(Array(2).fill(expect.stringContaining('/uploads/')))
})

test('an update downloads behind its dialog, and can be cancelled', async () => {
  let task: Parameters<Device['app']['installUpdate']>[1] | undefined
  let end: (outcome: Outcome) => void
  const installUpdate: Device['app']['installUpdate'] = (_, given) => {
    task = given
    return new Promise((resolve) => (end = resolve))
  }
  const app = await openApp({ at: about, device: { app: { installUpdate } } })
  await app.tap('新版本')
  await app.tap('立即安装')
  await app.tap('转后台更新')
  await app.misses('正在更新中')
  task!.onProgress(0.509)
  await app.tap('新版本')
  await app.sees('50%')
  await app.tap('取消下载')
  expect(task!.signal.aborted).toBe(true)

  await app.misses('立即安装')
  await app.tap('新版本')
  await app.tap('立即安装')
  end!({ ok: false, reason: 'failed' })
  await app.sees('更新失败！！！')
  await app.misses('正在更新中')
})

test.each([
  ['android', 'https://evil.example/lumiq.apk', '下载失败，请稍后重试'],
  ['ios', 'https://apps.apple.com.evil.example/app', '更新失败！！！'],
  ['ios', 'https://apps.apple.com/cn/app/id1', ''],
] as const)('on %s an update from %s', async (platform, download, refusal) => {
  const open = vi.fn(async () => done)
  const data = { android: { version: '9.0.1', download }, ios: { version: '9.0.2', download } }
  const app = await openApp({
    at: about,
    phone: { platform },
    answers: { 'index/appConfig': { data } },
    device: { app: { installUpdate: open }, open: { app: open } },
  })
  await app.tap('新版本')
  await app.sees(`发现新版本V${data[platform].version}`)
  await app.tap('立即安装')
  if (refusal) await app.sees(refusal)
  expect(open.mock.calls).toEqual(refusal ? [] : [[{ scheme: download }]])
})

test('no new version is claimed while the released one is unknown', async () => {
  const app = await openApp({
    at: settings,
    signedIn: true,
    answers: { 'index/appConfig': { code: 0, msg: '配置缺失' } },
  })
  await app.sees('配置缺失')
  await app.misses('新版本')
})
