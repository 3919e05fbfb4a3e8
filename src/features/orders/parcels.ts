import type { Parcel } from './api'

/** "包裹A" to "包裹Z", and by number from there on. */
export const parcelName = (index: number): string => `包裹${index < 26 ? String.fromCharCode(65 + index) : index + 1}`

/** Parcels by their carrier, in the order in which each carrier first appears. */
export const byCarrier = (parcels: Parcel[]) =>
  [...new Set(parcels.map((parcel) => parcel.shipping_name))].map((name) => ({
    name,
    shipping: parcels.filter((parcel) => parcel.shipping_name === name),
  }))
