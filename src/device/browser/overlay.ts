import { createApp, watch, type Component } from 'vue'
import { openPopup } from '../../engine/history'
import { engine, onAppEnd } from '../../engine/stack'
import './overlay.css'

/**
 * Lays a component over the whole app until it emits `done`; answers with what it emitted, or with nothing when the
 * back control or `signal` closed it, or another page has come on screen. Only another app (`isApp`) stays over that.
 */
export function overlay<T>(
  component: Component,
  props: object,
  { signal, isApp }: { signal?: AbortSignal; isApp?: boolean } = {},
): Promise<T | undefined> {
  return new Promise((resolve) => {
    const column = document.querySelector('#app')!
    const below = [...column.children].filter((element) => !(element as HTMLElement).inert) as HTMLElement[]
    const host = document.createElement('div')
    host.className = 'overlay'

    const close = (result?: T) => {
      forgetBack()
      forgetEnd()
      forgetPage?.()
      signal?.removeEventListener('abort', dismiss)
      app.unmount()
      host.remove()
      for (const element of below) element.inert = false
      resolve(result)
    }
    const dismiss = () => close()
    const app = createApp(component, { ...props, onDone: close })
    const forgetBack = openPopup(dismiss)
    const forgetEnd = onAppEnd(dismiss)
    const forgetPage = isApp ? undefined : watch(() => engine.top, dismiss)
    signal?.addEventListener('abort', dismiss)

    column.append(host)
    for (const element of below) element.inert = true
    app.mount(host)
  })
}
