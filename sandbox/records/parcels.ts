import { clockText, now } from './money'
import type { Order } from './orders'

/* Parcels follow from when they were sent: a trace appears once its time has come. */

export const couriers = [
  { name: '顺丰速运', prefix: 'SF', colour: '#333333' },
  { name: '中通快递', prefix: 'ZT', colour: '#1f6fe0' },
  { name: '圆通速递', prefix: 'YT', colour: '#6b2d90' },
  { name: '韵达快递', prefix: 'YD', colour: '#e8a800' },
  { name: '申通快递', prefix: 'ST', colour: '#f0701e' },
  { name: '邮政EMS', prefix: 'EM', colour: '#1c8a4d' },
]

const way: [hours: number, words: string][] = [
  [0, '快递员已揽收'],
  [3, '快件已到达【杭州萧山转运中心】'],
  [11, '快件已发往【杭州西湖文三营业点】'],
  [22, '快件正在派送中，请保持电话畅通'],
]

/** Pairs of time and words, the newest first. */
export function tracesOf(sent: number, received?: number): [string, string][] {
  const passed = way
    .map(([hours, words]) => ({ time: sent + hours * 3600, words }))
    .filter(({ time }) => time <= (received ?? now()))
  if (received) passed.push({ time: received, words: '快件已签收，感谢使用' })
  return passed.reverse().map(({ time, words }) => [clockText(time), words])
}

/** Each line travels alone; of an order that is partly sent, only the first. */
export const parcelsOf = ({ sentTime, doneTime, partlySent, lines }: Order) =>
  sentTime
    ? lines.slice(0, partlySent ? 1 : undefined).map((line, at) => {
        const { name, prefix } = couriers[at % 2]!
        return {
          line,
          courier: name,
          number: `${prefix}${314_159_260_000 + line.id * 7919}`,
          traces: tracesOf(sentTime, doneTime),
        }
      })
    : []
