import { scanCode } from '@/platform/scanner'
import { settings } from '@/settings'
import { parseCabinetCode } from '@/utils/cabinetCode'

export const MACHINE_KEY_HINT = '货柜名称/货柜编码/购物码'

/** The shopping code of a scanned sticker: empty for a text without one, and nothing if the user gave up. */
export async function scanMachineKey() {
  const scanned = await scanCode({ kind: 'qr' })
  return scanned === undefined ? undefined : (parseCabinetCode(scanned, settings)?.code ?? '')
}
