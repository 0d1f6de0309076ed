/** The services behind the one base address. */
export const apiConfig = {
  uaa: '/api-uaa',
  admin: '/api-admin',
  base: '/api-base',
  app: '/api-merchant-admin-app',
  reporter: '/api-merchant-admin-reporter',
  business: '/api-business',
} as const

export const PASSWORD_GRANT = 'jxopekfp_qcjha_tzbzkqxy'
export const REFRESH_GRANT = 'kaw_wsiomszw_dxbas_smgbfjz_ktasj'
