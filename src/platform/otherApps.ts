import { device, type Outcome } from '../device'
import { engine } from '../engine/stack'
import { choose } from '../ui/feedback'
import { toCopy } from './clipboard'

/*
 * Ways out to the phone's other apps. A browser can't look whether one is there, and opens one thing for each tap. So
 * where an app doesn't come the user is told, and whatever takes its place has a tap of its own.
 */

interface Instead {
  label: string
  go(): Promise<Outcome | void>
}

/** Answers with what has opened in the end; with nothing where nothing has. */
export async function openOr(
  open: () => Promise<Outcome>,
  failure: string,
  instead?: Instead,
): Promise<'app' | 'instead' | undefined> {
  const from = engine.top
  const app = await open()
  if (app.ok) return 'app'
  if (app.reason === 'cancelled' || engine.top !== from) return undefined

  const ways = [...(instead ? [instead.label] : []), '再试一次']
  const chosen = await choose({ title: failure, items: ways })
  if (chosen === undefined) return undefined
  if (chosen === ways.length - 1) return openOr(open, failure, instead)
  return (await instead!.go())?.ok === false ? undefined : 'instead'
}

/** Dials the first number in a text. */
export const dial = (text: string) =>
  openOr(() => device.call(text), '没能打开电话', {
    label: '复制号码',
    go: () => toCopy(text.replace(/^tel:/, ''), '号码'),
  })

/** Shows a place in the phone's own map. */
export const openMap = (place: Parameters<typeof device.place.openMap>[0]) =>
  openOr(() => device.place.openMap(place), '没能打开地图', {
    label: '复制地址',
    go: () => toCopy(place.address || place.name, '地址'),
  })
