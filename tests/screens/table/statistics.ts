/*
 * Walks through the reports, once for the head office and once for a merchant.
 */
import type { App } from '../../walk'
import { HEAD_OFFICE, type Screens } from '../screen'

/**
 * Reports are found by place, counted from zero: 1 is the second tab.
 */
const report = (app: App, index: number) => app.screen.getByRole('tab').nth(index)

export const statistics = {
  '/pages/statistics/statistics': [
    {
      as: HEAD_OFFICE,
      taps: (app) => [report(app, 1), app.field('商品分类'), '关闭', report(app, 2), report(app, 3), '销售商品数据'],
    },
    { name: "a merchant's own reports", taps: (app) => ['昨日', report(app, 2), report(app, 3), '上月'] },
  ],
} satisfies Screens
