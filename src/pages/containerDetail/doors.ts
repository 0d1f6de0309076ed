import type { DoorRef, MachineId } from '@/api/cabinets/cabinet'
import { DOOR_CODES, doorLabel, findDictValueStr } from '@/utils/cabinetCode'
import type { DictEntry } from '@/utils/records'

export interface DoorTab {
  name: string
  number: number
  /** How every call and command addresses this door. */
  ref: DoorRef
}

/** One tab for each door; a count that is missing or absurd gives one to four. */
export function doorTabs(machineId: MachineId, count: number, entries?: DictEntry[]): [DoorTab, ...DoorTab[]] {
  const tab = (number: number) => ({
    name: doorLabel(number),
    number,
    ref: { machineId, doorNum: findDictValueStr(number, entries) },
  })
  const further = DOOR_CODES.map((_, index) => index + 1).filter((number) => number > 1 && number <= count)
  return [tab(1), ...further.map(tab)]
}

export interface QrHosts {
  qrHost: string
  privateQrHost: string
  privateBaseUrl: string
  /** Each is "company id=host". */
  companyQrHosts: string[]
}

/** Where a door's QR code leads; nothing where no host is set. */
export function qrAddress(qrcode: string, session: { companyId?: number; baseUrl: string }, hosts: QrHosts) {
  const prefix = `${session.companyId}=`
  const own = hosts.companyQrHosts.find((each) => each.startsWith(prefix))?.slice(prefix.length)
  const isPrivate = !!hosts.privateBaseUrl && session.baseUrl.includes(hosts.privateBaseUrl)
  const host = own ?? (isPrivate ? hosts.privateQrHost : hosts.qrHost)
  return host ? `${host}/little/v1/${encodeURIComponent(qrcode)}` : undefined
}
