import { app } from '@/utils/address'
import { read } from '@/utils/request'

/** A country or region that a phone number may belong to. */
export interface Country {
  /** Such as "CN". */
  code: string
  name: string
}

/** In the order in which they are offered; the first is the default. */
export const getCountryList = () => read<Country[] | null>(app`/countryApp/list`)
