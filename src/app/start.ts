import { createApp } from 'vue'
import { device } from '../device'
import type { Address } from '../engine/address'
import { onEdgeSwipe } from '../engine/edgeSwipe'
import { closeTopPopup, startHistory } from '../engine/history'
import { engine, guardPushes, navigateBack, resetEngine, setInFront } from '../engine/stack'
import { loginNavigateGuard } from '../platform/answerCodes'
import { enter } from '../platform/entry'
import { NoAnswer } from '../platform/request'
import { session } from '../platform/session'
import { createStores } from '../platform/stores'
import { resetFeedback } from '../ui/feedback'
import { followKeys } from '../ui/link'
import App from './App.vue'
import './fields'
import { config, takeSettings, type Config } from '../base/config'
import { launch } from './launch'

/** Starts the app in an element, at a page; answers with the function that ends it and leaves nothing behind. */
export function startApp(element: Element, settings: Partial<Config> | undefined, target?: Address): () => void {
  takeSettings(settings)
  void device.app.version().then((version) => (config.version = version || config.version))

  const app = createApp(App)
  app.use(createStores())
  // The request layer has told the user; the step that waited for the answer just ends.
  app.config.errorHandler = (error) => {
    if (!(error instanceof NoAnswer)) reportError(error)
  }
  const onRejection = (event: PromiseRejectionEvent) => {
    if (event.reason instanceof NoAnswer) event.preventDefault()
  }
  addEventListener('unhandledrejection', onRejection)

  guardPushes(loginNavigateGuard)
  const stopHistory = startHistory({ back: pressBack, open: enter, whose: () => session.mark })
  const stopSwipe = onEdgeSwipe(element, pressBack)
  const stopKeys = followKeys()
  const stopFront = device.app.onFront(setInFront)
  void launch(target)
  app.mount(element)

  return () => {
    stopFront()
    stopKeys()
    stopSwipe()
    stopHistory()
    resetEngine()
    app.unmount()
    resetFeedback()
    removeEventListener('unhandledrejection', onRejection)
  }
}

/** The system's back: first what lies over the page, then the page, if it doesn't keep itself open. */
export function pressBack(): void {
  const top = engine.top
  if (!top || closeTopPopup() || [...top.hooks.back].some((keepsOpen) => keepsOpen())) return
  if (engine.stack.length > 1) navigateBack()
}
