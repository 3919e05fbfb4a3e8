import { device, type Stored } from '../../device'
import { dropEntriesAhead } from '../../engine/history'
import { homePath, later, reLaunch } from '../../engine/stack'
import { socket } from '../../platform/socket'
import { dropStores } from '../../platform/stores'

/** What belongs to the phone and its place. Any other key is taken to be the person's. */
const phonesOwn: (keyof Stored)[] = [
  'appAuthStatus',
  'deviceId',
  'registerID',
  'systemInfo',
  'location',
  'locationType',
  'hotelLocation',
  'lngLat',
  'cityCode',
  'cityText',
  'areaCode',
]

/**
 * Leaves nothing of the signed-in person to the next one. The sign-in ends at once; after `ms`, the time to read why,
 * the app starts anew at the home page.
 */
export function signOut(ms: number): void {
  device.storage.remove(...device.storage.keys().filter((key) => !phonesOwn.includes(key)))
  // Without a key it lets go of the connection, and of the attempts to get one.
  socket.init()
  device.app.setBadge(0)
  later(ms, () => {
    // Switching to the home tab would keep the other tabs alive, with all that they show.
    reLaunch(homePath)
    dropStores()
    void dropEntriesAhead()
  })
}
