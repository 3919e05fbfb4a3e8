import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { cropPhoto, photo } from '../../../tests/photo'

test('stores what lies in the frame, at full resolution, and can try again after a refusal', async () => {
  const app = await openApp({ at: 'page_other/pages/share_business/index', signedIn: true })
  await app.world.answer('file/formImage', { code: 0, msg: '图片过大' }, { times: 1 })
  app.picks(await photo(1000, 1000))
  await app.tap('选择并裁切图片')
  await cropPhoto(app)
  await app.sees('图片过大')
  await app.tap('开始裁切')

  const result = (await app.sees('裁切结果')) as HTMLImageElement
  await result.decode()
  expect(result.naturalWidth).toBeCloseTo(920, -1)
  expect(result.naturalHeight).toBeCloseTo(580, -1)
})
