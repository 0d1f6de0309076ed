/*
 * Tells how account 4 reaches the message centre, its detail pages and the to-do list.
 */
import type { Screen, Screens } from '../screen'

const CENTRE = '/pages/message/message'

const firstMessage = (kind: string): Screen => ({
  as: [4],
  from: CENTRE,
  // Labels are matched by their start alone, so whatever follows the kind doesn't matter.
  way: (app) => [app.tab(new RegExp(`^${kind}`)), app.screen.getByRole('article').first()],
})

export const messages = {
  [CENTRE]: {
    as: [4],
    taps: (app) => ['系统公告', '品牌与营销', '用户反馈', '其他'].map((name) => app.tab(new RegExp(`^${name}`))),
  },
  '/pages/message/detail/detail': firstMessage('品牌与营销'),
  '/pages/message/detail/feedback': firstMessage('用户反馈'),
  '/pages/todoList/todoList': { as: [4], sure: ['todoItemSubCode'] },
} satisfies Screens
