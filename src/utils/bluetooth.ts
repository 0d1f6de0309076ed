import { bluetooth } from '@/platform/bluetooth'
import type { Channel, Device, Service } from '@/platform/bluetooth/adapter'
import { HandledError } from './errors'
import { toast } from './feedback'

const DISCOVERY_TIME = 2000
/** A printer is given this long after connecting before it is written to. */
const SETTLING_TIME = 1000
// The smallest packet of Bluetooth Low Energy, at a pace that doesn't overrun a printer's buffer.
const CHUNK_SIZE = 20
const CHUNK_PAUSE = 100

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

function fail(text: string, cause?: unknown): never {
  toast(text)
  throw new HandledError(text, { cause })
}

/** The first characteristic that is written to and answers. */
function channelOf(deviceId: string, services: Service[]): Channel | undefined {
  return services.flatMap(({ uuid: serviceId, characteristics }) =>
    characteristics
      .filter(({ properties: { write, notify, indicate } }) => write && (notify || indicate))
      .map(({ uuid: characteristicId }) => ({ deviceId, serviceId, characteristicId })),
  )[0]
}

/** One receipt printer at a time. Every failure is told, and rejects. */
export class BluetoothPrinter {
  private channel?: Channel

  /** Ready to be written to. */
  get isConnected() {
    return !!this.channel
  }

  /** The devices nearby that have a name, in the order found. */
  async initAndSearch(): Promise<Device[]> {
    const adapter = await bluetooth()
    await adapter.open().catch((cause) => fail('请开启蓝牙', cause))
    const found = new Map<string, Device>()
    await adapter
      .startDiscovery((device) => device.name && found.set(device.deviceId, device))
      .catch((cause) => fail('搜索设备失败，请重试', cause))
    await wait(DISCOVERY_TIME)
    await adapter.stopDiscovery().catch(() => {})
    if (found.size === 0 && (await adapter.isBlind())) fail('未发现打印机，请打开手机定位后重试')
    return [...found.values()]
  }

  async connect(deviceId: string) {
    const adapter = await bluetooth()
    const onLost = () => {
      if (this.channel?.deviceId === deviceId) this.channel = undefined
    }
    await adapter.connect(deviceId, onLost).catch((cause) => fail('连接失败', cause))
    this.channel = channelOf(deviceId, await adapter.services(deviceId).catch(() => []))
    if (!this.channel) {
      await adapter.disconnect(deviceId).catch(() => {})
      fail('未找到可用的服务和特征值')
    }
    await wait(SETTLING_TIME)
    if (!this.channel) fail('连接失败')
    toast('连接成功')
  }

  /** Resolves once every byte has been written. After a failure the printer has to be found anew. */
  async send(bytes: Uint8Array) {
    const { channel } = this
    if (!channel) fail('请先连接蓝牙打印机')
    const adapter = await bluetooth()
    for (let start = 0; start < bytes.length; start += CHUNK_SIZE) {
      try {
        await adapter.write(channel, bytes.subarray(start, start + CHUNK_SIZE))
      } catch (cause) {
        await this.disconnect()
        fail('打印异常，请重试', cause)
      }
      await wait(CHUNK_PAUSE)
    }
  }

  async disconnect() {
    const { channel } = this
    this.channel = undefined
    if (channel) await (await bluetooth()).disconnect(channel.deviceId).catch(() => {})
  }
}
