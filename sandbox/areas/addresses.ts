/*
 * Keeps a person's delivery addresses and serves the tree of regions to choose from. `meant` looks
 * up the address that a request names, and the handlers for one address refuse when it finds none.
 * Adding and updating both go through `save`, which checks everything before it changes anything.
 */
import { defineArea, fail, ok, orNone, records, type Answer, type Call } from '../kit'
import { addresses, addressesOf, addressOf, regionAt, type AddressRecord } from '../records/addresses'
import { provinces } from '../records/cities'

/**
 * Counts additions and is not lowered by a deletion, so an id is not given out twice: the first
 * address added gets 601, the next 602.
 */
const added = records(() => ({ count: 0 }))
const unknown = () => fail('地址不存在')
/**
 * A missing, zero or non-numeric id names no address.
 */
const meant = ({ world, person, data }: Call) => (Number(data.id) ? addressOf(world, person!, data.id) : undefined)

function save({ world, person, data }: Call, known?: AddressRecord): Answer {
  const { contact = '', telephone = '', address = '', longitude = '', latitude = '' } = data
  const region = regionAt(data.district_id || data.city_id || '')
  if (!contact || !address || !/^1\d{10}$/.test(telephone)) return fail('收货信息不完整')
  // The region is looked up by its finest code, and its own parents must match the province and
  // city sent, so a district of another city is refused.
  if (!region || region.province_id !== data.province_id || region.city_id !== data.city_id) return fail('所在地区有误')
  const is_default = data.is_default === '1' ? 1 : 0
  // Keeps one default at most. On an update this also clears the address being edited, which gets
  // its 1 back from `fields` below.
  if (is_default) for (const other of addressesOf(world, person!)) other.is_default = 0
  const fields = { contact, telephone, address, longitude, latitude, is_default, ...region } as const
  if (known) Object.assign(known, fields)
  else addresses(world).push({ id: 601 + added(world).count++, person: person!.id, ...fields })
  return ok({}, known ? '修改成功' : '添加成功')
}

export default defineArea({
  title: '收货地址',

  api: {
    region: () => ok({ province: provinces }),
  },

  signedInApi: {
    'useraddress/lists'({ world, person }) {
      const own = addressesOf(world, person!)
      return ok(orNone(own))
    },
    'useraddress/detail': (call) => (meant(call) ? ok(meant(call)) : unknown()),
    'useraddress/add': (call) => save(call),
    'useraddress/update': (call) => (meant(call) ? save(call, meant(call)) : unknown()),
    'useraddress/del'(call) {
      const all = addresses(call.world)
      const gone = meant(call)
      if (!gone) return unknown()
      all.splice(all.indexOf(gone), 1)
      return ok({}, '删除成功')
    },
  },
})
