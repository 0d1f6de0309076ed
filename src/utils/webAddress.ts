import { queryText } from './address'

export interface Trust {
  ownOrigin: string
  /** Hosts whose pages are shown inside the app. */
  documentHosts: string[]
  /** Hosts that are also handed the user's login. */
  activityHosts: string[]
}

interface WebAddress {
  /** The address as it was judged. The text given could mean something else to a frame, which reads it as relative. */
  href: string
  origin: string
  kind: 'activity' | 'document' | 'foreign'
}

function parse(text: string) {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

export const hostOf = (text: string) => parse(text)?.host

/** An activity's address may come percent-encoded. */
export function decodeAddress(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** At the very end: after a "#" the login stays in the page, whose router reads it, and never reaches its server. */
export function withLogin(address: string, login: object) {
  const text = queryText(login)
  return text ? `${address}${/\?[^#]*$/.test(address) ? '&' : '?'}${text}` : address
}

/** Whose page an address names; nothing for what is no web address. */
export function judgeAddress(text: string, trust: Trust): WebAddress | undefined {
  const url = parse(text)
  if (url?.protocol !== 'https:' && url?.protocol !== 'http:') return undefined
  const { href, origin, host } = url
  // Anybody on the line can read and change plain http; only the local back end speaks it.
  const isSafe = url.protocol === 'https:' || origin === trust.ownOrigin
  const isAmong = (hosts: string[]) => isSafe && hosts.some((each) => each.toLowerCase() === host)
  if (isAmong(trust.activityHosts)) return { href, origin, kind: 'activity' }
  return { href, origin, kind: isAmong(trust.documentHosts) ? 'document' : 'foreign' }
}
