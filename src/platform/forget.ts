import { device, type Stored } from '../device'
import { dropEntriesAhead } from '../engine/history'
import { reLaunch, type TabPath } from '../engine/stack'
import { dropNews } from '../ui/feedback'
import { dropWaitForSignIn } from './session'
import { socket } from './socket'

/** What belongs to the phone and its place. Any other key is taken to be the person's. */
const phonesOwn: (keyof Stored)[] = [
  'appAuthStatus',
  'deviceId',
  'registerID',
  'systemInfo',
  'chosenPlace',
  'location',
  'locationType',
  'hotelLocation',
  'lngLat',
  'cityCode',
  'cityText',
  'areaCode',
]

/** Ends the sign-in, with all that the device keeps of its person. */
export function forgetPerson(): void {
  device.storage.remove(...device.storage.keys().filter((key) => !phonesOwn.includes(key)))
  // Without a key it lets go of the connection, and of the attempts to get one.
  socket.init()
  device.app.setBadge(0)
  dropNews()
  dropWaitForSignIn()
}

/** Leaves no page that has shown them. Switching to the tab would keep the other tabs alive. */
export function forgetPages(tab: TabPath): void {
  reLaunch(tab)
  void dropEntriesAhead()
}
