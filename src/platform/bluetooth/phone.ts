import { BleClient, ScanMode } from '@capacitor-community/bluetooth-le'
import type { Adapter } from './adapter'

export const adapter: Adapter = {
  async open() {
    // As the manifest declares. Android 12 and later then find a printer without the phone's location.
    await BleClient.initialize({ androidNeverForLocation: true })
    if (!(await BleClient.isEnabled())) throw new Error('Bluetooth is off')
  },
  // A printer may tell its name only in a later report, and in the usual mode Android listens half of the time.
  startDiscovery: (onFound) =>
    BleClient.requestLEScan(
      { allowDuplicates: true, scanMode: ScanMode.SCAN_MODE_LOW_LATENCY },
      ({ device, localName }) => onFound({ deviceId: device.deviceId, name: device.name || localName }),
    ),
  stopDiscovery: () => BleClient.stopLEScan(),
  // Up to Android 11.
  isBlind: async () => /Android (\d|1[01])\b/.test(navigator.userAgent) && !(await BleClient.isLocationEnabled()),
  connect: (deviceId, onLost) => BleClient.connect(deviceId, onLost),
  disconnect: (deviceId) => BleClient.disconnect(deviceId),
  services: (deviceId) => BleClient.getServices(deviceId),
  // A copy: a view of the whole receipt's memory could be taken for all of it.
  write: ({ deviceId, serviceId, characteristicId }, bytes) =>
    BleClient.write(deviceId, serviceId, characteristicId, new DataView(bytes.slice().buffer)),
}
