import { expect, test } from 'vitest'
import { defineComponent, h, ref, watch } from 'vue'
import { openApp } from '../../tests/app'
import { holdBack } from '../../tests/holdBack'
import { isKnown, isPositive } from '../ui/format'
import Loaded from '../ui/Loaded.vue'
import { amount, flag, id, list, maybe, num, orZero, record, text, type Clean } from './clean'
import { myRequest } from './request'
import { session } from './session'
import { useLoad } from './useLoad'

const card = record({
  id,
  name: text,
  money: amount,
  kind: num,
  open: flag,
  tags: list(text),
  shop: maybe(record({ id })),
})

test('an untidy answer becomes a clean record', () => {
  expect(card({ id: 7, name: null, money: '1,073.69', kind: '2', open: '0', tags: {}, shop: [], more: 1 })).toEqual({
    id: '7',
    name: '',
    money: '1073.69',
    kind: 2,
    open: false,
    tags: [],
    shop: undefined,
    more: 1,
  })
})

test('a list from which an entry was removed comes with numbers, and is no less a list', () => {
  expect(list(text)({ '1': 'a', '3': null, '10': 'b' })).toEqual(['a', 'b'])
  expect(list(text)({ msg: 'a' })).toEqual([])
})

test.each([null, '', undefined, '待定', '1,07'])(
  'an amount of %j is no zero, and never looks as if nothing were due',
  (given) => {
    expect(amount(given)).toBe('--')
    expect([isPositive(amount(given)), isKnown(amount(given)), orZero(amount)(given)]).toEqual([
      true,
      false,
      given ? '--' : '0.00',
    ])
  },
)

const wanted = ref(1)
const CardPage = defineComponent(() => {
  const load = useLoad(() => myRequest({ url: `card/${wanted.value}`, as: card, loading: false }))
  watch(wanted, load.restart)
  return () => h(Loaded, { load }, { default: ({ data }: { data: Clean<typeof card> }) => h('p', data.name) })
})
const open = (answers: Record<string, object>) => {
  wanted.value = 1
  return openApp({ pages: { 'pages/index/index': CardPage }, answers })
}

test.each([
  [{ code: 0, msg: '卡已注销' }, '卡已注销'],
  [{ data: {} }, '请稍后重试'],
  [{ data: null }, '请稍后重试'],
])('%j is a failed load that can be tried again', async (answer, shown) => {
  const app = await open({ 'card/1': answer })
  await app.sees(shown)
  await app.world.answer('card/1', { data: { name: '金卡' } })
  await app.tap('重新加载')
  await app.sees('金卡')
})

test('what is refused for want of a sign-in comes after it, also where the refusal is the later one', async () => {
  const app = await open({ 'card/1': { data: { name: '银卡' } } })
  await app.world.answer('card/2', { code: 403 }, { delay: 300 })
  wanted.value = 2
  await expect.poll(() => app.world.calls('card/2')).toHaveLength(1)
  session.token = 'token-xiaoman'
  await app.world.answer('card/2', { data: { name: '金卡' } })
  await app.sees('金卡')
})

test('the newest answer wins', async () => {
  const app = await open({ 'card/1': { data: { name: '金卡' } }, 'card/3': { data: { name: '银卡' } } })
  await app.world.answer('card/2', { data: { name: '迟到的卡' } })
  const letThrough = holdBack('card/2')
  wanted.value = 2
  await letThrough.asked
  wanted.value = 3
  await app.sees('银卡')
  letThrough()
  await app.rests()
  await app.sees('银卡')
})
