import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { findChromium } from './chromium.mjs'
import { findWebKit } from './webkit.mjs'

/*
 * npm start, npm run dev, npm test and npm run bench: installs what is missing, then does it. Needs nothing but
 * Node.js, so that it runs before anything is installed.
 */

const [task, ...rest] = process.argv.slice(2)
const port = process.env.PORT ?? '4173'

function run(command, args, options = {}) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', ...options })
  if (status !== 0) {
    console.error(`\nFailed: ${[command, ...args].join(' ')}`)
    process.exit(status ?? 1)
  }
}

const tool = (name, ...args) => run(process.execPath, [`node_modules/${name}`, ...args])

function installPackages() {
  const installed = 'node_modules/.package-lock.json'
  const current = existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs
  if (!current) run('npm', ['ci'])
}

function output(command, args) {
  try {
    return execFileSync(command, args, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] })
  } catch {
    return ''
  }
}

/** Where this fails, the tests leave the journey in WebKit out, and say so. */
function installWebKit() {
  if (findWebKit() || process.getuid?.() !== 0 || !output('which', ['apt-get'])) return
  const install = 'apt-get update -qq && apt-get install -y -qq --no-install-recommends webkit2gtk-driver xvfb'
  spawnSync('sh', ['-c', install], { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
}

/** Chromium and a font for Chinese texts; as root through the system's packages. */
function installBrowser() {
  const missing = []
  if (!findChromium()) missing.push('chromium')
  if (!output('fc-list', [':lang=zh', 'family']).trim()) missing.push('fonts-noto-cjk')
  if (missing.length === 0) return
  if (process.getuid?.() === 0 && output('which', ['apt-get'])) {
    run('apt-get', ['update', '-qq'])
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...missing], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  } else {
    console.error(`The tests need ${missing.join(' and ')}: install them, or name a Chromium in CHROMIUM.`)
    process.exit(1)
  }
}

const tasks = {
  start() {
    tool('vite/bin/vite.js', 'build', '--logLevel', 'warn')
    console.log(`\nLumiq: http://localhost:${port}/\nSandbox panel: http://localhost:${port}/sandbox\n`)
    tool('vite/bin/vite.js', 'preview', '--port', port, '--strictPort', '--logLevel', 'warn')
  },
  dev() {
    tool('vite/bin/vite.js', '--port', port, '--strictPort')
  },
  test() {
    installBrowser()
    installWebKit()
    if (rest.length === 0) {
      tool('vue-tsc/bin/vue-tsc.js', '--noEmit')
      tool('vue-tsc/bin/vue-tsc.js', '--noEmit', '--project', 'phones')
      tool('oxlint/bin/oxlint', '--quiet')
      tool('prettier/bin/prettier.cjs', '--check', '--log-level', 'warn', '.')
    }
    tool('vitest/vitest.mjs', 'run', ...rest)
  },
  bench() {
    installBrowser()
    run(process.execPath, ['scripts/bench.mjs', ...rest])
  },
}

installPackages()
tasks[task]()
