import { row } from '../../onboardingWalk'
import type { App } from '../../walk'
import type { Screens, Step } from '../screen'

/** Only the rows in sight are drawn, and every round must see the same ones: these steps have them all in sight. */
function withAllRows({ page }: App, steps: Step[]) {
  const size = page.viewportSize() ?? { width: 390, height: 844 }
  return [() => page.setViewportSize({ ...size, height: 5000 }), ...steps, () => page.setViewportSize(size)]
}

const forward = (app: App) => Array.from({ length: 4 }, () => app.button(/^\(\d\/\d\) 下一[步页]$/))

export const onboarding = {
  '/pages/payManage/serviceList/serviceList': {
    taps: (app) =>
      withAllRows(app, [
        ...[app.button('查看原因').first(), '关闭'],
        ...['立即进行微信签约', '关闭'],
        ...['立即进行微信验证', app.tab('账户打款'), '关闭'],
      ]),
    steering: ['wxApplymentStatus', 'emplaceStatus'],
  },
  '/pages/payManage/entryInformation/entryInformation': [
    {
      query: 'payInfoId=3200009&entrySuccess=1',
      taps: forward,
      sure: ['regionCode'],
      steering: ['subMerchantType'],
    },
    {
      name: 'open for changes',
      query: 'payInfoId=3200003&wxApplymentStatus=UN_APPLY&aliApplymentStatus=UN_APPLY',
      taps: (app) => [...forward(app), row(app, '开户银行').getByRole('button'), '关闭', '提交资料'],
      sure: ['regionCode', 'bankAliasCode'],
    },
  ],
} satisfies Screens
