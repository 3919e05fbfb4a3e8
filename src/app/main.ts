import '../ui/theme.css'
import HomePage from '../features/home/HomePage.vue'
import type { Config } from '../base/config'
import { device } from '../device'
import { takeOldKeys } from '../device/browser/storage'
import { readEntry } from '../engine/history'
import { session } from '../platform/session'
import { loadedPages } from './pages'
import { settingsFault } from './settings'
import { startApp } from './start'

declare global {
  /** Put there by the deployment's settings.js. */
  var lumiqSettings: Partial<Config> | undefined
}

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
  else void takeOldKeys().finally(() => start(settings))
}

function start(settings: Partial<Config>): void {
  const stop = startApp(document.querySelector('#app')!, settings, readEntry(session.mark))
  // Whom these pages have shown has signed out elsewhere, and whoever comes next must neither see them nor act through them.
  device.storage.onOthersChange('historyMark', () => {
    stop()
    location.replace(location.pathname)
  })
}
