import { expect } from 'vitest'
import type { openApp } from './app'

/** A photo as the picker would hand it over. */
export async function photo(width = 800, height = 500): Promise<File> {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')!.fillRect(0, 0, width, height)
  return new File([await canvas.convertToBlob()], 'photo.png', { type: 'image/png' })
}

/** Crops once the cropper has laid its frame over the picture. */
export async function cropPhoto(app: Awaited<ReturnType<typeof openApp>>): Promise<void> {
  await expect.poll(() => document.querySelector('cropper-selection')?.clientWidth).toBeTruthy()
  await app.tap('开始裁切')
}
