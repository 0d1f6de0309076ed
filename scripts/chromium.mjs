import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

const onPath = (name) => (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name))

/** @returns {string | undefined} */
export const findChromium = () =>
  [
    process.env.CHROMIUM_PATH,
    // Without a browser's own windows, a walk takes less than half the work.
    ...onPath('chromium-headless-shell'),
    chromium.executablePath(),
    ...['chromium', 'chromium-browser', 'google-chrome'].flatMap(onPath),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  ].find((path) => path && existsSync(path))
