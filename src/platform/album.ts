import type { MediaPlugin } from '@capacitor-community/media'
import { apart } from './container'
import { isPhone, platformName } from './device'

const ALBUM = 'Quellmark'

const Media = apart<MediaPlugin>('Media')

async function save(kind: 'savePhoto' | 'saveVideo', path: string, fileName: string) {
  if (platformName === 'ios') return void (await Media[kind]({ path }))
  // Android needs no permission for the app's own album. Making it fails when it is there; else the saving tells.
  await Media.createAlbum({ name: ALBUM }).catch(() => {})
  const albums = await Media.getAlbumsPath()
  await Media[kind]({ path, fileName, albumIdentifier: `${albums.path}/${ALBUM}` })
}

const download = (href: string, name: string) =>
  Object.assign(document.createElement('a'), { href, download: name }).click()

/** Saves a PNG, given as a data address, to the photo album; a browser downloads it. */
export const savePicture = async (path: string, fileName: string) =>
  isPhone ? save('savePhoto', path, fileName) : download(path, `${fileName}.png`)

/** Phones and safe pages fetch nothing over plain http. Only the local back end has no other way. */
const overHttps = (url: string) => (url.startsWith(`${location.origin}/`) ? url : url.replace(/^http:/i, 'https:'))

async function saveFromWeb(kind: 'savePhoto' | 'saveVideo', address: string, fileName: string) {
  if (!/^https?:/i.test(address)) throw new Error('The file has no web address')
  const url = overHttps(address)
  // A phone fetches it by itself, but iOS would save an error page too: so one byte is asked for first.
  const reply = await fetch(url, { credentials: 'omit', headers: isPhone ? { Range: 'bytes=0-0' } : {} })
  if (!reply.ok) throw new Error(`The storage answered ${reply.status}`)
  if (isPhone) return save(kind, url, fileName)
  const copy = URL.createObjectURL(await reply.blob())
  download(copy, fileName)
  URL.revokeObjectURL(copy)
}

/** These save what lies at a web address likewise, and reject if it can't be fetched or saved. */
export const saveVideo = (url: string, fileName: string) => saveFromWeb('saveVideo', url, fileName)
export const saveWebPicture = (url: string, fileName: string) => saveFromWeb('savePhoto', url, fileName)
