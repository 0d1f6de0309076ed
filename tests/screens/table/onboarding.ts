/*
 * Walks through the payment services and the form behind them, once as it stands and once open for
 * changes.
 */
import { row } from '../../onboarding/onboardingWalk'
import type { App } from '../../walk'
import { type Screens, withAllRows } from '../screen'

/**
 * A locator is looked up only when it is tapped, so one pattern serves four times: after a tap on
 * (1/5) it would find (2/5).
 */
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
      // The further taps need the page on which `forward` ends.
      taps: (app) => [...forward(app), row(app, '开户银行').getByRole('button'), '关闭', '提交资料'],
      sure: ['regionCode', 'bankAliasCode'],
    },
  ],
} satisfies Screens
