import { defineComponent, h, ref, useTemplateRef, type Component } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as browser, userEvent } from 'vitest/browser'
import { openApp } from '../../tests/app'
import { device } from '../device'
import { navigateBack, navigateTo, setInFront } from '../engine/stack'
import BottomBar from './BottomBar.vue'
import { ask } from './feedback'
import Group from './Group.vue'
import Modal from './Modal.vue'
import PlayVideo from './PlayVideo.vue'
import Popup from './Popup.vue'
import { forGood, useBusy } from './useBusy'
import { useCountdown } from './useCountdown'

const path = 'otherPages/pages/testUrl/webViewUrl'
const openPage = async (page: Component) => {
  const app = await openApp({ pages: { [path]: page } })
  navigateTo(path)
  await app.isAt(path)
  return app
}

test('the back control closes the popup on top, then the page; one below another page stays open', async () => {
  const outer = ref(false)
  const inner = ref(false)
  const Page = defineComponent(() => () => [
    h('button', { onClick: () => (outer.value = true) }, '规格'),
    h(Popup, { show: outer.value, 'onUpdate:show': (show) => (outer.value = show), title: '选择规格' }, () => [
      h('button', { onClick: () => (inner.value = true) }, '说明'),
      h(Popup, { show: inner.value, 'onUpdate:show': (show) => (inner.value = show) }, () => '一份两只'),
    ]),
  ])
  const app = await openPage(Page)
  await app.tap('规格')
  await app.tap('说明')
  await app.sees('一份两只')
  await app.back()
  await app.misses('一份两只')
  await app.sees('选择规格')

  navigateTo('otherPages/pages/testUrl/MiniProgram')
  await app.misses('选择规格')
  await app.back()
  await app.isAt(path)
  await app.sees('选择规格')
  await app.back()
  await app.misses('选择规格')
  expect(app.path).toBe(path)
  await app.back()
  await app.isAt('pages/index/index')
})

test('a row that a tap opens is opened by keyboard, and the button in it keeps its own taps', async () => {
  const [open, buy] = [vi.fn<() => void>(), vi.fn<(event: Event) => void>((event) => event.stopPropagation())]
  const app = await openPage(() => h(Group, { onClick: open }, () => ['龙井', h('button', { onClick: buy }, '购买')]))
  ;(await app.sees('返回')).focus()
  await userEvent.keyboard('{Tab}{Enter}')
  expect([open.mock.calls.length, buy.mock.calls.length]).toEqual([1, 0])
  await userEvent.keyboard('{Tab}{Enter}')
  expect([open.mock.calls.length, buy.mock.calls.length]).toEqual([1, 1])
})

test('a question is covered with its page and forgotten when it is left; the scanner closes', async () => {
  const app = await openPage(() => '会员卡')
  const other = 'otherPages/pages/testUrl/MiniProgram'
  const answered = vi.fn<() => void>()
  void ask({ content: '确认删除吗?' }).then(answered)
  await app.sees('确认删除吗?')
  navigateTo(other)
  await app.misses('确认删除吗?')
  await app.back()
  await app.sees('确认删除吗?')
  navigateBack()
  await app.misses('确认删除吗?')
  expect(answered).not.toHaveBeenCalled()

  const scanned = device.scan({ album: true })
  await app.sees('相册')
  navigateTo(other)
  expect(await scanned).toMatchObject({ reason: 'cancelled' })
})

test('a double tap on a popup that goes at once presses nothing below it', async () => {
  const show = ref(true)
  const below = vi.fn<() => void>()
  const app = await openPage(
    defineComponent(() => () => [
      h('button', { style: 'width: 100%; height: 100%', onClick: below }, '提交'),
      h(Popup, { show: show.value }, () => h('button', { onClick: () => (show.value = false) }, '确定')),
    ]),
  )
  await userEvent.dblClick(await app.sees('确定'))
  await app.tap('提交')
  expect(below).toHaveBeenCalledOnce()
})

test('a locked popup leaves the back control to the page', async () => {
  const app = await openPage(defineComponent(() => () => h(Popup, { show: true, locked: true }, () => '必须看完')))
  const popup = (await app.sees('必须看完')).closest<HTMLElement>('.popup')!
  popup.click()
  await app.sees('必须看完')
  await app.back()
  await app.isAt('pages/index/index')
})

test('a modal tells its answer, and nothing for a tap outside', async () => {
  const answers: string[] = []
  const Page = defineComponent({
    setup: () => ({ modal: useTemplateRef<InstanceType<typeof Modal>>('modal') }),
    render() {
      return [
        h('button', { onClick: () => this.modal?.open() }, '提交'),
        h(Modal, {
          ref: 'modal',
          content: '确认提交吗?',
          onCancel: () => answers.push('cancel'),
          onConfirm: () => answers.push('confirm'),
        }),
      ]
    },
  })
  const app = await openPage(Page)
  for (const button of ['取消', '确定']) {
    await app.tap('提交')
    await app.tap(button)
    await app.misses('确认提交吗?')
  }
  await app.tap('提交')
  ;(await app.sees('确认提交吗?')).closest<HTMLElement>('.popup')!.click()
  await app.misses('确认提交吗?')
  expect(answers).toEqual(['cancel', 'confirm'])
})

test('a tap beside a question says no, unless it has to be answered', async () => {
  const app = await openApp()
  const beside = () => document.querySelector<HTMLElement>('.questions')!.click()
  const answer = ask({ content: '确认取消订单吗?' })
  await app.sees('确认取消订单吗?')
  beside()
  expect(await answer).toBe(false)
  for (const question of [{ stays: true }, { cancelText: '再想想' }]) {
    void ask({ content: '注销账户吗?', ...question })
    await app.sees('注销账户吗?')
    beside()
    await app.tap('确定')
  }
})

test('a question takes the focus, and Escape says no', async () => {
  const app = await openApp()
  const answer = ask({ content: '确认取消订单吗?' })
  await app.sees('确认取消订单吗?')
  await expect.poll(() => document.activeElement?.role).toBe('alertdialog')
  await userEvent.keyboard('{Escape}')
  expect(await answer).toBe(false)
})

test('a step runs once until it is answered or broken off', async () => {
  const { busy, once } = useBusy()
  let answer: (result?: unknown) => void = () => {}
  const pay = vi.fn<() => Promise<unknown>>(() => new Promise((resolve) => (answer = resolve)))
  const tap = () => once(pay)
  const first = tap()
  await tap()
  expect([pay.mock.calls.length, busy.value]).toEqual([1, true])
  answer()
  await first
  pay.mockRejectedValueOnce(new Error('lost'))
  await expect(tap()).rejects.toThrow('lost')
  expect(busy.value).toBe(false)
  const last = tap()
  answer(forGood)
  await last
  await tap()
  expect(pay).toHaveBeenCalledTimes(3)
})

test('a countdown follows the clock down to zero', async () => {
  const end = ref<number>()
  const Page = defineComponent(() => {
    const left = useCountdown(end)
    return () => h('p', `剩${left.value}秒`)
  })
  const app = await openPage(Page)
  await app.sees('剩0秒')
  const start = Date.now()
  const clock = vi.spyOn(Date, 'now').mockReturnValue(start)
  end.value = start / 1000 + 3600
  await app.sees('剩3600秒')

  // The phone sleeps, and the timers with it.
  clock.mockReturnValue(start + 3_599_700)
  setInFront(false)
  setInFront(true)
  await app.sees('剩1秒')
  clock.mockReturnValue(start + 3_600_000)
  await app.sees('剩0秒')
  clock.mockRestore()
})

test('a tap on the line of a video goes to that second', async () => {
  const app = await openPage(defineComponent(() => () => h(PlayVideo, { src: '' })))
  const player = (await app.sees('播放视频')).parentElement!
  const video = player.querySelector('video')!
  Object.defineProperty(video, 'duration', { value: 61 })
  const line = player.querySelector('.line')!
  line.dispatchEvent(new MouseEvent('click', { clientX: line.getBoundingClientRect().width / 2 }))
  expect(video.currentTime).toBe(31)
})

test("the phone's keyboard leaves the field in sight, above the page's buttons", async () => {
  const lines = Array.from({ length: 20 }, (_, n) => h('p', { style: 'height: 60px' }, `第${n + 1}行`))
  const app = await openPage(
    defineComponent(() => () => [lines, h('input', { placeholder: '联系电话' }), lines, h(BottomBar, () => '提交')]),
  )
  const field = await app.sees('联系电话')
  field.scrollIntoView({ block: 'end' })
  await userEvent.click(field)
  await browser.viewport(390, 460)
  try {
    const isSeen = () => {
      const { x, y, bottom } = field.getBoundingClientRect()
      return [y, bottom - 1].every((edge) => document.elementFromPoint(x + 5, edge) === field)
    }
    await expect.poll(isSeen).toBe(true)
  } finally {
    await browser.viewport(390, 844)
  }
})

test('an iPhone fills its screen with the video itself', async () => {
  const app = await openPage(defineComponent(() => () => h(PlayVideo, { src: '' })))
  await app.sees('播放视频')
  const webkitEnterFullscreen = vi.fn<() => void>()
  Object.assign(document.querySelector('video')!, { requestFullscreen: undefined, webkitEnterFullscreen })
  await app.tap('全屏')
  expect(webkitEnterFullscreen).toHaveBeenCalledOnce()
})
