/*
 * Keeps the fields of an application form, works out their faults and sends the form. Faults
 * follow the fields at once but show only for visited ones, and `validate` visits them all. `send`
 * doesn't check anything itself, so `validate` has to come first.
 */
import { computed, reactive, ref } from 'vue'
import type { Level } from '../../domain/place/regions'
import { usePage, useTimers } from '../../engine/page'
import { neverTwice, type Change } from '../../platform/change'
import { toast } from '../../ui/feedback'
import { mobileReg } from '../../ui/patterns'
import { forGood, useBusy } from '../../ui/useBusy'
import type { Applicant } from './api'

const fields = ['name', 'mobile', 'region', 'address'] as const
type FieldName = (typeof fields)[number]

/** Who applies, and the sending of their form; `ApplicantFields` draws it. */
export function useApplication<More extends object>(
  request: (data: Applicant & More) => Promise<Change>,
  { needsRegion }: { needsRegion: boolean },
) {
  const form = reactive({ name: '', mobile: '', region: [] as Level[], address: '' })
  // Holds the names, not the ids: 浙江省 and 杭州市 give 浙江省杭州市.
  const regionCode = computed(() => form.region.map(({ label }) => label).join(''))

  // Each entry is a message, or `false` when the field is fine.
  const faults = computed(() => ({
    name: !form.name.trim() && '请输入姓名',
    mobile: form.mobile ? !mobileReg.test(form.mobile) && '手机号码不正确' : '请输入手机号',
    region: needsRegion && !form.region.length && '请选择地区',
    address: !form.address.trim() && '请输入详细地址',
  }))
  /** A field says what is wrong with it once the user has been there. */
  const visited = reactive(new Set<FieldName>())
  const visit = (field: FieldName) => void visited.add(field)
  const faultOf = (field: FieldName) => (visited.has(field) && faults.value[field]) || ''

  /** How often `validate` has said no. */
  const refusals = ref(0)
  // Counts faults in unvisited fields too, so it can be false while no message shows.
  const valid = computed(() => !fields.some((field) => faults.value[field]))
  function validate(): boolean {
    fields.forEach(visit)
    // A count rather than a flag, so a second refusal in a row is still a change that can be
    // watched.
    if (!valid.value) refusals.value++
    return valid.value
  }

  function applicant(): Applicant {
    // Ids are filled up to six digits: "33" becomes "330000" and "3301" becomes "330100". Levels
    // not chosen stay empty.
    const [province_id = '', city_id = '', district_id = ''] = form.region.map(({ value }) => value.padEnd(6, '0'))
    const region = { province_id, city_id, district_id, regionCode: regionCode.value }
    return { name: form.name.trim(), mobile: form.mobile, ...region, address: form.address.trim() }
  }

  const { leave } = usePage()
  const { leaveAfter } = useTimers()
  const { busy, once } = useBusy({ rest: 2000 })
  // Made once per form, outside `send`, so that repeated sends share it.
  const sendOnce = neverTwice(request)
  const send = (more: More) =>
    once(async () => {
      const sent = await sendOnce({ ...applicant(), ...more })
      if (sent.is !== 'unknown') toast(sent.msg)
      // Without `forGood` the form can be sent again after a failure.
      if (sent.is !== 'done') return
      leaveAfter(1000, leave)
      return forGood
    })

  return reactive({ form, needsRegion, regionCode, visit, faultOf, refusals, valid, validate, busy, send })
}

/**
 * `send` is left out because its parameter depends on `More`, which `ReturnType` would widen to
 * `object`.
 */
export type Application = Omit<ReturnType<typeof useApplication>, 'send'>
