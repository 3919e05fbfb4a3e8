import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { device } from '../../device'
import { compressionImage, uploadImage } from './files'
import { NoAnswer } from '../../platform/request'

const at = 'otherPages/pages/testUrl/webViewUrl'

/** A picture on the device, wider than high. */
async function drawPicture(width = 60, height = 40): Promise<string> {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')!.fillRect(0, 0, width, height)
  return URL.createObjectURL(await canvas.convertToBlob())
}

async function sizeOf(address: string): Promise<[number, number]> {
  const picture = await createImageBitmap(await (await fetch(address)).blob())
  return [picture.width, picture.height]
}

test("a camera's photo is sent in a size that a slow line can carry", async () => {
  await openApp({ at, signedIn: true })
  const { data } = await uploadImage(await drawPicture(4000, 3000))
  expect(await sizeOf(data.uri)).toEqual([2000, 1500])
})

test('stores a picture on the platform', async () => {
  const app = await openApp({ at, signedIn: true })
  const { code, data } = await uploadImage(await drawPicture(), { client: 1 })
  expect(code).toBe(1)
  expect(await sizeOf(data.uri)).toEqual([60, 40])
  expect(await app.world.calls('file/formImage')).toMatchObject([{ client: '1' }])

  await app.world.set({ down: true })
  await expect(uploadImage(await drawPicture())).rejects.toThrow(NoAnswer)
  await app.sees('您的网络异常！')
})

test('a part of a large picture is no larger than a phone can draw', async () => {
  await openApp({ at })
  const area = { x: 0, y: 0, width: 8192, height: 40 }
  expect(await device.files.crop(await drawPicture(8192, 40), area)).toMatchObject({ value: { width: 4096 } })
})

test('cuts a picture to a square', async () => {
  await openApp({ at })
  expect(await sizeOf(await compressionImage(await drawPicture()))).toEqual([40, 40])
})
