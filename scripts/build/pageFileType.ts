import { readdirSync, writeFileSync } from 'node:fs'
import { normalizePath, type Plugin } from 'vite'

/** A page's file begins with a small letter. The gallery is no page of the released app. */
const PAGE = /^(?!gallery\/).*\/[a-z][^/]*\.vue$/

/** Writes the type of all addresses that have a file, to which `routes.ts` is held. */
export function pageFileType(): Plugin {
  let source = ''

  function write() {
    const addresses = readdirSync(`${source}/pages`, { recursive: true, encoding: 'utf8' })
      .map(normalizePath)
      .filter((file) => PAGE.test(file))
      .map((file) => `  | '/pages/${file.slice(0, -'.vue'.length)}'\n`)
    writeFileSync(`${source}/pageFile.d.ts`, `// Written by the build.\nexport type PageFile =\n${addresses.join('')}`)
  }

  return {
    name: 'page-file-type',
    configResolved({ root }) {
      source = `${root}/src`
      write()
    },
    watchChange(file, { event }) {
      if (event !== 'update' && file.endsWith('.vue')) write()
    },
  }
}
