import type { App } from '../../walk'
import { HEAD_OFFICE, type Screens } from '../screen'

const report = (app: App, index: number) => app.screen.getByRole('tab').nth(index)
const sure = ['todoItemSubCode', 'configCode']

export const home = {
  '/pages/index/index': [{ sure }, { name: 'with all that can wait', as: [4], taps: () => ['关闭'], sure }],
  '/pages/my/my': {},
  '/pages/statistics/statistics': [
    {
      as: HEAD_OFFICE,
      taps: (app) => [report(app, 1), app.field('商品分类'), '关闭', report(app, 2), report(app, 3), '销售商品数据'],
    },
    { name: "a merchant's own reports", taps: (app) => ['昨日', report(app, 2), report(app, 3), '上月'] },
  ],
  '/pages/webView/webView': { from: '/pages/helpArea/helpArea', way: () => ['常见问题'] },
  '/pages/my/aboutUs/aboutUs': {},
  '/pages/activityWebview/activityWebview': {
    from: '/pages/gallery/gallery?section=网页',
    way: () => ['作为活动打开'],
  },
} satisfies Screens
