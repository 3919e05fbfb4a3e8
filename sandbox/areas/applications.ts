/*
 * Offers two forms, a holiday booking and a delivery application, and collects what is sent in.
 * The select endpoints give the choices. The submit endpoints check what is special to their form,
 * then leave the common checks and the storing to `take`. The action at the end lists the result.
 */
import { poster } from '../draw/pictures'
import { defineArea, fail, ok, records, type Call } from '../kit'
import { regionAt } from '../records/addresses'

const applications = records<Record<string, string>[]>(() => [])

/**
 * The place in this list is the value that the form gets, counted from 1, so a new package belongs
 * at the end.
 */
const packages = [
  ['春茶礼盒', 'tea', 'teapot', '168.00'],
  ['时令鲜果', 'peach', 'cherries', '99.90'],
  ['粮油套装', 'cream', 'sheaf-of-rice', '50.00'],
] as const
/**
 * The keys are both the values offered and the test for what `FormData/twoForm` accepts.
 */
const models = { LQ: '轻骑款', TQ: '通勤款', CX: '长续航款', QZ: '亲子款' }

/** One application of a kind for each mobile number. */
function take(form: string, { world, data }: Call, msg: string) {
  if (!data.name || !data.address || !/^1\d{10}$/.test(data.mobile ?? '')) return fail('请填写完整信息')
  // The region is checked only where a city is sent. Its district is looked up first if there is
  // one, and must lie in that city.
  if (data.city_id && regionAt(data.district_id || data.city_id)?.city_id !== data.city_id) return fail('所在地区有误')
  if (applications(world).some((one) => one.form === form && one.mobile === data.mobile))
    return fail('该手机号已提交过申请')
  // Keeps all the fields sent. The `form` beside them lets one number apply once for each of the
  // two forms.
  applications(world).push({ form, ...data })
  return ok({}, msg)
}

export default defineArea({
  title: '预约与申请',

  api: {
    'FormData/oneFormSelect': ({ world }) =>
      ok({
        banner: poster(world, {
          size: [750, 320],
          tone: 'gold',
          title: '节日福利预约',
          subtitle: '选好套餐 送货到家',
          things: ['wrapped-gift', 'delivery-truck'],
        }),
        type_list: ['个人', '单位'].map((label, value) => ({ value, label })),
        meal_list: packages.map(([title, tone, thing, price], at) => ({
          value: at + 1,
          images: poster(world, { size: [260, 160], tone, title, things: [thing] }),
          price,
          num: 1,
        })),
      }),
    'FormData/twoFormSelect': () => ok(Object.entries(models).map(([value, label]) => ({ value, label }))),
    'FormData/oneForm': (call) =>
      call.data.meal?.startsWith('[{') ? take('活动预约', call, '预约成功') : fail('请选择套餐'),
    'FormData/twoForm': (call) =>
      call.data.images && (call.data.model_number ?? '') in models
        ? take('配送申请', call, '申请已提交')
        : fail('请填写完整信息'),
  },

  actions: {
    applications: {
      title: '收到的申请',
      live: true,
      run: (world) => applications(world).map(({ form, name, mobile }) => `${form} ${name} ${mobile}`),
    },
  },
})
