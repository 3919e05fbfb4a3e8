import { device } from '../src/device'

/**
 * Keeps the app's requests to an endpoint from the server, until the function that it answers with is called. Its `asked`
 * tells when the first one waits.
 */
export function holdBack(endpoint: string): (() => void) & { asked: Promise<void> } {
  const { http } = device
  const [asked, allowed] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  device.http = async (request) => {
    if (new URL(request.url).pathname.endsWith(endpoint)) {
      asked.resolve()
      await allowed.promise
    }
    return http(request)
  }
  return Object.assign(() => allowed.resolve(), { asked: asked.promise })
}
