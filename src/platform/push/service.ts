export interface PushMessage {
  title: string
  content: string
}

export interface PushListeners {
  /** A message has come while the app is in the foreground, where the system shows nothing by itself. */
  onMessage(message: PushMessage): unknown
  /** A notification has been tapped. Local ones have no priority. */
  onTap(priority?: string): unknown
}

export interface PushService {
  /** From now on this phone gets the messages sent to that account. */
  bind(account: string): Promise<void>
  /** Ends that, and takes the account's notifications and badge off the phone. */
  release(): Promise<void>
  /** Replaces the former listeners, until `release`. */
  listen(listeners: PushListeners): Promise<void>
  /** Shows a local notification beside the earlier ones. */
  notify(message: PushMessage): Promise<void>
  clearNotifications(): Promise<void>
  /** The number on the app's icon; 0 removes it. */
  setBadge(count: number): Promise<void>
}
