import { device, type Device } from '../src/device'

type Http = Device['http']

/** Lets the server have the app's next request to an endpoint, and then gives the app what `answer` makes of it. */
function afterNext(endpoint: string, answer: (http: Http, request: Parameters<Http>[0]) => ReturnType<Http>): void {
  const { http } = device
  let isOver = false
  device.http = async (request) => {
    if (isOver || !new URL(request.url).pathname.endsWith(endpoint)) return http(request)
    isOver = true
    await http(request)
    return answer(http, request)
  }
}

/** The server gets the app's next request to an endpoint, and its answer never arrives. */
export const loseAnswer = (endpoint: string) => afterNext(endpoint, async () => ({ ok: false, reason: 'offline' }))

/** The browser sends the app's next request to an endpoint a second time, and only that answer arrives. */
export const sendTwice = (endpoint: string) => afterNext(endpoint, (http, request) => http(request))

/** The server does what the app next asks of an endpoint, and yet a refusal arrives, as it can where a browser sends it twice. */
export const refuseDone = (endpoint: string, msg: string) =>
  afterNext(endpoint, async () => ({ ok: true, value: { status: 200, text: JSON.stringify({ code: 0, msg }) } }))
