import { isPhone } from './device'
import { keyValue } from './keyValue'

type Name = 'Admin-Token' | 'Refresh-Token' | 'password'

/** Holds all credentials as one text, so that a token pair is never stored by halves. */
interface Vault {
  read(): Promise<string | null>
  write(text: string): Promise<unknown>
}

const ENTRY = 'credentials'

async function keychain(): Promise<Vault> {
  const { KeychainAccess, SecureStorage } = await import('@aparajita/capacitor-secure-storage')
  // No backup takes them to another phone.
  await SecureStorage.setDefaultKeychainAccess(KeychainAccess.whenUnlockedThisDeviceOnly)
  return { read: () => SecureStorage.getItem(ENTRY), write: (text) => SecureStorage.setItem(ENTRY, text) }
}

const resultOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** The browser's stand-in: encrypted under a key that scripts can use but not read out. */
async function browserVault(): Promise<Vault> {
  const opening = indexedDB.open('quellmark')
  opening.onupgradeneeded = () => opening.result.createObjectStore(ENTRY)
  const database = await resultOf(opening)
  const table = (mode: IDBTransactionMode) => database.transaction(ENTRY, mode).objectStore(ENTRY)
  return {
    async read() {
      const sealed = await resultOf(table('readonly').get(ENTRY))
      if (!sealed) return null
      const { key, iv, bytes } = sealed
      return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key, bytes))
    },
    async write(text) {
      const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
      const iv = crypto.getRandomValues(new Uint8Array(12))
      const bytes = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text))
      return resultOf(table('readwrite').put({ key, iv, bytes }, ENTRY))
    },
  }
}

let values: Partial<Record<Name, string>> = {}
let vault: Vault | undefined
let otherTabs: BroadcastChannel | undefined
let writing: Promise<unknown> = Promise.resolve()

function save() {
  writing = writing
    .then(() => vault?.write(JSON.stringify(values)))
    .catch(() => console.warn('The credential store refused to save; the login lasts until the app is closed.'))
}

/** A refresh token works once, so the tabs of a browser must all hear of the pair that follows it. */
function joinOtherTabs() {
  otherTabs = new BroadcastChannel(ENTRY)
  otherTabs.onmessage = ({ data }) => (values = data)
}

/** The stores answer late, so they are read once before the first page. Without one, memory alone serves. */
export async function loadCredentials() {
  try {
    if (isPhone) vault = await keychain()
    else if (isSecureContext) {
      vault = await browserVault()
      joinOtherTabs()
    }
    // The Keychain outlives the app: a new install must not inherit the old one's login.
    if (keyValue.isEmpty()) save()
    else values = JSON.parse((await vault?.read()) ?? '{}')
  } catch {
    console.warn('The credential store could not be read; the user logs in anew.')
  }
}

export const credentials = {
  get: (name: Name) => values[name] ?? '',
  set(name: Name, value: string) {
    values[name] = value
    otherTabs?.postMessage(values)
    save()
  },
}
