import { device } from '../src/device'

/** Keeps the app's requests to an endpoint from the server, until the function that it answers with is called. */
export function holdBack(endpoint: string): () => void {
  const { http } = device
  const { promise, resolve } = Promise.withResolvers<void>()
  device.http = async (request) => {
    if (new URL(request.url).pathname.endsWith(endpoint)) await promise
    return http(request)
  }
  return resolve
}
