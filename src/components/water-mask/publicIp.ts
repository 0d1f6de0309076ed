import { send } from '@/platform/http'
import { settings } from '@/settings'

/** How each of the three services answers. */
const readers: ((text: string) => unknown)[] = [
  (text) => JSON.parse(text).ip,
  (text) => JSON.parse(text).origin,
  (text) => text.trim(),
]

/** The first address that one of the services gives; nothing if none does. */
export async function lookUpPublicIp() {
  for (const [index, url] of settings.ipEchoUrls.entries()) {
    const ip = await send(url)
      .then(({ status, text }) => status === 200 && readers[index]?.(text))
      .catch(() => undefined)
    if (typeof ip === 'string' && /^[\da-f.:, ]+$/i.test(ip)) return ip
  }
  return undefined
}
