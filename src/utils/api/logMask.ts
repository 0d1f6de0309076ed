const SECRET_NAME = new RegExp(
  [
    // `code` alone is the one sent by text message; those of cabinets, doors and goods are what the log is read for.
    'password|pwd|token|secret|^(sms|verify|verification)?code$',
    'account|bankno|cardno|holder|openid',
    'identity|idcard|certno|checkfiled|phone|mobile|email',
    '(user|nick|real|legal|admin|contact|mch)name|signuser',
  ].join('|'),
  'i',
)
/** Mobile numbers, identity numbers and e-mail addresses, under whatever name and within any sentence. */
const PERSONAL = /\b((86)?1[3-9]\d{9}|\d{6}(19|20)\d\d[01]\d[0-3]\d{4}[\dX])\b|[\w.+-]{1,64}(@|%40)[\w-]+(\.[\w-]+)+/gi
const MASK = '***'
const MAX_LENGTH = 2000

/** Calls that carry little besides passwords, codes and identity papers. */
const SECRET_CALLS = ['/oauth/', '/userApp/', '/subMchPayInfoApp']

function maskPair(pair: string) {
  const [name = '', value] = pair.split('=')
  return value !== undefined && SECRET_NAME.test(name) ? `${name}=${MASK}` : pair
}

/** A text may be JSON, a form, or an address with a query. */
function maskText(text: string): string {
  if (/^\s*[[{]/.test(text)) {
    try {
      return JSON.stringify(mask(JSON.parse(text)))
    } catch {}
  }
  return text.replace(/[^?&#]+/g, maskPair).replace(PERSONAL, MASK)
}

function mask(value: unknown): unknown {
  if (typeof value === 'string') return maskText(value)
  if (Array.isArray(value)) return value.map(mask)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => [name, SECRET_NAME.test(name) ? MASK : mask(inner)]),
  )
}

function cut(value: unknown) {
  const text = typeof value === 'string' ? value : (JSON.stringify(value) ?? '')
  return text.length > MAX_LENGTH ? `${text.slice(0, MAX_LENGTH)}…` : value
}

export interface LogInfo {
  url?: string
  params?: unknown
  resolve?: { code?: number; data?: unknown }
  [field: string]: unknown
}

/** What may leave the phone of a log record. */
export function maskLogInfo(info: LogInfo): LogInfo {
  const masked = mask(info) as LogInfo
  // The reply's own code is no secret, and the very thing that the log is read for.
  if (masked.resolve?.code) masked.resolve.code = info.resolve?.code
  const withheld = SECRET_CALLS.some((path) => info.url?.includes(path)) ? ['params', 'resolve'] : []
  return Object.fromEntries(
    Object.entries(masked)
      .filter(([name]) => !withheld.includes(name))
      .map(([name, value]) => [name, cut(value)]),
  )
}
