import type { DictEntry, Maybe, Numeric } from './records'
import { decodeAddress } from './webAddress'

/** The hosts whose links have a form of their own; screens pass `settings`. */
interface CodeHosts {
  partnerShoppingHost: string
  partnerQrHost: string
  consumerH5Host: string
}

export interface CabinetCode {
  /** What the back end takes as `shoppingCode` or `machineCode`. Whether it names a cabinet is for it to say. */
  code: string
  doorNum: 1 | 2
  /** "weight" is a cabinet of the payment platform, whose door the app can't open. */
  kind: 'weight' | 'own'
  /** The link is the one for paying by face, not the cabinet's sticker. */
  isFacePayment: boolean
}

const TERMINAL_ID = /terminalId[^&=]*=([^&=]*)/

function terminalIdOf(link: string) {
  try {
    return decodeURIComponent(link).match(TERMINAL_ID)?.[1]
  } catch {
    return undefined
  }
}

function codeOf(text: string, hosts: CodeHosts, { readsWebLinks = true } = {}) {
  // A host that isn't set must not match every link.
  const isAt = (host: string, path: string) => !!host && text.includes(host + path)
  const pieces = text.split('/')
  const last = pieces.at(-1) ?? ''
  if (isAt(hosts.partnerShoppingHost, '/shopping/')) {
    return [pieces.at(-2), ...last.split('?n=', 2)].filter(Boolean).join('-')
  }
  if (isAt(hosts.partnerQrHost, '/mp/f/')) return text.match(/cabinet_code=([^&]+)/)?.[1]
  const isWebLink = isAt(hosts.consumerH5Host, '/') || last.includes('?code=')
  if (readsWebLinks && isWebLink) return text.match(/[?&]code=([^&?]*)/)?.[1]?.trim()
  return last.split('?')[0]
}

/** What a scanned text says about a cabinet; nothing when it holds no code. */
export function parseCabinetCode(text: string, hosts: CodeHosts): CabinetCode | undefined {
  const kind = text.includes('alipays') ? 'weight' : 'own'
  const code = kind === 'weight' ? terminalIdOf(text) : codeOf(text, hosts)
  if (!code) return undefined
  // The right door of a two-door cabinet has a code of its own, which begins with R.
  const doorNum = kind === 'own' && /^r/i.test(code) ? 2 : 1
  return { code, doorNum, kind, isFacePayment: kind === 'own' && text.includes('?avFace') }
}

/** The shopping code as the self-test reads it: from a door's sticker, and not from the consumer's web links. */
export const parseStickerCode = (text: string, hosts: CodeHosts) =>
  (text.includes('alipays')
    ? decodeAddress(text).match(TERMINAL_ID)?.[1]
    : codeOf(text, hosts, { readsWebLinks: false })) || undefined

/** The doors 1 to 4, as the back end names them. */
export const DOOR_CODES = ['DEFAULT_DOOR', 'RIGHT_DOOR', 'THIRD_DOOR', 'FOURTH_DOOR'] as const

/**
 * The code of a door's number, from the dictionary `machine_opera_door` or, while that is missing, the fixed one.
 * A number that neither knows gives an empty code, which the back end refuses: a command must never reach another door.
 */
export function findDictValueStr(doorNum: number | string, entries: readonly DictEntry[] = []): string {
  const entry = entries.find(({ dictValue }) => String(dictValue) === String(doorNum))
  return entry?.dictValueStr ?? DOOR_CODES[Number(doorNum) - 1] ?? ''
}

/** 1 to 4; nothing for any other code. */
export const doorNumber = (doorNum?: string | null) =>
  (DOOR_CODES as readonly unknown[]).indexOf(doorNum) + 1 || undefined

/** "2门" for 2, where a record or a list gives the door's number in place of its code. */
export const doorLabel = (number: Maybe<Numeric>) => `${number || '--'}门`

/** "1门" to "4门"; empty for any other code. */
export const getDoorNum = (doorNum?: string | null) => (doorNumber(doorNum) ? doorLabel(doorNumber(doorNum)) : '')

/** As `getDoorNum`, for records in which a missing door is the first one. */
export const getDoor = (doorNum?: string | null) => getDoorNum(doorNum || DOOR_CODES[0]) || '--'

/** The door's label as it follows a cabinet's code or name. A cabinet with one door has none. */
export function doorSuffix(
  { doors, doorNum }: { doors?: number | string | null; doorNum?: string | null },
  before = '(',
) {
  const label = Number(doors) > 1 && getDoorNum(doorNum)
  const after = before === '(' ? ')' : ''
  return label ? before + label + after : ''
}

/** The first two doors, for someone who stands before them. */
export const DOOR_SIDES = [
  { value: 'DEFAULT_DOOR', label: '左门' },
  { value: 'RIGHT_DOOR', label: '右门' },
]

/** Tells the rows of a list of doors apart. */
export const doorKey = ({ machineId, doorNum }: { machineId: number | string; doorNum?: string | null }) =>
  `${machineId} ${doorNum}`
