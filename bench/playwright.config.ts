import { defineConfig } from '@playwright/test'
import walks from '../playwright.config'

// One at a time, so that no figure is measured under another's load.
export default defineConfig({
  ...walks,
  testDir: '.',
  testMatch: '*.bench.ts',
  outputDir: '../test-results',
  workers: 1,
  timeout: 300_000,
})
