import { device } from '../src/device'

type Release = (() => void) & { asked: Promise<void> }

function hold(endpoint: string, answered: boolean): Release {
  const { http } = device
  const [asked, allowed] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  device.http = async (request) => {
    if (!new URL(request.url).pathname.endsWith(endpoint)) return http(request)
    const answer = answered ? await http(request) : undefined
    asked.resolve()
    await allowed.promise
    return answer ?? http(request)
  }
  return Object.assign(() => allowed.resolve(), { asked: asked.promise })
}

/**
 * Keeps the app's requests to an endpoint from the server, until the function that it answers with is called. Its `asked`
 * tells when the first one waits.
 */
export const holdBack = (endpoint: string): Release => hold(endpoint, false)

/** The same on the way back: the server has answered by then, with what was true before. */
export const holdAnswer = (endpoint: string): Release => hold(endpoint, true)
