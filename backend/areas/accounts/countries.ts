/*
 * Serves a fixed list of countries and regions to whoever is signed in.
 */
import type { Country } from '../../../src/api/accounts/account'
import { apiConfig, area, caller, ok } from '../../http'

const countries: Country[] = [
  { code: 'CN', name: '中国' },
  { code: 'HK', name: '中国香港' },
  { code: 'US', name: '美国' },
  { code: 'BR', name: '巴西' },
  { code: 'SG', name: '新加坡' },
]

export const calls = area().get(`${apiConfig.app}/countryApp/list`, (c) => {
  // Called for its refusal alone; the caller it returns isn't needed.
  caller(c)
  return ok<Country[]>(c, countries)
})
