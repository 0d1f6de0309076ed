const CONNECT_TIMEOUT = 60_000

interface SocketListeners {
  onOpen(): void
  onText(text: string): void
  /**
   * The connection couldn't be made, or has ended without `close`. It is told nothing of the cause: the system's own
   * words name the address, which may hold a token.
   */
  onEnd(): void
}

interface Socket {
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

export function openSocket(host: string, path: string, { onOpen, onText, onEnd }: SocketListeners): Socket {
  const socket = connect(host, path)
  const timer = setTimeout(end, socket ? CONNECT_TIMEOUT : 0)

  function close() {
    clearTimeout(timer)
    if (!socket) return
    socket.onopen = socket.onmessage = socket.onerror = socket.onclose = null
    socket.close()
  }

  function end() {
    close()
    onEnd()
  }

  if (socket) {
    socket.onopen = () => {
      clearTimeout(timer)
      onOpen()
    }
    socket.onmessage = ({ data }) => typeof data === 'string' && onText(data)
    socket.onerror = socket.onclose = end
  }

  return {
    send: (text) => socket?.readyState === WebSocket.OPEN && socket.send(text),
    close,
  }
}
