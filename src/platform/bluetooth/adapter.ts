export interface Device {
  deviceId: string
  name?: string
}

export interface Service {
  uuid: string
  characteristics: { uuid: string; properties: Record<'write' | 'notify' | 'indicate', boolean> }[]
}

/** What is written to. */
export interface Channel {
  deviceId: string
  serviceId: string
  characteristicId: string
}

/** Bluetooth Low Energy, as far as a receipt printer needs it. */
export interface Adapter {
  /** Asks for the permissions; rejects without them, and while Bluetooth is off. */
  open(): Promise<void>
  startDiscovery(onFound: (device: Device) => void): Promise<void>
  stopDiscovery(): Promise<void>
  /** Whether it finds nothing as long as the phone's location is off. */
  isBlind(): Promise<boolean>
  connect(deviceId: string, onLost: () => void): Promise<void>
  disconnect(deviceId: string): Promise<void>
  services(deviceId: string): Promise<Service[]>
  /** Resolves once the device has confirmed the bytes. */
  write(channel: Channel, bytes: Uint8Array): Promise<void>
}
