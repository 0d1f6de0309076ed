import { NoReply, send } from '@/platform/http'
import { settings } from '@/settings'
import { queryText, uaa } from '../address'
import { getAuthRole, getBaseUrl, getCompanyId, getOrganizationId, getUsername } from '../storageUtil'
import { goesWithoutRole } from './paths'

export interface Call {
  url: string
  /** POST with a body, else GET, unless said otherwise. */
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  query?: object
  /** Sent as JSON; a text is sent bare. */
  body?: object | string
  /** These win over the session's own. */
  headers?: Record<string, string>
  /** For a call to a back end other than the session's. */
  baseUrl?: string
  hideLoading?: boolean
  /** The codes that the screen answers itself: they reject with a `Refusal`, and nothing is shown. */
  answers?: number[]
  /** A read whose reply matters to more than the page that asks. */
  appWide?: boolean
  /** A write that does no harm twice, or whose page finds out by itself whether a lost one has arrived. */
  repeatable?: boolean
  /** A write that the user didn't ask for, or that does no harm twice: losing its reply is a failure like any other. */
  incidental?: boolean
}

interface Body {
  code?: number
  message?: string
  msg?: string
  data?: unknown
}

export interface Reply {
  status: number
  /** Absent where the reply is no JSON record, such as an empty one or a gateway's error page. */
  body?: Body
}

export const baseUrl = () => getBaseUrl() || settings.baseUrl

function parseBody(text: string): Body | undefined {
  try {
    const body = JSON.parse(text)
    return typeof body === 'object' && body !== null ? body : undefined
  } catch {
    return undefined
  }
}

export const exchange = (...call: Parameters<typeof send>): Promise<Reply | NoReply> =>
  send(...call).then(
    ({ status, text }) => ({ status, body: parseBody(text) }),
    (error: unknown) => (error instanceof NoReply ? error : Promise.reject(error)),
  )

export const isHttpSuccess = ({ status }: Reply) => status >= 200 && status < 300

export const isServiceMissing = (body?: Body) =>
  !!body?.message?.includes('Load balancer does not have available server')

/** What to say about a call that got no reply, or none that the back end's services wrote. */
export function failureText(reply: Reply | NoReply) {
  if (reply instanceof NoReply) return reply.timedOut ? '系统接口请求超时' : '后端接口连接异常'
  const { code, message } = reply.body ?? {}
  if (code === 500) return '服务不可用，请稍后重试'
  if (code === 503) return '服务失败，请稍后重试'
  if (isServiceMissing(reply.body)) return '负载失败，未发现服务'
  // Without a code it is a framework's or a gateway's own message, in English.
  return (code && message) || `系统接口${reply.status}异常`
}

function userName({ body, query }: Pick<Call, 'body' | 'query'>) {
  const named = [body, query].flatMap((fields) =>
    ['username', 'mobile', 'phone', 'account'].map((name) => Reflect.get(Object(fields), name)),
  )
  // A header can't hold what isn't ASCII, and the whole call would fail on it.
  return String([getUsername(), ...named].find(Boolean) ?? '').replace(/[^ -~]+/g, encodeURIComponent)
}

export function sessionHeaders(call: Call, token: string): Record<string, string> {
  const [company, organization] = [getCompanyId(), getOrganizationId()]
  const headers = {
    'Content-Type': 'application/json;charset=utf-8',
    Authorization: token && `Bearer ${token}`,
    'X-User-Name': userName(call),
    'x-admin-app-auth-header': goesWithoutRole(call.url) ? '' : getAuthRole(),
    'q-m-v-version': 'morvaten',
    'x-company-header': company && organization ? String(company) : '',
    'x-organization-header': company && organization ? String(organization) : '',
    'qmv-request-source': 'APP',
    'qmv-frontend-version': settings.version,
  }
  return { ...Object.fromEntries(Object.entries(headers).filter(([, value]) => value)), ...call.headers }
}

export const TOKEN_PATH = uaa`/oauth/token`

export const postGrant = (backEnd: string, grant: Record<string, string>, headers: Record<string, string>) =>
  exchange(backEnd + TOKEN_PATH, {
    method: 'POST',
    body: queryText(grant),
    headers: {
      ...headers,
      'Content-Type': 'application/x-www-form-urlencoded',
      Authorization: `Basic ${settings.clientCredential}`,
    },
  })
