import { loadSvg, redraw, type Size } from '@/platform/canvas'
import cabinetIcon from '@/static/icons/container.svg?raw'
import placeIcon from '@/static/icons/place.svg?raw'
import timeIcon from '@/static/icons/time.svg?raw'
import { getCurrentDateTime } from './dates'
import { HandledError } from './errors'
import { toast, withOverlay } from './feedback'
import { fitWithin, LICENCE_SIDE, textLayout, VOUCHER_SIDE, type VoucherInfo, voucherLayout } from './stampLayout'

const SHADOW = 'rgba(0,0,0,0.5)'

async function stamp(file: File, largestSide: number, paint: (pen: CanvasRenderingContext2D, original: Size) => void) {
  try {
    return await withOverlay(() =>
      redraw(file, { resize: (size) => fitWithin(size, largestSide), quality: 0.3, paint }),
    )
  } catch (cause) {
    toast('图片处理失败，请重新选择')
    throw new HandledError('The picture could not be stamped', { cause })
  }
}

const loadIcon = (svg: string) =>
  loadSvg(svg.replaceAll('currentColor', '#fff')).catch((error) => console.warn('加载图标失败:', error))

/** A small copy of a voucher photo that says when, where and at which cabinet it was taken. A failure is told. */
export default async function addWatermark(file: File, info: VoucherInfo): Promise<File> {
  const icons = await Promise.all([timeIcon, placeIcon, cabinetIcon].map(loadIcon))
  return stamp(file, VOUCHER_SIDE, (pen, original) => {
    const { fontSize, margin, lines } = voucherLayout(original, getCurrentDateTime(), info)
    pen.font = `${fontSize}px sans-serif`
    pen.textBaseline = 'top'
    for (const { text, icon, y } of lines) {
      const picture = icons[icon]
      if (picture) pen.drawImage(picture, margin, y - 6 + 0.15 * fontSize, fontSize, fontSize)
      const x = picture ? margin + fontSize + 10 : margin
      for (const color of [SHADOW, SHADOW, SHADOW, '#fff']) {
        pen.fillStyle = color
        // A long address is narrowed rather than cut off.
        pen.fillText(text, x, color === SHADOW ? y + 1 : y, pen.canvas.width - x - margin)
      }
    }
  })
}

/** A copy of a picture with a faint slanted text across its middle, or all over it. A failure is told. */
export const addRepeatWatermark = (file: File, text: string, repeat = false): Promise<File> =>
  stamp(file, LICENCE_SIDE, (pen) => {
    const { fontSize, degrees, offset, points } = textLayout(pen.canvas, repeat)
    pen.font = `${fontSize}px sans-serif`
    pen.fillStyle = 'rgba(0, 0, 0, 0.2)'
    pen.textAlign = 'center'
    pen.textBaseline = 'middle'
    for (const { x, y } of points) {
      pen.setTransform(1, 0, 0, 1, x, y)
      pen.rotate((degrees * Math.PI) / 180)
      pen.fillText(text, offset, offset)
    }
  })
