/*
 * Puts the app into a logged-in state with chosen pages open, without the login form. `sessionOf`
 * fetches a session from the back end; `startApp` writes it and the page stack into the browser
 * and reloads. That needs a document of the app's origin, hence `stopApp` before it, and `resume`
 * joins the three. `reopenPages` spares the reload and has the running app rebuild its stack from
 * the history state.
 */
import { expect, type Page } from '@playwright/test'
import { loadEnv } from 'vite'
import { apiConfig, PASSWORD_GRANT } from '../src/utils/apiConfig'
import type { LoginUserInfo, Organization, PageResult, TokenPair } from '../src/utils/records'

const settings = loadEnv('demo', '.')

/** Logs in by the calls alone, and gives what the login page and the home tab would leave on the phone. */
export async function sessionOf({ request }: Page, username: string, password: string, organizationName?: string) {
  // Unwraps `data` from the reply. What counts is the code inside the body, and the path becomes
  // the message when that isn't 200.
  async function call<Data>(path: string, options: Parameters<typeof request.fetch>[1]): Promise<Data> {
    const reply = await (await request.fetch(path, options)).json()
    expect(reply, path).toMatchObject({ code: 200 })
    return reply.data
  }
  const tokens = await call<TokenPair>(`${apiConfig.uaa}/oauth/token`, {
    method: 'POST',
    headers: { Authorization: `Basic ${settings.VITE_CLIENT_CREDENTIAL}` },
    form: { grant_type: PASSWORD_GRANT, username, password },
  })
  const headers = { Authorization: `Bearer ${tokens.access_token}` }
  const { records } = await call<PageResult<Organization>>(`${apiConfig.app}/organizationApp/user/page`, {
    headers,
    params: { pageNo: 1, pageSize: 1000 },
  })
  // Without a name, the first organization is taken.
  const organization = records?.find((each) => !organizationName || each.organizationName === organizationName)
  if (!organization) throw new Error(`${username} doesn't work in ${organizationName}`)
  const { companyId, organizationId } = organization
  const within = { ...headers, 'x-company-header': `${companyId}`, 'x-organization-header': `${organizationId}` }
  const userInfo = await call<LoginUserInfo>(`${apiConfig.app}/userApp/loginOrganization`, {
    method: 'POST',
    headers: within,
    data: {},
  })
  const grayCheck = await call<boolean>(`${apiConfig.business}/api/feature/gray/check`, {
    headers: within,
    params: { featureKey: 'new-order-flow', companyId },
  })
  // `startApp` seals `secrets` and stores each property of `plain` under its own name, so these
  // names must be the ones that the app reads.
  return {
    secrets: { 'Admin-Token': tokens.access_token, 'Refresh-Token': tokens.refresh_token, password },
    plain: {
      username,
      userInfo,
      authRole: userInfo.authRole,
      companyId,
      organizationId,
      organizationInfo: organization,
      grayCheck,
      isCheckAgreement: true,
      checkPwdTime: Date.now(),
      themeClass: `${companyId}` === settings.VITE_GREEN_THEME_COMPANY_ID ? 'theme-green' : 'theme-orange',
    },
  }
}

/** Starts the app as after a reload: logged in, with these pages open from the tab upwards. */
export async function resume(page: Page, urls: string[], ...login: [string, string, string?]) {
  // Both can run side by side: the login calls go through the page's request context, not through
  // the document that is being replaced.
  const [session] = await Promise.all([sessionOf(page, ...login), stopApp(page)])
  await startApp(page, urls, session)
}

/** Any page of the app's origin will do for reaching its storage. */
export const stopApp = (page: Page) => page.goto('/local/documents/privacy')

export async function startApp(page: Page, urls: string[], session: Record<'secrets' | 'plain', object>) {
  await page.evaluate(
    async ({ secrets, plain, urls }) => {
      for (const [name, value] of Object.entries(plain)) localStorage.setItem(name, JSON.stringify(value))

      // As `platform/credentials` seals them.
      const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
      // Decrypting takes the same iv again, so it is stored beside the key and the bytes.
      const iv = crypto.getRandomValues(new Uint8Array(12))
      const text = new TextEncoder().encode(JSON.stringify(secrets))
      const bytes = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, text)
      // Waits for the transaction to complete, not just for `put`, since the reload that follows
      // could otherwise come before the credentials are stored.
      await new Promise((resolve) => {
        const opening = indexedDB.open('quellmark')
        opening.onupgradeneeded = () => opening.result.createObjectStore('credentials')
        opening.onsuccess = () => {
          const writing = opening.result.transaction('credentials', 'readwrite')
          writing.objectStore('credentials').put({ key, iv, bytes }, 'credentials')
          writing.oncomplete = resolve
        }
      })

      // As `platform/pageHistory` keeps them.
      history.replaceState({ urls: [], sealed: false }, '', `/#${urls[0]}`)
      // Each entry holds the stack up to its own page. For a, b and c the pushed stacks are [a],
      // [a, b] and [a, b, c], so each step back takes off one page.
      for (const [index, url] of urls.entries())
        history.pushState({ urls: urls.slice(0, index + 1), sealed: false }, '', `/#${url}`)
    },
    { ...session, urls },
  )
  await page.reload()
}

/**
 * Closes all pages but the tab, without asking them, and opens the others anew. Gives false where an overlay lies over
 * them, which only a new start takes away.
 */
export const reopenPages = (page: Page, urls: string[]) =>
  page.evaluate(async ([tab, ...others]) => {
    const onTop = () => document.querySelector('.page:not([inert])')
    async function follow() {
      // Noted before the event; otherwise a change made at once would go unseen and the loop would
      // run into its limit.
      const before = onTop()
      const limit = performance.now() + 20_000
      // Neither `pushState` nor `replaceState` fires this event, so the app has to be told by
      // hand.
      dispatchEvent(new PopStateEvent('popstate'))
      // Ends once the page on top is another element than before; a moment without any page
      // doesn't count.
      while (!onTop() || onTop() === before) {
        if (performance.now() > limit) throw new Error('The app does not open its pages anew')
        await new Promise(requestAnimationFrame)
      }
    }
    if (document.querySelector('.page.is-overlay')) return false
    const open: string[] = history.state.urls
    if (open.length > 1) {
      // The other addresses lead nowhere.
      history.replaceState({ urls: [tab, ...open.slice(1).fill('')], sealed: false }, '', '#')
      await follow()
    }
    if (others.length === 0) return true
    // With x and y as the others this pushes [tab, x], then [tab, x, y]. The app is told once,
    // after the last.
    for (const index of others.keys()) {
      const urls = [tab, ...others.slice(0, index + 1)]
      history.pushState({ urls, sealed: false }, '', `/#${urls.at(-1)}`)
    }
    await follow()
    return true
  }, urls)
