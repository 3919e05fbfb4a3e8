import { browserDevice } from './browser'
import type { Device } from './types'

export type * from './types'

/** The phone. Its own implementation takes the browser's place behind the same names. */
export const device: Device = { ...browserDevice }

type Overrides = {
  [Name in keyof Device]?: Device[Name] extends (...args: never) => unknown ? Device[Name] : Partial<Device[Name]>
}

/** Starts from the browser's device again and lets a test set any answer. */
export function resetDevice(overrides: Overrides = {}): void {
  Object.assign(device, browserDevice)
  for (const [name, value] of Object.entries(overrides)) {
    const own = browserDevice[name as keyof Device]
    Object.assign(device, { [name]: typeof own === 'object' ? { ...own, ...value } : value })
  }
}
