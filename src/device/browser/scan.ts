/*
 * Answers with the scanner's outcome, or "cancelled" when the overlay closes without one. A
 * refused camera ends album scans, too.
 */
import type { Device, Outcome } from '../types'
import { no, phone } from './outcome'
import { overlay } from './overlay'
import Scanner from './Scanner.vue'

export const scan: Device['scan'] = async ({ album }) =>
  phone().refused.includes('camera')
    ? no('refused')
    : ((await overlay<Outcome<string>>(Scanner, { album })) ?? no('cancelled'))
