import '../src/ui/theme.css'
import { afterEach } from 'vitest'
import { closeApp } from './app'

document.body.innerHTML = '<div id="app"></div>'

afterEach(closeApp)
