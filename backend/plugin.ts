/*
 * Runs the local back end inside a Vite server: `mount` loads it, answers its paths among the
 * middlewares and hands it socket upgrades. The preview just mounts it; the dev server also prints
 * a login hint and restarts when a TypeScript file of this folder changes.
 */
import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import { normalizePath, type Plugin, runnerImport, type ViteDevServer } from 'vite'

const folder = normalizePath(fileURLToPath(new URL('.', import.meta.url)))

async function mount({ middlewares, httpServer }: Pick<ViteDevServer, 'middlewares' | 'httpServer'>) {
  const { module } = await runnerImport<typeof import('./server')>(`${folder}server.ts`)
  // By default the adapter replaces the global `Request` and `Response`, which Vite and its
  // plugins share in this process.
  const answer = getRequestListener(module.createBackEnd().fetch, { overrideGlobalObjects: false })
  middlewares.use((request, response, next) =>
    /^\/(api-|private\/|local\/)/.test(request.url ?? '') ? answer(request, response) : next(),
  )
  httpServer?.on('upgrade', module.acceptSocket)
}

/** Serves the local back end from Vite's own port, in the dev server and in the preview. */
export const localBackEnd = (): Plugin => ({
  name: 'local-back-end',
  apply: (_, { mode }) => mode === 'demo',
  configurePreviewServer: mount,
  configureServer(server) {
    const { printUrls } = server
    server.printUrls = () => {
      printUrls()
      server.config.logger.info('  Log in as 13800000001 with the password quell2026; README.md has more accounts.')
    }
    server.watcher.on('all', (_, file) => {
      // Watched paths may have backslashes on Windows, while `folder` has forward slashes, so both
      // are normalized before the prefix is compared.
      if (file.endsWith('.ts') && normalizePath(file).startsWith(folder)) server.restart()
    })
    return mount(server)
  },
})
