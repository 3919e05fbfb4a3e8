import '../src/ui/theme.css'
// Pages wait only a moment for a position, and a busy machine takes longer than that to fetch its code.
import '../src/device/browser/places'
import { afterEach } from 'vitest'
import { closeApp } from './app'

document.body.innerHTML = '<div id="app"></div>'

afterEach(closeApp)
