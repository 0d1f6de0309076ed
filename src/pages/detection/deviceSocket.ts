import { DOOR_ACTIONS, type DoorAction, type DoorCheckStatus } from '@/api/detection/detection'
import { openSocket } from '@/platform/socket'

const RESUBSCRIBE_INTERVAL = 30_000
/** From one attempt to connect to the next. */
const RECONNECT_INTERVAL = 2000

interface DoorListeners {
  /** The door's events are heard from now on. */
  onConnected(): void
  /** They are not, until it has connected again. */
  onDisconnected(): void
  onAction(action: DoorAction): void
  /** The cabinet's own connection is down; ours goes on. */
  onOffline(): void
  /** It never connected, or may not, and doesn't try again. */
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

/** Follows a door's events over the cabinets' message service, until the function returned is called. */
export function listenToDoor({ deviceId, websocketBO }: DoorCheckStatus, listeners: DoorListeners) {
  const path = `/messaging/${encodeURIComponent(websocketBO?.token ?? '')}`
  let hasConnected = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let socket = connect()

  function subscribe() {
    const id = String(Math.floor(Date.now() / 1000) * 1000)
    socket.send(JSON.stringify({ type: 'sub', topic: `/device/QMV-PRO/${deviceId}/message/*/*`, parameter: {}, id }))
    timer = setTimeout(subscribe, RESUBSCRIBE_INTERVAL)
  }

  function close() {
    clearTimeout(timer)
    socket.close()
  }

  function fail(message: string) {
    close()
    listeners.onDisconnected()
    listeners.onFailure(message)
  }

  function connect() {
    const startedAt = Date.now()
    return openSocket(websocketBO?.host ?? '', path, {
      onOpen() {
        hasConnected = true
        subscribe()
        listeners.onConnected()
      },
      onText(text) {
        const { type, message, payload } = frameOf(text)
        if (type === 'authError') return fail(message || '货柜连接失败，请稍后重试')
        if (payload?.messageType === 'OFFLINE') listeners.onOffline()
        const action = DOOR_ACTIONS.find((each) => each === payload?.data?.action)
        if (action) listeners.onAction(action)
      },
      onEnd() {
        if (!hasConnected) return fail('货柜连接失败，请稍后重试')
        clearTimeout(timer)
        listeners.onDisconnected()
        timer = setTimeout(() => (socket = connect()), startedAt + RECONNECT_INTERVAL - Date.now())
      },
    })
  }

  return close
}
