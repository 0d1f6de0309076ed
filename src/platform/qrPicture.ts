import { encode } from 'uqr'

/** Large enough to be printed as a sticker. */
const DOT = 16

/** The QR code of a text as the data address of a PNG, with the white margin that scanners need. */
export function qrPicture(text: string) {
  const { data, size } = encode(text, { ecc: 'M', border: 4 })
  const canvas = Object.assign(document.createElement('canvas'), { width: size * DOT, height: size * DOT })
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('There is no canvas to draw on')
  for (const [y, row] of data.entries()) {
    for (const [x, isDark] of row.entries()) {
      pen.fillStyle = isDark ? '#000' : '#fff'
      pen.fillRect(x * DOT, y * DOT, DOT, DOT)
    }
  }
  return canvas.toDataURL()
}
