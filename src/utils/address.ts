import { apiConfig } from './apiConfig'

type Value = string | number | boolean | null | undefined
export type Query = Record<string, Value | readonly Value[]>

/** A list repeats its name. Empty text and null are left out; 0 and false are sent. */
export const queryText = (query: object) =>
  Object.entries(query)
    .flatMap(([name, values]) =>
      [values]
        .flat()
        .filter((value) => value !== '' && value !== null && value !== undefined)
        .map((value) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`),
    )
    .join('&')

export function withQuery(address: string, query: object = {}) {
  const text = queryText(query)
  const [beforeHash = '', hash = ''] = address.split(/(#.*)/)
  return text ? `${beforeHash}${beforeHash.includes('?') ? '&' : '?'}${text}${hash}` : address
}

const service =
  (prefix: string) =>
  (literals: TemplateStringsArray, ...pieces: (string | number)[]) =>
    prefix + String.raw(literals, ...pieces.map(encodeURIComponent))

// Tags for the services' addresses. Whatever is filled in stays one piece of the path.
export const uaa = service(apiConfig.uaa)
export const admin = service(apiConfig.admin)
export const base = service(apiConfig.base)
export const app = service(apiConfig.app)
export const reporter = service(apiConfig.reporter)
export const business = service(apiConfig.business)

/** "", "." and ".." can't be encoded: as a piece of a path each leads to another call. */
export const leadsElsewhere = (path: string) => /\/\.{0,2}(\/|$)/.test(path)
