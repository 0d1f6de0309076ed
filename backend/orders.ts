/*
 * Answers a search by key among the cabinets the caller may see, cutting each match down to its
 * id, code and name.
 */
import type { MachineMatch } from '../src/api/order'
import { apiConfig, area, caller, ok } from './http'
import { matchesCabinet, visibleCabinets } from './records/cabinets'

const { app } = apiConfig

export const orders = area().get(`${app}/companyMachine/getMachineListByMachineKey`, (c) => {
  // Query values are text: a `limit` that is missing, zero or not a number keeps all matches.
  const { machineKey, limit, isNeedNotValid } = c.req.query()
  const found = visibleCabinets(caller(c))
    .filter((cabinet) => matchesCabinet(cabinet, { machineKey }))
    .filter((cabinet) => isNeedNotValid !== 'false' || cabinet.operaStatus !== 'NOT_ACTIVE')
    .slice(0, Number(limit) || undefined)
  return ok<MachineMatch[]>(
    c,
    found.map(({ machineId, machineCode, machineName }) => ({ machineId, machineCode, machineName })),
  )
})
