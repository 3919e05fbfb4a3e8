import '../ui/theme.css'
import type { Config } from './config'
import { startApp } from './start'

declare global {
  /** Put there by the deployment's settings.js. */
  var lumiqSettings: Partial<Config> | undefined
}

startApp(document.querySelector('#app')!, globalThis.lumiqSettings, location.hash)
