// The browser's stand-in: two printers whose paper the app shows. A "printer-lost" event switches the connected one off.
import type { Adapter } from './adapter'
import { paper, readPaper } from './paper'

/** What a printer's characteristic takes at once. */
const LARGEST_WRITE = 20

const printers = [
  { deviceId: 'stand-in-58', name: '模拟打印机 58mm', columns: 32 },
  { deviceId: 'stand-in-80', name: '模拟打印机 80mm', columns: 48 },
]

let connected: { columns: number; onLost(): void } | undefined
/**
 * Everything written since the paper was last torn off. A command or character may be split
 * between two writes of 20 bytes, so the paper is read anew from the start each time.
 */
let received: number[] = []

// Tells the app of the loss, unlike disconnect, which forgets the printer silently.
addEventListener('printer-lost', () => {
  connected?.onLost()
  connected = undefined
})

/**
 * Of the two characteristics below, "data" alone can be written to, so the app has to pick it by
 * its properties.
 */
const characteristic = (uuid: string, write: boolean) => ({
  uuid,
  properties: { write, notify: write, indicate: false },
})

export const adapter: Adapter = {
  async open() {},
  async startDiscovery(onFound) {
    for (const printer of printers) onFound(printer)
  },
  async stopDiscovery() {},
  isBlind: async () => false,
  async connect(deviceId, onLost) {
    const printer = printers.find((each) => each.deviceId === deviceId)
    if (!printer) throw new Error('There is no such printer')
    connected = { columns: printer.columns, onLost }
  },
  async disconnect() {
    connected = undefined
  },
  services: async () => [
    { uuid: 'information', characteristics: [characteristic('model', false)] },
    { uuid: 'printing', characteristics: [characteristic('data', true)] },
  ],
  // Needs a connect first. A receipt of 45 bytes must come as 20, 20 and 5; a longer piece is
  // refused whole.
  async write({ characteristicId }, bytes) {
    if (!connected || characteristicId !== 'data' || bytes.length > LARGEST_WRITE) throw new Error('Not written')
    // An empty paper.value means it was torn off, so the old bytes are dropped and a new strip
    // begins.
    received = [...(paper.value ? received : []), ...bytes]
    paper.value = readPaper(received, connected.columns)
  },
}
