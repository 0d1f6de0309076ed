import { HOME_PAGE, LOGIN_PAGE } from '@/routes'
import { pathOf, routeOf } from '@/stack/pages'
import { isSignedIn } from '@/store/user'
import { grantedTabs } from './tabs'

/** The pages to show for those that a reload or a typed address asks for. */
export function admit(wanted: string[]): string[] {
  // Whoever opened an overlay opens it again if it is still due.
  const [lowest = HOME_PAGE, ...above] = wanted.filter((url) => !routeOf(url)?.overlay)
  // The tabs and the login page take no query.
  const bottom = pathOf(lowest)
  if (!isSignedIn()) {
    const isOpen = bottom === LOGIN_PAGE && above.every((url) => routeOf(url)?.open)
    return [LOGIN_PAGE, ...(isOpen ? above : [])]
  }
  if (bottom === LOGIN_PAGE) return [HOME_PAGE]
  if (!routeOf(bottom)?.tab) return [HOME_PAGE, lowest]
  return grantedTabs().some((tab) => tab.path === bottom) ? [bottom, ...above] : [HOME_PAGE]
}
