/*
 * Covers logging in, a forgotten password, the choice of organization and the forced update.
 */
import { account } from '../../walk'
import type { Screens } from '../screen'

const LOGIN = '/pages/login/login'
const ON_BOTH_BACK_ENDS = account(5)
const RELEASE = {
  code: 102,
  version: '99.0.0',
  url: 'https://store.example/',
  title: '版本99.0.0',
  contents: '修复了一些问题',
}

export const session = {
  [LOGIN]: { as: 'nobody', from: [LOGIN], taps: (app) => [() => app.submitLogin(ON_BOTH_BACK_ENDS)] },
  '/pages/login/forget': { as: 'nobody', from: [LOGIN], way: () => ['忘记密码'] },
  '/pages/organization/organization': { as: [2] },
  '/pages/forcedUpdating/forcedUpdating': {
    from: '/pages/my/my',
    way: (app) => [
      async () => {
        // The route has to stand before the version check is tapped; from then on the app is told
        // of 99.0.0 instead of the server's own answer.
        await app.page.route('**/upgrade-check', (route) => route.fulfill({ json: { result: RELEASE } }))
      },
      app.button(/^关于/),
      app.button(/^版本更新/),
    ],
  },
} satisfies Screens
