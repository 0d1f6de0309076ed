/*
 * Covers the start page, the user's own pages and the two web views, which are opened from a page
 * that links to them.
 */
import type { Screens } from '../screen'

const sure = ['todoItemSubCode', 'configCode']

export const home = {
  '/pages/index/index': [{ sure }, { name: 'with all that can wait', as: [4], taps: () => ['关闭'], sure }],
  '/pages/my/my': {},
  '/pages/webView/webView': { from: '/pages/helpArea/helpArea', way: () => ['常见问题'] },
  '/pages/my/aboutUs/aboutUs': {},
  '/pages/activityWebview/activityWebview': {
    from: '/pages/gallery/gallery?section=网页',
    way: () => ['作为活动打开'],
  },
} satisfies Screens
