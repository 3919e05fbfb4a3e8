/*
 * Opens the two promotion pages with chance and the mini-program launcher replaced, so that the
 * prize and the launch arguments are known beforehand.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { feedback } from '../../ui/feedback'

test('two quick taps make one draw, and the wheel stops on what is announced', async () => {
  const app = await openApp({ at: 'page_other/pages/lottery/index' })
  await app.tap('好的，知道了')
  // Has to be fixed before the clicks; with 0.2 the draw gives 一等奖, which is looked for below.
  const random = vi.spyOn(Math, 'random').mockReturnValue(0.2)
  onTestFinished(() => random.mockRestore())
  const button = await app.sees('抽奖')
  button.click()
  button.click()
  await expect.poll(() => app.find('恭喜您，获得 一等奖 ！')).toBeTruthy()
  expect(feedback.questions).toHaveLength(1)
  const prize = app.find('一等奖')!
  // The turns of the prize and its parent must cancel out: 60 and 300 degrees, for instance, make
  // 360, remainder 0.
  expect((parseFloat(prize.style.rotate) + parseFloat(prize.parentElement!.style.rotate)) % 360).toBe(0)
})

test('the red-envelope guide opens the mini program of the settings', async () => {
  const launchMiniProgram = vi.fn(async () => ({ ok: true as const, value: '' }))
  const app = await openApp({ at: 'page_other/pages/strategy/index', device: { wechat: { launchMiniProgram } } })
  await app.sees('三步领到红包')
  await app.tap('领取红包')
  expect(launchMiniProgram).toHaveBeenCalledWith({ id: 'gh_envelope', path: '/pages/index/index', type: 0 })
})
