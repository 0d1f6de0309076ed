import { defineConfig } from '@playwright/test'
import walks from '../../playwright.config'

export default defineConfig({
  ...walks,
  testDir: '.',
  testMatch: 'shoot.ts',
  outputDir: '../../test-results',
  globalTeardown: './lay.ts',
  timeout: 180_000,
  use: { ...walks.use, viewport: { width: 360, height: 780 } },
})
