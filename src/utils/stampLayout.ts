/*
 * Works out sizes and positions for text stamped on images, without drawing anything. A voucher is
 * first fitted within its largest side, and its lines are then placed up from the bottom of the
 * fitted size. Other text gets either one central point or a grid, computed from the size passed
 * in.
 */
import type { Size } from '@/platform/canvas'

export const VOUCHER_SIDE = 1500
export const LICENCE_SIDE = 3000

export interface VoucherInfo {
  /** Where the photo was taken. */
  addImgRess?: string | null
  machineName?: string | null
}

export function fitWithin({ width, height }: Size, largestSide: number): Size {
  // With `largestSide` among them, a smaller image is never enlarged: 800 × 600 stays so.
  const longest = Math.max(width, height, largestSide)
  // Multiplying first keeps the longest side exact despite the floor. A very thin image keeps at
  // least one pixel.
  const scaled = (side: number) => Math.max(1, Math.floor((side * largestSide) / longest))
  return { width: scaled(width), height: scaled(height) }
}

/** Where the lines of a voucher's stamp stand; `y` is a line's top. */
export function voucherLayout(original: Size, time: string, { addImgRess, machineName }: VoucherInfo) {
  const { width, height } = fitWithin(original, VOUCHER_SIDE)
  const scale = Math.min(width / original.width, height / original.height)
  const fontSize = Math.max(20, Math.floor(28 * scale))
  const margin = Math.max(15, Math.floor(20 * scale))
  const gap = Math.max(10, Math.floor(15 * scale))
  // Leaves room for three lines however many follow, so the first stands at the same height.
  const top = height - 3 * margin - 2 * fontSize - gap
  // `icon` is numbered before empty lines drop out, `y` after, so no gap remains.
  const lines = [time, addImgRess, machineName]
    .map((text, icon) => ({ text: text?.trim() ?? '', icon }))
    .filter(({ text }) => text)
    .map((line, index) => ({ ...line, y: top + index * (fontSize + gap) }))
  return { fontSize, margin, lines }
}

/** The text is turned by `degrees` around each of `points`, and stands `offset` from it both ways. */
export function textLayout({ width, height }: Size, repeat: boolean) {
  const fontSize = Math.max(12, Math.floor(width / 25))
  if (!repeat) return { fontSize, degrees: -20, offset: 0, points: [{ x: width / 2, y: height / 2 }] }
  const steps = (end: number, step: number) => Array.from({ length: Math.ceil(end / step) }, (_, index) => index * step)
  const points = steps(height, 4 * fontSize).flatMap((y) => steps(width, 6 * fontSize).map((x) => ({ x, y })))
  return { fontSize, degrees: -45, offset: 1.5 * fontSize, points }
}
