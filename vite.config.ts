import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import type { Declaration } from 'postcss'
import components from 'unplugin-vue-components/vite'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { localBackEnd } from './backend/plugin.ts'
import manifest from './package.json' with { type: 'json' }
import { floor } from './scripts/build/floor.ts'
import { iconFont } from './scripts/build/iconFont.ts'
import { largeLibraries } from './scripts/build/largeLibraries.ts'
import { pageFileType } from './scripts/build/pageFileType.ts'

const port = Number(process.env.PORT ?? 5173)

/** 750rpx are the width of the phone. */
const rpx = {
  postcssPlugin: 'rpx',
  Declaration(declaration: { value: string }) {
    declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, 'calc(var(--rpx) * $1)')
  },
}

/** Text has five sizes, none of them too small to read. */
const fontSizes = {
  postcssPlugin: 'font-sizes',
  Declaration(declaration: Declaration) {
    const isOurs = !declaration.source?.input.file?.includes('node_modules')
    if (isOurs && declaration.prop === 'font-size' && /\dr?px/.test(declaration.value))
      throw declaration.error('Use var(--font-small), -normal, -large, -title or -huge')
  },
}

/** Their names tell their content. The walks load them again and again from this machine, so packing them gains nothing. */
const lastingAssets: Plugin = {
  name: 'lasting-assets',
  configurePreviewServer({ middlewares }) {
    middlewares.use('/assets', (request, response, next) => {
      delete request.headers['accept-encoding']
      response.setHeader('Cache-Control', 'max-age=31536000, immutable')
      next()
    })
  },
}

export default defineConfig({
  plugins: [
    lastingAssets,
    floor(),
    iconFont(),
    pageFileType(),
    largeLibraries(),
    vue(),
    components({ globs: ['src/components/*/*.vue'], resolvers: [VantResolver()], dts: 'src/components.d.ts' }),
    localBackEnd(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  define: { __APP_VERSION__: JSON.stringify(manifest.version), __VUE_OPTIONS_API__: false },
  css: { postcss: { plugins: [fontSizes, rpx] } },
  // Controls are found tag by tag; bundling each find anew would reload the page under the developer's hands.
  optimizeDeps: { exclude: ['vant'], entries: ['src/**/*.{vue,ts}', '!**/*.test.ts'] },
  server: { port, strictPort: true },
  preview: { port, strictPort: true },
  test: {
    include: ['{src,backend}/**/*.test.ts'],
    // A process of its own for each file would take more than twice the time. What is inline begins anew with each file.
    isolate: false,
    setupFiles: 'scripts/freshStart.ts',
    server: { deps: { inline: ['vant', 'pinia'] } },
    env: { TZ: 'Asia/Shanghai' },
    // The rules share the cores with the walks, and some of them seed several worlds.
    testTimeout: 30_000,
  },
})
