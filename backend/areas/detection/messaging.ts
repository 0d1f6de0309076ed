// Stands in for the cabinets' message service, and for the doors that report to it.
import { randomUUID } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import type { DoorAction } from '../../../src/api/detection/detection'
import { type Cabinet, type Door, isOffline } from '../../records/cabinets'

interface Device {
  deviceId: number
  token: string
  door: Door
  doorStatus: 'LOCKED' | 'OPENED'
  lockStatus: 'LOCKED' | 'OPENED'
  subscribers: Set<WebSocket>
}

/** What happens how many milliseconds after an opening. The lock is quicker than the opening's reply. */
type Play = Partial<Record<DoorAction, number>>

const HEALTHY: Play = { openLock: 0, openDoor: 1200, closeDoor: 2600, closeLock: 3200 }

/** By the end of the cabinet's code: one is left open, one never pulled, and one doesn't unlock. */
const PLAYS: Record<number, Play | undefined> = {
  3: { openLock: 0, openDoor: 1200, closeDoor: 45_000, closeLock: 45_600 },
  6: { openLock: 0, closeLock: 4000 },
  17: { openLockError: 800 },
}

const devices = new WeakMap<Door, Device>()
const byToken = new Map<string, Device>()

export function deviceAt(cabinet: Cabinet, door: Door): Device {
  const stuck = (fault: Door['machineException'][number]) =>
    door.machineException.includes(fault) ? 'OPENED' : 'LOCKED'
  const device = devices.get(door) ?? {
    deviceId: cabinet.machineId * 10 + cabinet.companyMachineStatusVOList.indexOf(door) + 1,
    token: randomUUID(),
    door,
    doorStatus: stuck('MACHINE-DOOR-OPEN-LOCK-DOWN-EXCEPTION'),
    lockStatus: stuck('MACHINE-DOOR-DOWN-LOCK-OPEN-EXCEPTION'),
    subscribers: new Set(),
  }
  devices.set(door, device)
  byToken.set(device.token, device)
  return device
}

function report(device: Device, action: string) {
  if (action === 'openDoor' || action === 'closeDoor') device.doorStatus = action === 'openDoor' ? 'OPENED' : 'LOCKED'
  if (action === 'openLock' || action === 'closeLock') device.lockStatus = action === 'openLock' ? 'OPENED' : 'LOCKED'
  for (const socket of device.subscribers)
    socket.send(JSON.stringify({ payload: { messageType: 'EVENT', data: { action } } }))
}

export function playOpening(cabinet: Cabinet, door: Door) {
  const device = deviceAt(cabinet, door)
  for (const [action, delay] of Object.entries(PLAYS[cabinet.machineId % 1000] ?? HEALTHY)) {
    if (delay === 0) report(device, action)
    else setTimeout(report, delay, device, action).unref()
  }
}

function isSubscription(text: string, { deviceId }: Device) {
  try {
    const { type, topic } = JSON.parse(text)
    return type === 'sub' && topic === `/device/QMV-PRO/${deviceId}/message/*/*`
  } catch {
    return false
  }
}

/** A token is good for its own device alone. */
function serve(socket: WebSocket, device?: Device) {
  socket.on('error', () => socket.terminate())
  if (!device) {
    socket.send(JSON.stringify({ type: 'authError', message: '认证失败' }))
    return socket.close()
  }
  socket.on('close', () => device.subscribers.delete(socket))
  socket.on('message', (text) => {
    if (!isSubscription(String(text), device)) return
    device.subscribers.add(socket)
    const payload = isOffline(device.door) ? { messageType: 'OFFLINE' } : { properties: { action: 'heartBeat' } }
    socket.send(JSON.stringify({ payload }))
  })
}

const server = new WebSocketServer({ noServer: true })

/** For an HTTP server's "upgrade". Other addresses are left to whoever else listens. */
export function acceptSocket(request: IncomingMessage, stream: Duplex, head: Buffer) {
  const token = request.url?.match(/^\/messaging\/(.*)/)?.[1]
  if (token !== undefined) server.handleUpgrade(request, stream, head, (socket) => serve(socket, byToken.get(token)))
}
