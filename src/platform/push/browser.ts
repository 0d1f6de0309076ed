// The browser's stand-in. It tells what a phone would do in "push" events, and takes "push-message" and "push-tap" events.
import type { PushListeners, PushService } from './service'

let listeners: PushListeners | undefined

const detailOf = (event: Event) => (event instanceof CustomEvent ? event.detail : undefined)
addEventListener('push-message', (event) => listeners?.onMessage(detailOf(event)))
addEventListener('push-tap', (event) => listeners?.onTap(detailOf(event)?.priority))

const tell = async (detail: object) => void dispatchEvent(new CustomEvent('push', { detail }))

export const service: PushService = {
  bind: (account) => tell({ call: 'bind', account }),
  release() {
    listeners = undefined
    return tell({ call: 'release' })
  },
  async listen(given) {
    listeners = given
  },
  notify: (message) => tell({ call: 'notify', ...message }),
  clearNotifications: () => tell({ call: 'clearNotifications' }),
  setBadge: (count) => tell({ call: 'setBadge', count }),
}
