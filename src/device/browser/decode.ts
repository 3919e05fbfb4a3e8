/** The browser's own reader of codes, where it has one; TypeScript doesn't know it yet. */
interface BarcodeDetector {
  detect(image: ImageData): Promise<{ rawValue: string }[]>
}
declare const BarcodeDetector:
  { new (options: { formats: string[] }): BarcodeDetector; getSupportedFormats(): Promise<string[]> } | undefined

/** Reads the first code in a picture. */
type Decoder = (image: ImageData) => Promise<string | undefined>

async function makeDecoder(): Promise<Decoder> {
  const formats = ['qr_code', 'pdf417', 'data_matrix']
  if (typeof BarcodeDetector !== 'undefined') {
    const known = await BarcodeDetector.getSupportedFormats()
    if (formats.every((format) => known.includes(format))) {
      const detector = new BarcodeDetector({ formats })
      return async (image) => (await detector.detect(image))[0]?.rawValue
    }
  }
  const [{ prepareZXingModule, readBarcodes }, { default: wasm }] = await Promise.all([
    import('zxing-wasm/reader'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  prepareZXingModule({ overrides: { locateFile: () => wasm } })
  return async (image) =>
    (await readBarcodes(image, { formats: ['QRCode', 'PDF417', 'DataMatrix'], maxNumberOfSymbols: 1 }))[0]?.text
}

let decoder: Promise<Decoder> | undefined

export async function decode(image: ImageData): Promise<string | undefined> {
  decoder ??= makeDecoder()
  try {
    return await (
      await decoder
    )(image)
  } catch (error) {
    // Its code may not have come; the next picture tries again.
    decoder = undefined
    throw error
  }
}
