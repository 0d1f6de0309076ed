import type { Plugin } from 'vite'

/** The packages that only the screen which uses them may load. */
const LIBRARIES = {
  charts: /node_modules\/(echarts|zrender)\//,
  video: /node_modules\/mediabunny\//,
  cropping: /node_modules\/(cropperjs|@cropper)\//,
  regions: /node_modules\/@vant\/area-data\//,
  // The decoder's address is only a text; its binary is a file of its own.
  scanning: /node_modules\/(barcode-detector|zxing-wasm)\/(?!.*\?url$)/,
}
export type Library = keyof typeof LIBRARIES

/** A page that is nothing without its library may bring it along. */
const isOwnPage = (library: Library, view: string) => library === 'cropping' && view.endsWith('/cropImage.vue')

const librariesIn = (modules: string[]) =>
  (Object.keys(LIBRARIES) as Library[]).filter((library) => modules.some((id) => LIBRARIES[library].test(id)))

/**
 * Refuses a build in which the app's start, a page or a control can't be loaded without a large library.
 * The demo build also tells the bench, in libraries.json, which of its files hold which library.
 */
export const largeLibraries = (): Plugin => ({
  name: 'large-libraries',
  generateBundle(_, bundle) {
    const files = Object.values(bundle)
    const held = Object.fromEntries(
      files.map((file) => [
        file.fileName,
        librariesIn(file.type === 'chunk' ? file.moduleIds : file.originalFileNames),
      ]),
    )

    for (const file of files) {
      if (file.type !== 'chunk') continue
      const views = file.moduleIds.filter((id) => id.endsWith('.vue'))
      if (!file.isEntry && views.length === 0) continue
      const needed = new Set([file.fileName])
      for (const name of needed) {
        const each = bundle[name]
        if (each?.type === 'chunk') for (const imported of each.imports) needed.add(imported)
        const early = held[name]?.find((library) => !views.some((view) => isOwnPage(library, view)))
        if (early)
          this.error(`${file.fileName} needs the library for ${early}: load it with import() where it is used.`)
      }
    }

    if (this.environment.config.mode === 'demo')
      this.emitFile({ type: 'asset', fileName: 'libraries.json', source: JSON.stringify(held) })
  },
})
