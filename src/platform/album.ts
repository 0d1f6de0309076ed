import { isPhone, platformName } from './device'

const ALBUM = 'Quellmark'

/** Saves a PNG, given as a data address, to the photo album; a browser downloads it. */
export async function savePicture(path: string, fileName: string) {
  if (!isPhone) return Object.assign(document.createElement('a'), { href: path, download: `${fileName}.png` }).click()
  const { Media } = await import('@capacitor-community/media')
  if (platformName === 'ios') return void (await Media.savePhoto({ path }))
  // Android needs no permission for the app's own album. Making it fails when it is there; else the saving tells.
  await Media.createAlbum({ name: ALBUM }).catch(() => {})
  const albums = await Media.getAlbumsPath()
  await Media.savePhoto({ path, fileName, albumIdentifier: `${albums.path}/${ALBUM}` })
}
