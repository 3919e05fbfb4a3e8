import '../ui/theme.css'
import HomePage from '../features/home/HomePage.vue'
import type { Config } from '../base/config'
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
const fault = settingsFault(globalThis.lumiqSettings)
if (fault) document.querySelector('#splash')!.textContent = fault
else startApp(document.querySelector('#app')!, globalThis.lumiqSettings, readEntry(session.mark))
