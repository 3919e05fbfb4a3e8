/*
 * Checks what `skipApp` hands to the device for a kind and system, what it offers when the app
 * doesn't open, and whether it then counts the link as opened. A second table checks the device's
 * own refusals. Device, feedback and settings are shared between tests, so each run replaces them
 * and the hook puts them back.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { takeSettings } from '../../base/config'
import { device, resetDevice, type SystemInfo } from '../../device'
import { feedback, resetFeedback } from '../../ui/feedback'
import { skipApp } from './skipApp'

/**
 * The second `//` in the query shows that only the first scheme is cut off.
 */
const link = 'https://s.example.com/a?to=https://b'
const rest = 's.example.com/a?to=https://b'
const jd = `openApp.jdMobile://virtual?params=%7B%22category%22:%22jump%22,%22des%22:%22getCoupon%22,%22url%22:%22${rest}%22%7D`

afterEach(() => {
  resetDevice()
  resetFeedback()
  takeSettings()
})

// The columns are kind, system, expected address, expected package and expected web page. An
// undefined page means that none is offered. Kind 4 has the link itself as its page, the one case
// here that answers true.
test.each<[number, SystemInfo['platform'], string, string | undefined, string | undefined]>([
  [1, 'android', `pinduoduo://${rest}`, 'com.xunmeng.pinduoduo', 'https://pdd/%E4%B8%8B'],
  [2, 'ios', jd, undefined, 'https://jd/'],
  [3, 'android', link, 'com.taobao.taobao', 'https://taobao/'],
  [3, 'ios', `taobao://${rest}`, undefined, 'https://taobao/'],
  [4, 'android', `suning://${link}`, 'com.suning.mobile.ebuy', link],
  [6, 'ios', `vipshop://${rest}`, undefined, 'https://vip/'],
  [8, 'ios', link, 'meituan://', undefined],
  [9, 'ios', link, 'com.ss.android.ugc.aweme', 'https://own/'],
])('kind %i on %s tries the app, then offers its web page', async (kind, platform, scheme, name, page) => {
  const app = vi.fn(async () => ({ ok: false, reason: 'notInstalled' }) as const)
  const browser = vi.fn()
  resetDevice({ system: () => ({ platform }) as SystemInfo, open: { app, browser } })
  const channelPages = { pdd: 'https://pdd/下', jd: 'https://jd/', taobao: 'https://taobao/', vip: 'https://vip/' }
  takeSettings({ channelPages, logs: false })

  // Not awaited yet, because it settles only after the choice below is answered.
  const opened = skipApp(link, kind, 'https://own/')
  await expect.poll(() => feedback.choices).toHaveLength(1)
  expect(app.mock.calls).toEqual([[{ scheme, package: name }]])
  expect(browser).not.toHaveBeenCalled()
  // 0 picks the offered page; undefined picks nothing, and the browser must then stay unused.
  feedback.choices.shift()!.answer(page ? 0 : undefined)
  // A page that offers the app doesn't carry the link.
  expect(await opened).toBe(page === link)
  expect(browser.mock.calls).toEqual(page ? [[page]] : [])
})

// Capitals, a leading space and a tab inside the scheme must not get past the refusal.
test.each(['javascript:alert(1)', ' JavaScript:alert(1)', 'java\tscript:1', 'intent://x#Intent;end', 'file:///x'])(
  'the device opens no %j',
  async (scheme) => expect(await device.open.app({ scheme })).toEqual({ ok: false, reason: 'refused' }),
)
