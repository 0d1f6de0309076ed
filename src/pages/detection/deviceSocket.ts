import { DOOR_ACTIONS, type DoorAction, type DoorCheckStatus } from '@/api/detection'
import { openSocket } from '@/platform/socket'

const RESUBSCRIBE_INTERVAL = 30_000

interface DoorListeners {
  onAction(action: DoorAction): void
  /** The cabinet's own connection is down; ours goes on. */
  onOffline(): void
  /** The socket has been closed by then. */
  onFailure(message: string): void
}

interface Frame {
  type?: string
  message?: string
  payload?: { messageType?: string; data?: { action?: string } }
}

function frameOf(text: string): Frame {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}

/** Follows a door's events over the cabinets' message service. */
export function listenToDoor({ deviceId, websocketBO }: DoorCheckStatus, listeners: DoorListeners) {
  let timer: ReturnType<typeof setInterval> | undefined

  function subscribe() {
    const id = String(Math.floor(Date.now() / 1000) * 1000)
    socket.send(JSON.stringify({ type: 'sub', topic: `/device/QMV-PRO/${deviceId}/message/*/*`, parameter: {}, id }))
  }

  function close() {
    clearInterval(timer)
    socket.close()
  }

  function fail(message: string) {
    close()
    listeners.onFailure(message)
  }

  const socket = openSocket(websocketBO?.host ?? '', `/messaging/${encodeURIComponent(websocketBO?.token ?? '')}`, {
    onOpen() {
      subscribe()
      timer = setInterval(subscribe, RESUBSCRIBE_INTERVAL)
    },
    onText(text) {
      const { type, message, payload } = frameOf(text)
      if (type === 'authError') return fail(message || '设备连接失败')
      if (payload?.messageType === 'OFFLINE') listeners.onOffline()
      const action = DOOR_ACTIONS.find((each) => each === payload?.data?.action)
      if (action) listeners.onAction(action)
    },
    onError: () => fail('设备连接失败'),
  })

  return { isAlive: socket.isAlive, close }
}
