// For whatever closes the pages that a push notice has covered. Not part of the index, or the login page would load it.

import { $showModal } from '@/utils/feedback'
import { pages } from './pages'

export const WORK_IS_LOST = '之前打开的页面将关闭，未保存的内容和未完成的操作会丢失'

/**
 * Whether the message centre lies on other pages than those that lead to it. Then a push notice has opened it, and the
 * user hasn't left what is below.
 */
export function isOverWork() {
  const paths = pages.value.map(({ path }) => path)
  const below = paths.slice(1, Math.max(1, paths.lastIndexOf('/pages/message/message')))
  return below.some((path) => !/^\/pages\/(message|todoList)\//.test(path))
}

/** Asks where such pages would close; a no ends the action. */
export const askToLeaveWork = async () => isOverWork() && $showModal({ content: `${WORK_IS_LOST}，确定要继续吗？` })
