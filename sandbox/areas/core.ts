import { letters, svg, thing } from '../draw/drawing'
import { defineArea, ok, tellSocket } from '../kit'
import { sum } from '../records/money'
import { people, personWith } from '../records/people'
import { webPage } from '../draw/webPage'

const poster = () =>
  svg(
    750,
    1500,
    '<rect width="750" height="1500" fill="#fff8ec"/><circle cx="375" cy="560" r="210" fill="#fde7bf"/>' +
      thing('hot-beverage', 375, 545, 250) +
      letters('服务升级中', 375, 880, { size: 52, fill: '#3a2a10', anchor: 'middle' }) +
      letters('先喝杯龙井，我们很快回来', 375, 955, { size: 30, fill: '#8a7a5f', anchor: 'middle', weight: 400 }),
  )

export default defineArea({
  title: '账号与服务',

  api: {
    'account/getOpenId': ({ data }) => ok({ open_id: `open-${data.code}`, app_id: 'wx-lumiq' }),
  },
  signedInApi: {
    'user/checkToken': () => ok(),
  },

  actions: {
    tillScan: {
      title: '商家扫码',
      fields: {
        mobile: '13800000001',
        type: {
          label: '券码',
          options: {
            coupon_scan_code: '优惠券',
            voucher_scan_code: '代金券',
            card_scan_code: '会员卡',
            offcode_scan_code: '核销码',
            offcode_scan_code_all: '整单核销',
          },
          chosen: 'coupon_scan_code',
        },
        data: '{"coupon_code":"8816"}',
      },
      run: (world, { mobile, type, data = '{}' }) =>
        tellSocket(world, personWith(world, mobile), { code: 200, data: JSON.parse(data), other: { type } }),
    },
    openSockets: {
      title: '实时连接数',
      live: true,
      run: (world) => sum([...world.sockets], ([key, lines]) => (key === 'phone' ? 0 : lines.size)),
    },
    dropSockets: {
      title: '断开实时连接',
      run: (world) =>
        people(world).forEach(({ socketKey }) => world.sockets.get(socketKey)?.forEach((line) => line.close())),
    },
    service: {
      title: '平台服务',
      fields: ({ stopped }) => ({
        service: { label: '平台服务', options: { on: '正常', off: '停止' }, chosen: stopped ? 'off' : 'on' },
      }),
      run: (world, { service }) => void (world.stopped = service === 'off'),
    },
    signOut: {
      title: '让用户下线',
      fields: { mobile: '13800000001' },
      run: (world, { mobile }) => void (personWith(world, mobile).token = ''),
    },
    unbindMobile: {
      title: '解绑手机号',
      fields: { mobile: '13800000001' },
      run: (world, { mobile }) => void (personWith(world, mobile).mobile = ''),
    },
  },

  web: {
    digital: () => webPage('机械键盘', '<main><h1>机械键盘</h1><p>87 键 · 热插拔</p><p>￥459</p></main>'),
    'stopped.svg': () => new Response(poster(), { headers: { 'content-type': 'image/svg+xml' } }),
  },
})
