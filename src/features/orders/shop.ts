import type { Order } from '../../domain/order/detail'
import { permissionAuthFunc } from '../../platform/permission'
import { dial, openMap } from '../../platform/otherApps'

export const openLocation = ({ shop }: Order) =>
  openMap({ lng: shop.longitude, lat: shop.latitude, name: shop.name, address: shop.address })

/** The dialler opens whatever the answer; the permission only saves a tap there. */
export async function callMobile({ shop }: Order): Promise<void> {
  await permissionAuthFunc('call_phone')
  await dial(shop.mobile)
}
