import { writeQuery } from './address'
import type { Host } from './host'

/*
 * The operator's mini programs show pages of the web build too. Each offers its bridge as a global, once the deployment
 * has loaded that platform's script beside settings.js.
 */

interface Bridge {
  navigateBack(): void
  postMessage(message: unknown): void
  redirectTo(target: { url: string }): void
}

const globals = globalThis as { wx?: { miniProgram?: Bridge }; my?: Bridge }

const miniHost = (bridge: () => Bridge | undefined, wrap: (data: unknown) => unknown): Host => ({
  back: () => bridge()?.navigateBack(),
  message: (data) => bridge()?.postMessage(wrap(data)),
  replace: (path, query = {}) => bridge()?.redirectTo({ url: `/${path}${writeQuery(query)}` }),
})

export const wechatHost = miniHost(
  () => globals.wx?.miniProgram,
  (data) => ({ data }),
)

/** WeChat gathers messages into a list by itself; here the page does, so that both receivers read the same. */
export const alipayHost = miniHost(
  () => globals.my,
  (data) => ({ data: [data] }),
)
