import { createHash } from 'node:crypto'
import { readFileSync, writeFileSync } from 'node:fs'
import { minifySync, type Plugin, type Rolldown } from 'vite'
import { headStart } from '../src/app/headStart.ts'

/* How the build is cut into files and put into the page, so that the start and each page's first opening are quick. */

/** Whether a module brings no package along that the start hasn't loaded anyway. */
function isLight(id: string, graph: Rolldown.ChunkingContext, seen = new Set<string>()): boolean {
  if (seen.has(id)) return true
  seen.add(id)
  if (id.includes('node_modules')) return /node_modules\/(lucide-static|@?vue|pinia)\//.test(id)
  return graph.getModuleInfo(id)!.importedIds.every((other) => isLight(other, graph, seen))
}

export const chunkGroups: Rolldown.CodeSplittingGroup[] = [
  { name: 'start', tags: ['$initial'], priority: 1 },
  // The controls and icons that many pages share come as one file, and not as dozens with every page.
  {
    debugName: 'kit',
    test: /src\/ui\/|usePagedList|lucide-static/,
    name: (id, graph) => (isLight(id, graph) ? 'kit' : null),
    minShareCount: 9,
  },
]

/** Code that puts styles into the page. Their pictures lie beside the code. */
const applying = (css: string) =>
  `document.head.appendChild(document.createElement('style')).textContent=${JSON.stringify(css)}` +
  (css.includes('url(./') ? `.replaceAll('url(./','url('+new URL('.',import.meta.url));` : ';')

/** A file of code carries its styles, which halves a page's requests. */
export const stylesInCode = (): Plugin => ({
  name: 'styles-in-code',
  enforce: 'post',
  generateBundle(_, bundle) {
    const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
    const page = bundle['index.html'] as Rolldown.OutputAsset
    const used = chunks.flatMap((chunk) => [...chunk.viteMetadata!.importedCss])
    const isShared = (name: string) => used.indexOf(name) !== used.lastIndexOf(name)
    const bringing = (name: string) => {
      const code = applying(String((bundle[name] as Rolldown.OutputAsset).source))
      return isShared(name) ? `globalThis['${name}']??=${code}` : code
    }
    for (const chunk of chunks) {
      const styles = chunk.viteMetadata!.importedCss
      // A shared one is applied once, by the first file that brings it, and before that file's own.
      const inOrder = [...styles].sort((one, other) => Number(isShared(other)) - Number(isShared(one)))
      chunk.code = inOrder.map(bringing).join('') + chunk.code
      styles.clear()
    }
    for (const name of new Set(used)) {
      delete bundle[name]
      page.source = String(page.source).replace(new RegExp(`<link [^>]*${name}">`), '')
    }
  },
})

/** Has every `import()` go through `importWhole`, in the place of Vite's own helper, and tells it each file it needs. */
export const wholeImports = (): Plugin => ({
  name: 'whole-imports',
  apply: 'build',
  enforce: 'pre',
  config: () => ({
    build: {
      modulePreload: {
        polyfill: false,
        resolveDependencies: (file, files, { hostType }) => (files.length || hostType === 'html' ? files : [file]),
      },
    },
  }),
  load: {
    filter: { id: /^\0vite\/preload-helper/ },
    handler: () => `import { importWhole } from '/src/base/importWhole.ts'
      export { importWhole as __vitePreload }
      export const __vitePreloadThunk = (...how) => importWhole(...how).then((module) => module())`,
  },
})

/** Lets browsers compile the first code while it arrives, and not piece by piece when it is called. */
export const compileEarly = (): Plugin => ({
  name: 'compile-early',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk' && file.isEntry) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
})

/** Writes `headStart` into the page. */
export const askAhead = (): Plugin => ({
  name: 'ask-ahead',
  apply: 'build',
  transformIndexHtml(html) {
    const { code } = minifySync('headStart.js', `(${headStart})(globalThis.lumiqSettings)`)
    return html.replace('<!-- head start -->', () => `<script>${code}</script>`)
  },
})

/**
 * A quick start draws its first page at once. Only one that takes longer, after the settings or because of them, spends
 * frames on the splash screen, which also tells when the code doesn't come.
 */
export const splashIfSlow = (): Plugin => ({
  name: 'splash-if-slow',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: (html) =>
      html
        .replace(
          /<script type="module"(.*?<\/script>)/,
          `<script id="code" blocking="render" type="module"$1<script>code.onerror=()=>splash.className='failed';setTimeout(()=>code.blocking='',300)</script>`,
        )
        .replace('<div id="app">', `<script>setTimeout(()=>code.blocking='',40)</script>$&`)
        .replace(/\n\s+/g, '\n'),
  },
})

/** Beside the build's folder. */
export const policyFile = (outDir: string) => `${outDir}.csp`

/** A page in a frame may dial and write, and lead to the apps for payments and maps; Android's pages name apps by `intent:`. */
const appSchemes =
  'tel: sms: mailto: alipay: alipays: weixin: geo: maps: iosamap: androidamap: amapuri: baidumap: bdapp: qqmap: intent:'

/** Has the browser ask for old `http:` addresses by https. */
export const upgrade = 'upgrade-insecure-requests'

/** Writes the header under which no script runs but the build's own, and so none that somebody has smuggled in. */
export const contentPolicy = (): Plugin => ({
  name: 'content-policy',
  apply: 'build',
  writeBundle({ dir = '' }) {
    const scripts = readFileSync(`${dir}/index.html`, 'utf8').matchAll(/<script>(.*?)<\/script>/gs)
    const hashes = [...scripts].map(([, code = '']) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`)
    const policy = [
      "default-src 'self'",
      `script-src 'self' 'wasm-unsafe-eval' ${hashes.join(' ')}`,
      "style-src 'self' 'unsafe-inline'",
      "img-src 'self' data: blob: https:",
      "media-src 'self' https:",
      `frame-src 'self' https: ${appSchemes}`,
      "connect-src 'self' blob: https: wss:",
      "object-src 'none'",
      "base-uri 'self'",
      "frame-ancestors 'self'",
      upgrade,
    ]
    writeFileSync(policyFile(dir), policy.join('; '))
  },
})
