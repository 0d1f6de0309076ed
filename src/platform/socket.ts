const CONNECT_TIMEOUT = 60_000

interface SocketListeners {
  onOpen(): void
  onText(text: string): void
  /** It is told nothing of the cause: the system's own words name the address, which may hold a token. */
  onError(): void
}

interface Socket {
  /** False once the connection has ended, from whichever side. */
  isAlive(): boolean
  /** Does nothing unless the connection is open. */
  send(text: string): void
  /** No listener is called from then on. */
  close(): void
}

function connect(host: string, path: string) {
  // Only the local back end, which serves the app too, speaks without TLS.
  const scheme = location.origin === `http://${host}` ? 'ws' : 'wss'
  try {
    return new WebSocket(`${scheme}://${host}${path}`)
  } catch {
    return undefined
  }
}

export function openSocket(host: string, path: string, { onOpen, onText, onError }: SocketListeners): Socket {
  const socket = connect(host, path)
  const timer = setTimeout(fail, socket ? CONNECT_TIMEOUT : 0)

  function close() {
    clearTimeout(timer)
    if (!socket) return
    socket.onopen = socket.onmessage = socket.onerror = null
    socket.close()
  }

  function fail() {
    close()
    onError()
  }

  if (socket) {
    socket.onopen = () => {
      clearTimeout(timer)
      onOpen()
    }
    socket.onmessage = ({ data }) => typeof data === 'string' && onText(data)
    socket.onerror = fail
  }

  return {
    isAlive: () => !!socket && socket.readyState <= WebSocket.OPEN,
    send: (text) => socket?.readyState === WebSocket.OPEN && socket.send(text),
    close,
  }
}
