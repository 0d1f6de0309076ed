// Reads ESC/POS as a printer does. It shares nothing with what writes receipts, so that it shows their mistakes.
import { shallowRef } from 'vue'

interface PrintedLine {
  /** Each with the columns that it takes at normal size. */
  characters: { text: string; columns: number }[]
  /** 0 left, 1 centre, 2 right. */
  align: number
  scale: number
}

interface Slip {
  lines: PrintedLine[]
  /** Missing while it still hangs in the printer. */
  cut?: 'partial' | 'full'
}

export interface Paper {
  columns: number
  slips: Slip[]
}

/** What has come out of the browser's stand-in printer, until it is torn off. A phone never has any. */
export const paper = shallowRef<Paper>()

const [ESC, GS, LINE_FEED] = [0x1b, 0x1d, 0x0a]
/** The commands of two bytes; every other one here has three. */
const WITHOUT_ARGUMENT = ['ESC @', 'ESC 2']

/** What hasn't arrived whole is left out. An unknown command throws. */
export function readPaper(bytes: readonly number[], columns: number): Paper {
  const gbk = new TextDecoder('gbk')
  const slips: Slip[] = []
  let lines: PrintedLine[] = []
  let characters: PrintedLine['characters'] = []
  let look = { align: 0, scale: 1 }

  function feed() {
    lines.push({ characters, ...look })
    characters = []
  }

  function print(code: number[]) {
    const used = characters.reduce((sum, each) => sum + each.columns, 0)
    if ((used + code.length) * look.scale > columns) feed()
    characters.push({ text: gbk.decode(Uint8Array.from(code)), columns: code.length })
  }

  function obey(command: string, argument: number) {
    if (command === 'ESC @') look = { align: 0, scale: 1 }
    else if (command === 'ESC a') look.align = argument
    else if (command === 'GS !') look.scale = (argument >> 4) + 1
    else if (command === 'ESC d') for (let fed = 0; fed < argument; fed++) feed()
    else if (command === 'GS V') {
      slips.push({ lines, cut: argument ? 'partial' : 'full' })
      lines = []
    } else if (!['ESC 2', 'ESC 3', 'ESC E'].includes(command)) throw new Error(`Unknown command ${command}`)
  }

  for (let at = 0; at < bytes.length; ) {
    const [first = 0, second = 0, third = 0] = bytes.slice(at, at + 3)
    const command = (first === ESC || first === GS) && `${first === ESC ? 'ESC' : 'GS'} ${String.fromCharCode(second)}`
    const length = command ? (WITHOUT_ARGUMENT.includes(command) ? 2 : 3) : first > 0x80 ? 2 : 1
    at += length
    if (at > bytes.length) break
    if (command) obey(command, third)
    else if (first === LINE_FEED) feed()
    else print([first, second].slice(0, length))
  }
  return { columns, slips: lines.length > 0 ? [...slips, { lines }] : slips }
}
