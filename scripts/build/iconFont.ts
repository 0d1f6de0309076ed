import { mkdirSync, writeFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const SOURCES = /src:url\(data:font\/woff2;[^,]*,([^)]+)\)[^;}]*/

/**
 * Vant's style holds its icon font, a quarter of all that the login page would wait for, and names an outside host as a
 * second source. This makes the font a file of ours, which the browser fetches while the page can be used already.
 */
export function iconFont(): Plugin {
  let folder = ''
  return {
    name: 'icon-font',
    enforce: 'pre',
    configResolved({ cacheDir }) {
      folder = cacheDir
    },
    transform: {
      filter: { id: /\/vant\/es\/icon\/index\.css/ },
      handler(style) {
        const font = SOURCES.exec(style)?.[1] ?? this.error('The icon style no longer holds its font.')
        mkdirSync(folder, { recursive: true })
        writeFileSync(`${folder}/icons.woff2`, font, 'base64')
        return style.replace(SOURCES, `src:url("${folder}/icons.woff2") format("woff2")`)
      },
    },
  }
}
