import { computed, ref, shallowReactive, watch, type Ref } from 'vue'
import { firstMoment } from '../../ui/firstMoment'

/*
 * Whether a frame's page has come. No browser says so by itself: a frame that failed says "load" too and shows the browser's
 * own error page, and another site's frame tells nothing at all. So the frame is looked at, and in doubt its site is asked.
 */

/** In ms. */
const lookEvery = 200
const askEvery = 5_000
/** A page that can't be read is taken to be there by then, so that nobody loses what they type in it. */
const takenAsHere = 10_000
/** An own page that isn't complete by then never will be. */
const takenAsLost = 40_000

interface Framed {
  frame: Readonly<Ref<HTMLIFrameElement | null>>
  src: () => string
  address: () => URL | undefined
  /** One of the app's own pages, which shows once it is complete. */
  isOwn: () => boolean
  /** Without its own origin, a frame can't be read, and its page shows as it comes. */
  keepsOrigin: () => boolean
}

const answers = (url: string) =>
  fetch(url, {
    method: 'HEAD',
    mode: 'no-cors',
    credentials: 'omit',
    cache: 'no-store',
    signal: AbortSignal.timeout(2000),
  }).then(
    () => true,
    (error: Error) => error.name === 'TimeoutError',
  )

export function useArrival({ frame, src, address, isOwn, keepsOrigin }: Framed) {
  /** The address that didn't come. */
  const failed = ref('')
  /** When the page in the frame began, and when it was complete: never, where it waits for a script that doesn't come. */
  const came = shallowReactive({ begun: 0, complete: 0 })
  const shows = computed(() => came.begun > 0 || !keepsOrigin())
  /** Some pages post as soon as they are there, and put the cursor into a field by themselves. */
  const isRead = () => came.begun > 0 && performance.now() >= (came.complete || came.begun + 4000) + firstMoment.lasts

  /** The site may refuse to be asked. Without a network our own server is silent, too. */
  const isReachable = async () => (await answers(location.pathname)) || answers(address()!.origin)

  watch(frame, (waiting, _, onCleanup) => {
    came.begun = came.complete = 0
    if (!waiting) return
    let waited = 0
    const timer = setInterval(async () => {
      if (came.begun) return clearInterval(timer)
      waited += lookEvery
      // Until its page begins, a frame is a blank one that can be read.
      const hasBegun = !isOwn() && keepsOrigin() && waiting.contentDocument?.URL !== 'about:blank'
      // Without a network that is the browser's error page.
      if (hasBegun && navigator.onLine) came.begun = performance.now()
      else if (waited % askEvery === 0) {
        const isLost = !(await isReachable()) || (waited >= takenAsLost && !shows.value)
        if (frame.value !== waiting || came.begun) return
        if (isLost) failed.value = src()
        else if (shows.value && waited >= takenAsHere) came.begun = performance.now()
      }
    }, lookEvery)
    onCleanup(() => clearInterval(timer))
  })

  async function hasCome(): Promise<boolean> {
    // The error page is complete at once. What had begun before is the wanted one, whatever the line does by now.
    if (came.complete || (came.begun && performance.now() > came.begun + 1000)) return true
    const isOnOurs = address()!.origin === location.origin
    if (isOnOurs && frame.value?.contentDocument) return true
    return !(isOnOurs && isOwn()) && isReachable()
  }

  /** For the frame's "load": whether its page is there. */
  async function arrive(): Promise<boolean> {
    const arrived = frame.value
    const isThere = await hasCome()
    if (frame.value !== arrived) return false
    if (!isThere) {
      failed.value = src()
      return false
    }
    came.begun ||= performance.now()
    came.complete ||= performance.now()
    return true
  }

  return { came, shows, isRead, failed, arrive }
}
