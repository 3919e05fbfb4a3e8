import { existsSync } from 'node:fs'

const system = process.arch === 'arm64' ? 'aarch64' : 'x86_64'
const browser = `/usr/lib/${system}-linux-gnu/webkit2gtk-4.1/MiniBrowser`

/** The browser with the engine of iPhones, where tests can drive it: with Debian's `webkit2gtk-driver` and `xvfb`. */
export const findWebKit = () =>
  [browser, '/usr/bin/WebKitWebDriver', '/usr/bin/Xvfb'].every(existsSync) ? browser : undefined
