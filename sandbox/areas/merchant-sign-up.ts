import { webPage } from '../draw/webPage'
import { defineArea, fail, ok, records } from '../kit'
import { proven } from '../records/sms'

const storeTypes = [
  { id: 1, type: 1, name: '本地门店' },
  { id: 2, type: 1, name: '连锁门店' },
  { id: 3, type: 2, name: '线上店铺' },
]

/** A line is the store type's code, a first-level category, and those below it. */
const categories = [
  '1 美食餐饮 杭帮菜 小吃快餐 火锅烧烤 咖啡茶饮 面包甜点',
  '1 休闲娱乐 运动健身 电影演出 亲子乐园',
  '1 生活服务 美容美发 洗衣家政 汽车养护',
  '1 酒店民宿 酒店 民宿客栈',
  '2 食品生鲜 水果蔬菜 茶叶冲饮 休闲零食',
  '2 居家生活 家纺 厨具 个护清洁',
].flatMap((line, at) => {
  const [type, name, ...below] = line.split(' ')
  const id = (at + 1) * 100
  return [{ id, pid: 0, type, name }, ...below.map((name, n) => ({ id: id + n + 1, pid: id, type, name }))]
})

/** Shop names by their owners' numbers. */
const merchants = records(() => new Map([['13800000002', '清河坊茶铺']]))

const taken = () => fail('该手机号已入驻成为商家，请更换手机号')

export default defineArea({
  title: '商家入驻',

  signedInApi: {
    'shopApply/checkShopAccount'({ world, data: { mobile } }) {
      if (!mobile) return fail('请先填写入驻手机号')
      return merchants(world).has(mobile) ? taken() : ok()
    },
    'shopApply/selectStoreType': () => ok(storeTypes),
    'shopApply/selectShopCategory': ({ data }) =>
      ok(categories.filter(({ pid, type }) => pid === Number(data.pid) && type === data.shop_type)),

    'shopApply/shopSettled'({ world, person, data: { mobile = '', name = '', shop_type, cid, cid_two } }) {
      // Any link can put a number into the form.
      if (mobile !== person!.mobile && !proven(world).has(mobile)) return fail('请先验证入驻手机号')
      if (merchants(world).has(mobile)) return taken()
      if ([...merchants(world).values()].includes(name.trim())) return fail('店铺名称已存在')
      const storeType = storeTypes.find(({ id }) => id === Number(shop_type))
      const category = categories.find(({ id, pid }) => id === Number(cid_two) && pid === Number(cid))
      if (!category || category.type !== String(storeType?.type)) return fail('主营类目与店铺类型不符')
      proven(world).delete(mobile)
      merchants(world).set(mobile, name.trim())
      const download_url = `${world.base}app/#/pages/H5/shop_download`
      return ok({ mobile, shop_url: `${world.base}web/back-office`, download_url })
    },
  },

  web: {
    'web/back-office': () =>
      webPage('商户后台', '<main><h1>商户PC端后台</h1><p>请在电脑上用入驻手机号登录，完善店铺资料。</p></main>'),
  },
})
