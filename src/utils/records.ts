// Records that every layer of the app, and the local back end, know.

export type Maybe<T> = T | null | undefined

/** A number as a reply carries it. `toNumber` reads it. */
export type Numeric = number | string

type AsSent<Value> = Value extends number ? Value | string : Value

/**
 * A record of a reply: each field may be null or missing, and each number may come as text. Only the fields named in
 * `Sure`, the record's identity, are taken as written. A record within it is a `Wire` of its own.
 */
export type Wire<Fields, Sure extends keyof Fields = never> = Pick<Fields, Sure> & {
  [Name in Exclude<keyof Fields, Sure>]?: AsSent<Fields[Name]> | null
}

/** 201, 406 and 59998 are the refusals that a call resolves with; every other one rejects it. */
export type ApiResponse<T> =
  { code: 200; message: string; data: T } | { code: 201 | 406 | 59998; message: string; data?: undefined }

/** A reply made on the phone, for a list or a record that is at hand or put together from other replies. */
export const answered = <T>(data: T): ApiResponse<T> => ({ code: 200, message: '', data })

export interface PageQuery {
  pageNum: number
  pageSize: number
}

export type PageResult<T> = Wire<{
  records: T[]
  total: number
  pages: number
}>

/** For `usePagedList`, of a call that gives its whole list at once. */
export const asOnePage = <T>(reply: ApiResponse<T[] | null>): ApiResponse<PageResult<T>> =>
  reply.code === 200 ? answered({ records: reply.data }) : reply

export interface DictEntry {
  dictLabel: string
  dictValue: number | string
  dictValueStr: string
  /** A sentence that explains the label, in a few dictionaries. */
  dictDesc?: string
  children?: DictEntry[]
}

export interface TokenPair {
  access_token: string
  refresh_token: string
  expires_in: number
}

/** An organization outside the session's own list: in a role's range, or chosen to be managed. */
export type OrganizationSummary = Wire<
  { organizationId: Numeric; organizationName: string; organizationType: number; organizationLevel: number },
  'organizationId'
>

export type Organization = Wire<
  {
    organizationId: number
    organizationName: string
    /** 1 groups others, 2 is a merchant. */
    organizationType: number
    /** 1 is the top of the company's tree. */
    organizationLevel: number
    companyId: number
    companyName: string
    roles: Wire<{ id: number; name: string }>[]
  },
  'organizationId' | 'companyId'
>

export type LoginUserInfo = Wire<
  {
    id: number
    userName: string
    nickName: string
    mobile: string
    avatar: string
    roles: string[]
    authRole: string
    permissions: string[]
    loginCompanyId: number
    loginOrganizationId: number
  },
  'id' | 'loginCompanyId' | 'loginOrganizationId'
>
