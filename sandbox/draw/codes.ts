/*
 * Makes addresses for QR codes and barcodes and draws the codes behind them as SVG. The text
 * travels in the address, so nothing is stored.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import type { World } from '../kit'

/* Codes that a real scanner reads. */

export const qrPicture = (world: World, text: string): string =>
  `${world.base}codes/qr?text=${encodeURIComponent(text)}`

/** For digits and Latin letters. */
export const barPicture = (world: World, text: string): string =>
  `${world.base}codes/bar?text=${encodeURIComponent(text)}`

/**
 * Shared by the whole process, so the WebAssembly file is read from disk once and not for each
 * code.
 */
let prepared = false

export async function drawCode(kind: 'qr' | 'bar', text: string): Promise<Response> {
  if (!prepared) {
    // Left alone, the writer would fetch its own code from the web.
    const file = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
    prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(file)).buffer } })
    prepared = true
  }
  const { svg, error } = await writeBarcode(text, { format: kind === 'qr' ? 'QRCode' : 'Code128', scale: 8 })
  if (error) return new Response(error, { status: 400 })
  // The added `viewBox` lets the page scale the code, and without a fixed ratio it fills whatever
  // box it gets. A width and height of 232 become `0 0 232 232`.
  const stretchable = svg.replace(
    /<svg width="(\d+)" height="(\d+)"/,
    '$& viewBox="0 0 $1 $2" preserveAspectRatio="none" shape-rendering="crispEdges"',
  )
  return new Response(stretchable, { headers: { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' } })
}
