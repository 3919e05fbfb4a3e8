import vue from '@vitejs/plugin-vue'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { playwright } from '@vitest/browser-playwright'
import manifest from './package.json' with { type: 'json' }
import { sandbox } from './sandbox/server/plugin.ts'
import {
  askAhead,
  chunkGroups,
  compileEarly,
  contentPolicy,
  splashIfSlow,
  stylesInCode,
  wholeImports,
} from './scripts/bundling.ts'
import { findChromium } from './scripts/chromium.mjs'
import { rpx, textRpx } from './src/ui/rpx.ts'

/** `20rpx` in a style: 20 of the 750 parts of the app's column, as `ui/rpx.ts` gives it to computed styles. */
const inRpx = (): Plugin => ({
  name: 'rpx',
  enforce: 'pre',
  transform(code, id) {
    if (!/\.css$|lang\.css/.test(id) || !code.includes('rpx')) return
    const styles = code.replace(/(font-size: )?([\d.]+)rpx/g, (_, font: string | undefined, n: string) =>
      font ? font + textRpx(Number(n)) : rpx(Number(n)),
    )
    return { code: styles, map: null }
  },
})

/** Tests get the app's code rewritten for their runner. A page of ours in a frame has no runner, and needs a stand-in. */
const framesInTests = (): Plugin => ({
  name: 'frames-in-tests',
  apply: () => Boolean(process.env.VITEST),
  transformIndexHtml: (html) =>
    html.replace(
      '<script src="settings.js"',
      `<script>
        __vitest_browser_runner__ = { wrapDynamicImport: (load) => load() }
        __APP_VERSION__ = '${manifest.version}'
      </script>$&`,
    ),
})

export default defineConfig({
  // Without Vue's older way of writing components, which nothing here uses.
  plugins: [
    inRpx(),
    vue({ features: { optionsAPI: false } }),
    stylesInCode(),
    wholeImports(),
    compileEarly(),
    askAhead(),
    splashIfSlow(),
    contentPolicy(),
    framesInTests(),
    sandbox(),
  ],
  // So that the build runs from any folder.
  base: './',
  define: { __APP_VERSION__: JSON.stringify(manifest.version) },
  build: {
    target: ['chrome110', 'ios16'],
    license: { fileName: 'licenses.md' },
    rolldownOptions: { output: { codeSplitting: { groups: chunkGroups } }, checks: { bundlerTimings: false } },
  },
  // The sandbox lets anybody do anything, so other machines reach it only when HOST asks for that.
  server: { host: process.env.HOST },
  // Allowing other origins adds `Vary: Origin`, for which browsers fetch each file of code twice.
  preview: { host: process.env.HOST, cors: false },
  test: {
    include: ['src/**/*.test.ts', 'tests/*.test.ts'],
    maxWorkers: Number(process.env.WORKERS) || undefined,
    setupFiles: ['tests/setup.ts'],
    // Only a failing test waits this long. A file's first one fetches its code, which is slow on a busy machine.
    expect: { poll: { timeout: 30_000 } },
    testTimeout: 90_000,
    browser: {
      enabled: true,
      headless: true,
      provider: playwright({
        // People's browsers block whatever opens without a tap.
        launchOptions: { executablePath: findChromium(), ignoreDefaultArgs: ['--disable-popup-blocking'] },
        // The server keeps China's time; a phone elsewhere asks it for the wrong month on a month's last evening.
        contextOptions: { reducedMotion: 'reduce', hasTouch: true, timezoneId: 'Asia/Shanghai' },
      }),
      instances: [{ browser: 'chromium' }],
      viewport: { width: 390, height: 844 },
      screenshotFailures: false,
    },
    projects: [
      { extends: true, test: { name: 'app' } },
      {
        test: {
          name: 'build',
          include: ['tests/built/*.test.ts'],
          globalSetup: 'tests/built/build.ts',
          expect: { poll: { timeout: 30_000 } },
          testTimeout: 90_000,
          hookTimeout: 90_000,
        },
      },
    ],
  },
})
