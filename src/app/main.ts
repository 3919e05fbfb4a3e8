import '../ui/theme.css'
import HomePage from '../features/home/HomePage.vue'
import type { Config } from '../base/config'
import { readEntry } from '../engine/history'
import { session } from '../platform/session'
import { loadedPages } from './pages'
import { settingsFault } from './settings'
import { startApp } from './start'
import { startAnew } from './startAnew'

declare global {
  /** Put there by the deployment's settings.js. */
  var lumiqSettings: Partial<Config> | undefined
}

addEventListener('vite:preloadError', () => void startAnew())

// Nearly every start leads there, so its code comes with the first.
loadedPages.set('pages/index/index', HomePage)
const settings = globalThis.lumiqSettings
const splash = document.querySelector('#splash')!
if (!settings) {
  console.warn('settings.js has not come. It belongs beside index.html.')
  splash.className = 'failed'
} else {
  const fault = settingsFault(settings)
  if (fault) splash.textContent = fault
  else startApp(document.querySelector('#app')!, settings, readEntry(session.mark))
}
