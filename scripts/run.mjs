import { execFileSync, spawnSync } from 'node:child_process'
import { lstatSync, readFileSync } from 'node:fs'
import { connect } from 'node:net'
import { findChromium } from './chromium.mjs'
import { findWebKit } from './webkit.mjs'

/*
 * npm start, npm test and the other scripts: installs what is missing, then does it. Needs nothing but Node.js, so that
 * it runs before anything is installed.
 */

const [task, ...rest] = process.argv.slice(2)
const port = process.env.PORT || '4173'

function stop(message) {
  console.error(message)
  process.exit(1)
}

function run(command, args, options = {}) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', ...options })
  if (status !== 0) {
    console.error(`\nFailed: ${[command, ...args].join(' ')}`)
    process.exit(status ?? 1)
  }
}

const tool = (name, ...args) => run(process.execPath, [`node_modules/${name}`, ...args])

function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  const isRight = major === 20 ? minor >= 19 : major > 22 || (major === 22 && minor >= 12)
  if (!isRight)
    stop(`Lumiq needs Node.js 20.19 or later of version 20, or 22.12 and newer; this is ${process.version}.`)
}

/** Whether all packages lie there in the versions that the lock file names. Optional ones depend on the machine. */
function hasPackages() {
  const packagesIn = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  try {
    const installed = packagesIn('node_modules/.package-lock.json')
    return Object.entries(packagesIn('package-lock.json')).every(
      ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
    )
  } catch {
    return false
  }
}

function installPackages() {
  if (hasPackages()) return
  // Installing empties the folder first, and it may be another project's.
  if (lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink())
    stop('node_modules is a link to packages that package-lock.json does not ask for. Remove the link and try again.')
  run('npm', ['ci'])
}

/** What a command prints; nothing where it is missing or fails. */
function output(command, args) {
  try {
    return execFileSync(command, args, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] })
  } catch {
    return undefined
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
  // A Mac has such a font, and no fc-list to tell.
  if (output('fc-list', [':lang=zh', 'family'])?.trim() === '') missing.push('fonts-noto-cjk')
  if (missing.length === 0) return
  if (process.getuid?.() === 0 && output('which', ['apt-get'])) {
    run('apt-get', ['update', '-qq'])
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'fonts-noto-cjk', ...missing], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  } else stop(`The tests need ${missing.join(' and ')}: install them, or name a Chromium in CHROMIUM.`)
}

async function checkPort() {
  if (!/^\d+$/.test(port) || port > 65535) stop(`PORT is "${port}"; it must be a number up to 65535.`)
  const socket = connect(Number(port), 'localhost')
  const isTaken = await new Promise((answer) => {
    socket.on('connect', () => answer(true)).on('error', () => answer(false))
  })
  socket.destroy()
  if (isTaken) stop(`Port ${port} is taken; name another one in PORT.`)
}

const tasks = {
  async start() {
    await checkPort()
    // In a folder of its own, so that nothing built meanwhile takes the files from under a running server.
    const outDir = `node_modules/.served/${port}`
    tool('vite/bin/vite.js', 'build', '--outDir', outDir, '--logLevel', 'warn')
    const { preview } = await import('vite')
    const server = await preview({ build: { outDir }, preview: { port: Number(port), strictPort: true } })
    for (const url of [...server.resolvedUrls.local, ...server.resolvedUrls.network])
      console.log(`\nLumiq: ${url}\nSandbox panel: ${url}sandbox`)
  },
  async dev() {
    await checkPort()
    tool('vite/bin/vite.js', '--port', port, '--strictPort', ...rest)
  },
  test() {
    installBrowser()
    installWebKit()
    if (rest.length > 0) console.log('Runs these tests alone; npm run types checks the types.')
    else {
      tasks.types()
      tool('oxlint/bin/oxlint', '--quiet')
      // Finds a forgotten `await`, though in no .vue file.
      tool('oxlint/bin/oxlint', '--quiet', '--type-aware', '-A', 'all', '-D', 'typescript/no-floating-promises')
      tool('prettier/bin/prettier.cjs', '--check', '--log-level', 'warn', '.')
    }
    tool('vitest/vitest.mjs', 'run', ...rest)
  },
  types() {
    tool('vue-tsc/bin/vue-tsc.js', '--noEmit')
    tool('vue-tsc/bin/vue-tsc.js', '--noEmit', '--project', 'phones')
  },
  bench() {
    installBrowser()
    run(process.execPath, ['scripts/bench.mjs', ...rest])
  },
}

checkNode()
installPackages()
await tasks[task]()
