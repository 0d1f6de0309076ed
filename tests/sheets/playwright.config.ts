/*
 * Turns the main configuration into a run that takes pictures in a phone-sized window and lays
 * them out last.
 */
import { defineConfig } from '@playwright/test'
import walks from '../../playwright.config'

export const PHONE = { width: 360, height: 780 }

export default defineConfig({
  ...walks,
  testDir: '.',
  testMatch: 'shoot.ts',
  outputDir: '../../test-results/walks',
  globalTeardown: './lay.ts',
  timeout: 180_000,
  use: { ...walks.use, viewport: PHONE },
})
