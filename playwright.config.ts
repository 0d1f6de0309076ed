import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium.mjs'

// Not the port of `npm start`, so that both can run at once.
const port = process.env.PORT ?? '4173'

// The back end, the browser and the walks must agree on what "today" is.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  testDir: 'tests',
  // Beside the contact sheets, which outlast a run.
  outputDir: 'test-results/walks',
  fullyParallel: true,
  workers: '100%',
  forbidOnly: !!process.env.CI,
  // A walk that passes only the second time is listed as flaky: mend it.
  retries: 1,
  reporter: 'list',
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    reducedMotion: 'reduce',
    locale: 'zh-CN',
    timezoneId: process.env.TZ,
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findChromium() },
  },
  webServer: { command: 'npm run preview', port: Number(port), env: { PORT: port } },
})
