import { device } from '../src/device'

/** The server gets the app's next request to an endpoint, and its answer never arrives. */
export function loseAnswer(endpoint: string): void {
  const { http } = device
  let lost = false
  device.http = async (request) => {
    if (lost || !new URL(request.url).pathname.endsWith(endpoint)) return http(request)
    lost = true
    await http(request)
    return { ok: false, reason: 'offline' }
  }
}

/** The browser sends the app's next request to an endpoint a second time, and only that answer arrives. */
export function sendTwice(endpoint: string): void {
  const { http } = device
  let repeated = false
  device.http = async (request) => {
    if (repeated || !new URL(request.url).pathname.endsWith(endpoint)) return http(request)
    repeated = true
    await http(request)
    return http(request)
  }
}
