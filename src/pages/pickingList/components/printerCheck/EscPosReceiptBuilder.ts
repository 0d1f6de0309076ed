import { encodeGbk } from './gbk'

const [ESC, GS] = [0x1b, 0x1d]

const blanks = (count: number) => ' '.repeat(Math.max(0, count))

/** Turns a receipt into the bytes of ESC/POS. A Chinese character takes two columns, any other one. */
export class EscPosReceiptBuilder {
  private buffer: number[] = []
  private scaleW = 1

  /** `width` is the paper's columns at normal size: 32 for 58 mm, 48 for 80 mm. */
  constructor(private readonly width = 32) {}

  private get lineLength() {
    return Math.floor(this.width / this.scaleW)
  }

  addCmd(bytes: number[]) {
    this.buffer.push(...bytes)
    return this
  }

  reset() {
    this.buffer = []
    this.scaleW = 1
    return this.addCmd([ESC, 0x40])
  }

  /** 0 left, 1 centre, 2 right. */
  setAlign = (align: 0 | 1 | 2 = 0) => this.addCmd([ESC, 0x61, align])
  setLineSpacing = (units: number) => this.addCmd([ESC, 0x33, units])
  resetLineSpacing = () => this.addCmd([ESC, 0x32])
  setBold = (isOn = true) => this.addCmd([ESC, 0x45, Number(isOn)])
  cutPaper = (isPartial = true) => this.addCmd([GS, 0x56, Number(isPartial)])

  /** Each magnifies from 1 to 8 times. */
  setFontSize(width = 1, height = 1) {
    const limited = (factor: number) => Math.min(8, Math.max(1, factor))
    this.scaleW = limited(width)
    return this.addCmd([GS, 0x21, (this.scaleW - 1) * 16 + limited(height) - 1])
  }

  addText = (text: string) => this.addCmd(encodeGbk(text))
  addSeparator = () => this.addTitleDivider('')

  addTitleDivider(title: string) {
    const free = Math.max(0, this.lineLength - this.getStrWidth(title))
    return this.addText(`${'-'.repeat(Math.floor(free / 2))}${title}${'-'.repeat(Math.ceil(free / 2))}\n`)
  }

  /** The middle text wraps within its column; the last one ends at the right edge. */
  addTableData(first: string | number, middle: string, last: string) {
    const column = (atNormalSize: number) => Math.floor(atNormalSize / this.scaleW) || 1
    const [firstWidth, lastWidth] = [column(this.width === 32 ? 6 : 8), Math.max(column(8), this.getStrWidth(last))]
    const middleWidth = this.lineLength - firstWidth - lastWidth
    const room = (text: string, width: number) => blanks(width - this.getStrWidth(text))

    for (const [index, line] of this.splitStringByWidth(middle, middleWidth).entries()) {
      const [left, right] = index === 0 ? [String(first), last] : ['', '']
      this.addText(
        `${left}${room(left, firstWidth)}${line}${room(line, middleWidth)}${room(right, lastWidth)}${right}\n`,
      )
    }
    return this
  }

  getStrWidth = (text: string) => encodeGbk(text).length

  splitStringByWidth(text: string, maxWidth: number) {
    const lines: string[] = []
    let line = ''
    for (const character of text) {
      if (line && this.getStrWidth(line + character) > maxWidth) {
        lines.push(line)
        line = ''
      }
      line += character
    }
    return line ? [...lines, line] : lines
  }

  /** Feeds three lines and cuts. */
  getBuffer(isPartial = true) {
    return Uint8Array.from(this.addCmd([ESC, 0x64, 3]).cutPaper(isPartial).buffer)
  }
}
