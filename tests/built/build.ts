import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the build lies. */
    build: string
  }
}

/** Builds the app as it is shipped, once for all tests in this folder. */
export default function setup({ provide }: TestProject) {
  const folder = mkdtempSync(join(tmpdir(), 'lumiq-'))
  const build = join(folder, 'dist')
  const { VITEST: _, ...env } = process.env
  execFileSync('node_modules/.bin/vite', ['build', '--outDir', build, '--emptyOutDir', '--logLevel', 'warn'], {
    env: { ...env, NODE_ENV: 'production' },
    stdio: 'inherit',
  })
  provide('build', build)
  return () => rmSync(folder, { recursive: true })
}
