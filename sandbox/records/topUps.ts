import { records, type World } from '../kit'
import { daysAgo, now } from './money'
import { bookPayable, stateOf, type Payable } from './payables'
import { people } from './people'

/* Orders of electricity and phone credit, in fen. */

export interface TopUp {
  payable: Payable
  face: number
  /** The electricity account, or the mobile number. */
  account: string
  /** The product's name. */
  name: string
  /** Of electricity. */
  grid?: { type: number; province: string; city: string; user_ext?: string }
  /** What the supplier has delivered, once it has reported. */
  arrived?: number
}

type NewTopUp = Omit<TopUp, 'payable'> & Pick<Payable, 'person' | 'cash'> & { more?: Partial<Payable> }

function make(world: World, { person, cash, more, ...topUp }: NewTopUp): TopUp {
  const from = topUp.grid ? 'electricityBill' : 'telephoneBill'
  return { ...topUp, payable: bookPayable(world, { from, person, cash, ...more }) }
}

/** The newest first. */
export const topUps = records<TopUp[]>((world) => {
  const grid = { type: 0, province: '浙江省', city: '杭州市' }
  const past = (days: number, yuan: number, arrived: number, fields: Pick<TopUp, 'account' | 'name' | 'grid'>) =>
    make(world, {
      ...fields,
      person: people(world)[0]!.id,
      face: yuan * 100,
      cash: yuan * 97,
      arrived: arrived * 100,
      more: { createTime: daysAgo(days), payTime: daysAgo(days), state: 'paid', way: 'wechat' },
    })
  return [
    past(9, 100, 100, { account: '13800000001', name: '移动话费100元' }),
    past(21, 200, 200, { account: '3301046628190', name: '200元', grid }),
    past(40, 200, 100, { account: '18600000321', name: '联通话费200元' }),
    past(52, 500, 300, { account: '3301046628190', name: '500元', grid }),
  ]
})

export function bookTopUp(world: World, fields: NewTopUp): TopUp {
  const all = topUps(world)
  all.unshift(make(world, fields))
  return all[0]!
}

export const topUpsOf = (world: World, person: number, from: string): TopUp[] =>
  topUps(world).filter(({ payable }) => payable.person === person && payable.from === from)

/** The supplier delivers by itself two minutes after the payment. */
export function stageOf({ payable, face, arrived }: TopUp) {
  const state = stateOf(payable)
  if (state !== 'paid') return state
  if (arrived === undefined) return now() - payable.payTime! < 120 ? 'charging' : 'done'
  return arrived < face ? 'partly' : 'done'
}

/** The part of the price that bought nothing. */
export const backOf = (topUp: TopUp): number =>
  topUp.payable.state === 'refunded'
    ? topUp.payable.cash
    : Math.round(topUp.payable.cash * (1 - (topUp.arrived ?? topUp.face) / topUp.face))
