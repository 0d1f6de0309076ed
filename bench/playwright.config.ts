import { defineConfig } from '@playwright/test'
import walks from '../playwright.config'

// One at a time, so that no figure is measured under another's load.
export default defineConfig({
  ...walks,
  testDir: '.',
  testMatch: '*.bench.ts',
  outputDir: '../test-results/walks',
  workers: 1,
  timeout: 300_000,
  use: {
    ...walks.use,
    // A camera that shows a test picture, so that a scanner runs as it does on a phone.
    launchOptions: {
      ...walks.use?.launchOptions,
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    },
  },
})
