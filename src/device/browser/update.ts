import type { Device } from '../types'
import { done, no } from './outcome'
import { openInstaller } from './outside'

/** A browser installs nothing: the package is fetched like a real one, and a page stands in for the installer. */
export const installUpdate: Device['app']['installUpdate'] = async (url, { signal, onProgress }) => {
  const answer = await fetch(url, { signal, credentials: 'omit' }).catch(() => undefined)
  if (!answer) return no(signal.aborted ? 'cancelled' : 'offline')
  if (answer.status !== 200 || !answer.body) return no('failed')

  const total = Number(answer.headers.get('content-length'))
  let size = 0
  const counter = new WritableStream<Uint8Array>({
    write(bytes) {
      size += bytes.length
      if (total) onProgress(Math.min(1, size / total))
    },
  })
  try {
    await answer.body.pipeTo(counter)
  } catch {
    return no(signal.aborted ? 'cancelled' : 'failed')
  }
  void openInstaller({ url, size })
  return done
}
