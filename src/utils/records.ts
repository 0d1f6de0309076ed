// Records that every layer of the app, and the local back end, know.

/** 201, 406 and 59998 are the refusals that a call resolves with; every other one rejects it. */
export type ApiResponse<T> =
  { code: 200; message: string; data: T } | { code: 201 | 406 | 59998; message: string; data?: undefined }

export interface PageQuery {
  pageNum: number
  pageSize: number
}

export interface PageResult<T> {
  records: T[]
  total: number
  pages: number
}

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

export interface Organization {
  organizationId: number
  organizationName: string
  /** 1 groups others, 2 is a merchant. Some back ends send it, like the level, as text. */
  organizationType: number | string
  /** 1 is the top of the company's tree. */
  organizationLevel: number | string
  companyId: number
  companyName: string
  roles?: { name: string }[]
}

export interface LoginUserInfo {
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
}
