import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openApp } from '../../tests/app'
import { device, resetDevice, type SocketEvents } from '../device'
import { navigateBack, navigateTo, setInFront } from '../engine/stack'
import { useAppStore } from './socketStatus'
import { session } from './session'
import { SocketClient } from './socket'
import { useTill } from '../domain/counter/till'

/** Connections that a test opens, breaks and reads by hand. */
let lines: { url: string; events: SocketEvents; sent: string[]; closed: boolean }[]

beforeEach(() => {
  lines = []
  setActivePinia(createPinia())
  localStorage.clear()
  resetDevice({
    socket(url, events) {
      const line = { url, events, sent: [] as string[], closed: false }
      lines.push(line)
      return { send: (text) => line.sent.push(text), close: () => (line.closed = true) }
    },
  })
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  resetDevice()
})

test('keeps one connection for the signed-in user, with a heartbeat', () => {
  const client = new SocketClient(3000, 'wss://till')
  client.init()
  expect(lines).toHaveLength(0)

  session.socketKey = 'a'
  client.init()
  client.init()
  expect(lines.map((line) => line.url)).toEqual(['wss://till?socket_key=a'])
  lines[0]!.events.open()
  expect(useAppStore().socketStatus).toBe(true)
  vi.advanceTimersByTime(6000)
  expect(lines[0]!.sent).toEqual(['heartbeat', 'heartbeat'])

  session.socketKey = 'b'
  client.init()
  expect(lines[0]!.closed).toBe(true)
  expect(lines[1]!.url).toContain('socket_key=b')
  lines[1]!.events.open()
  lines[0]!.events.close()
  expect(useAppStore().socketStatus).toBe(true)
})

test('tries five times to come back, then waits to be asked', () => {
  session.socketKey = 'a'
  const client = new SocketClient()
  const gaveUp = vi.fn()
  client.addEventListener('connectError', gaveUp)
  client.init()
  lines[0]!.events.open()
  lines[0]!.events.close()
  expect(useAppStore().socketStatus).toBe(false)
  for (let attempt = 1; attempt <= 5; attempt++) {
    vi.advanceTimersByTime(4999)
    expect(lines).toHaveLength(attempt)
    vi.advanceTimersByTime(1)
    lines[attempt]!.events.close()
  }
  vi.advanceTimersByTime(60_000)
  expect(lines).toHaveLength(6)
  expect(gaveUp).toHaveBeenCalledOnce()

  client.init()
  expect(lines).toHaveLength(7)
})

test('tries on while a page hears its till, with ever longer pauses', () => {
  session.socketKey = 'a'
  const client = new SocketClient()
  const stop = client.listen(() => undefined)
  client.init()
  for (const seconds of [5, 5, 5, 5, 5, 5, 10, 15, 20, 25, 30, 30]) {
    const attempts = lines.length
    lines.at(-1)!.events.close()
    vi.advanceTimersByTime(seconds * 1000 - 1)
    expect(lines).toHaveLength(attempts)
    vi.advanceTimersByTime(1)
    expect(lines).toHaveLength(attempts + 1)
  }
  stop()
  const attempts = lines.length
  lines.at(-1)!.events.close()
  vi.advanceTimersByTime(60_000)
  expect(lines).toHaveLength(attempts)
})

test('stays closed once the key is gone', () => {
  session.socketKey = 'a'
  const client = new SocketClient()
  client.init()
  lines[0]!.events.open()
  session.socketKey = ''
  client.close()
  lines[0]!.events.close()
  vi.advanceTimersByTime(60_000)
  expect(lines).toHaveLength(1)
})

test("a connection that may have died in the phone's sleep gives way to a new one", async () => {
  vi.useRealTimers()
  const tellFront: ((inFront: boolean) => void)[] = []
  const onFront = (tell: (inFront: boolean) => void) => (tellFront.push(tell), () => undefined)
  await openApp({ signedIn: true, device: { socket: device.socket, app: { onFront } } })
  await expect.poll(() => lines).toHaveLength(1)
  lines[0]!.events.open()

  const begin = Date.now()
  const clock = vi.spyOn(Date, 'now')
  onTestFinished(() => clock.mockRestore())
  for (const [minutes, connections] of [
    [0.5, 1],
    [30, 2],
  ] as const) {
    clock.mockReturnValue(begin)
    tellFront.forEach((tell) => tell(false))
    clock.mockReturnValue(begin + minutes * 60_000)
    tellFront.forEach((tell) => tell(true))
    expect(lines).toHaveLength(connections)
  }
  expect(lines[0]!.closed).toBe(true)
})

test("a message's code is a number, however it was written", () => {
  session.socketKey = 'a'
  const client = new SocketClient()
  const heard = vi.fn()
  client.addEventListener('callbackFn', heard)
  client.init()
  for (const frame of ['pong', 'null', '{"code":"200","data":{"id":1}}']) lines[0]!.events.message(frame)
  expect(heard.mock.calls).toMatchObject([[{ detail: { code: 200, data: { id: 1 } } }]])
})

test('a waiting page hears its till, also after the connection was lost', async () => {
  vi.useRealTimers()
  const heard: unknown[] = []
  const path = 'packagePageA/pages/my/coupon/coupon-detail'
  const WaitingPage = defineComponent(() => {
    useTill({ coupon_scan_code: (used) => heard.push(used.coupon_code) }).ask('coupon_scan_code')
    return () => h('p', '请出示券码')
  })
  const app = await openApp({ signedIn: true, pages: { [path]: WaitingPage } })
  navigateTo(path, { couponData: { id: 1, name: '', couponStatus: 2, couponType: 2 } })
  const connected = (open = true) => expect.poll(() => useAppStore().socketStatus).toBe(open)
  const scan = (coupon_code: string, type = 'coupon_scan_code') =>
    app.world.act('tillScan', { type, data: { coupon_code } })

  await connected()
  await scan('1')
  await scan('2', 'voucher_scan_code')
  await expect.poll(() => heard).toEqual(['1'])
  await expect
    .poll(async () => (await app.world.calls('socket')).map(({ text }) => text))
    .toContain('{"platform":"user","request":{"type":"coupon_scan_code"},"client":4}')

  await app.world.act('dropSockets')
  await connected(false)
  // The app comes back from another one.
  setInFront(false)
  setInFront(true)
  await connected()
  await scan('3')
  await expect.poll(() => heard).toEqual(['1', '3'])

  navigateBack()
  await app.isAt('pages/index/index')
  await scan('4')
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(heard).toEqual(['1', '3'])
})
