/*
 * Answers two dictionary lookups for signed-in callers. Each reads a list of names from the
 * request body and hands it to the same lookUp, one against the type dictionaries, the other
 * against the enums.
 */
import type { DictEntry } from '../../../src/utils/records'
import { apiConfig, area, ok, signedIn } from '../../http'
import { enums, lookUp, dictionaries as types } from '../../records/dictionaries'

interface Names {
  dictType: string[]
  systemEnum: string[]
}

export const calls = area()
  .post(`${apiConfig.admin}/dict/data/mulitType`, async (c) => {
    signedIn(c)
    const { dictType } = await c.req.json<Names>()
    return ok<Record<string, DictEntry[]>>(c, lookUp(types, dictType))
  })
  .post(`${apiConfig.admin}/dict/data/mulitEnum`, async (c) => {
    signedIn(c)
    const { systemEnum } = await c.req.json<Names>()
    return ok<Record<string, DictEntry[]>>(c, lookUp(enums, systemEnum))
  })
