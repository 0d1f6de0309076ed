// Makes sure that the walks find a Chromium, and a font for Chinese.
import { spawnSync } from 'node:child_process'
import { findChromium } from './chromium.mjs'

/**
 * On Windows npx is a script that needs a shell to start. A command that can't be started has the
 * status null and so counts as failed.
 */
const run = (command, ...args) =>
  spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status === 0

function installPackages(...names) {
  // With -n, sudo fails instead of stopping to ask for a password.
  const asRoot = process.getuid?.() === 0 ? ['env'] : ['sudo', '-n', 'env']
  const apt = (...args) => run(...asRoot, 'DEBIAN_FRONTEND=noninteractive', 'apt-get', '-qq', ...args)
  if (process.platform !== 'linux') return false
  apt('update')
  return apt('install', '-y', '--no-install-recommends', ...names)
}

/**
 * Where fc-list itself is missing, stdout is empty or null and the font counts as absent, which is
 * why fontconfig is installed along with it.
 */
const hasChineseFont = () => process.platform !== 'linux' || spawnSync('fc-list', [':lang=zh']).stdout?.length > 0

if (!findChromium()) installPackages('chromium-headless-shell') || installPackages('chromium')
if (!findChromium()) run('npx', 'playwright', 'install', 'chromium')
if (!findChromium()) {
  console.error('No Chromium was found or could be installed. Install one, or name it in CHROMIUM_PATH.')
  process.exit(1)
}
if (!hasChineseFont() && !installPackages('fontconfig', 'fonts-noto-cjk')) {
  console.warn('No Chinese font could be installed: the walks run, but their pictures will show boxes.')
}
