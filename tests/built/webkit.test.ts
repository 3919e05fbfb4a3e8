/*
 * Takes one signed-in user through buying, a long list of orders and a photo upload in WebKit, as
 * a single journey in which each step builds on the one before. Where the engine isn't found, the
 * test is skipped with a warning.
 */
import { test } from 'vitest'
import { findWebKit } from '../../scripts/webkit.mjs'
import { serve } from './serve'
import { openWebKit } from './webkit'

const isMissing = !findWebKit()
if (isMissing) console.warn('Left out: the journey in WebKit needs the packages webkit2gtk-driver and xvfb.')

test.skipIf(isMissing)(
  'in WebKit one signs in, buys, scrolls through the orders and chooses a photo',
  async () => {
    const server = await serve()
    const phone = await openWebKit(server.address)
    try {
      await phone.taps('同意并继续', '我', '点击登录', '密码登录')
      await phone.types('请输入手机号码', '13800000001')
      await phone.types('请输入密码', 'Lumiq@2026')
      await phone.taps('登录')
      await phone.sees('小满')

      await phone.taps('首页', '美食餐饮', '湖畔小笼馆·湖滨店', '到店套餐', '购买', '立即抢购')
      await phone.taps('会员卡支付', '立即支付', '查看订单详情')
      await phone.sees('待使用')

      await phone.opens('onlinePages/pages/order/order-list')
      await phone.sees('五常稻花香大米 10斤')
      await phone.scrollsTo('可水洗原木抽纸 24包')

      await phone.opens('otherPages/pages/setting/feedback')
      await phone.sees('上传照片')
      // Must come before the tap: it leaves a one-time listener that hands over the photo when the
      // driver cancels the picker.
      await phone.picksPhoto()
      await phone.taps('上传照片')
      await phone.sees('照片1')
    } finally {
      await phone.close()
      await server.close()
    }
  },
  300_000,
)
