import { shallowRef } from 'vue'
import { isCameraAllowed } from './container'
import { isPhone, platformName } from './device'
import { explainPermission } from './permissions'

export type MediaKind = 'image' | 'video'
export type MediaSource = 'camera' | 'album' | 'either'

const REASON = '为了上传商品图片和发布信息图片视频等, 我们需要申请您设备的相机和存储权限'
/** In milliseconds; by then the chooser covers the app. */
const OPENING_TIME = 1000

/** The question "camera or album?" that waits for its answer; the frame draws it. */
export const pendingSource = shallowRef<{ end(source?: MediaSource): void }>()

const askForSource = () =>
  new Promise<MediaSource | undefined>((end) => (pendingSource.value = { end })).finally(
    () => (pendingSource.value = undefined),
  )

/** A camera may hand over its picture without an ending, and an iPhone, in its browser too, calls its photos ".jpeg". */
function withUsualName(file: File) {
  const isUnusual = file.type === 'image/jpeg' && !/\.(?!jpeg$)[a-z]+$/i.test(file.name)
  return isUnusual ? new File([file], file.name.replace(/(\.jpeg)?$/i, '.jpg'), { type: file.type }) : file
}

export class CameraRefused extends Error {}

async function openChooser(kind: MediaKind, source: MediaSource, multiple: boolean): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: `${kind}/*`, hidden: true })
  if (source === 'camera') input.setAttribute('capture', 'environment')
  else input.multiple = multiple
  // iOS forgets an input that isn't in the document while the camera is open.
  document.body.append(input)
  await new Promise((resolve) => {
    input.onchange = input.oncancel = resolve
    // Older web views report no cancelling, but a touch reaches the app only once the chooser has gone.
    // Regaining the focus proves nothing: that also happens between the system's question and the camera.
    setTimeout(() => addEventListener('pointerdown', resolve, { once: true, capture: true }), OPENING_TIME)
    input.click()
  })
  input.remove()
  return [...(input.files ?? [])].map(withUsualName)
}

async function choose(kind: MediaKind, source: MediaSource, multiple: boolean) {
  // iOS and browsers offer both by themselves; Android's container opens one or the other.
  const chosen = source === 'either' && platformName === 'android' ? await askForSource() : source
  const files = chosen ? await explainPermission(REASON, () => openChooser(kind, chosen, multiple)) : []
  return { files, isFromCamera: chosen === 'camera' }
}

let isChoosing = false

/**
 * Opens the camera or the album; call it within a tap. No files: the user has cancelled. A double tap opens one.
 * Rejects with `CameraRefused` where a phone doesn't let the app use its camera.
 */
export async function chooseFiles(
  kind: MediaKind,
  { source = 'either', multiple = false }: { source?: MediaSource; multiple?: boolean } = {},
): Promise<File[]> {
  if (isChoosing) return []
  isChoosing = true
  const { files, isFromCamera } = await choose(kind, source, multiple).finally(() => (isChoosing = false))
  // Where it is refused, Android opens no camera and an iPhone one that stays black: both answer as if cancelled.
  // Asked after the lock: in an older web view, only the tap for the next chooser tells that this one has gone.
  if (isPhone && isFromCamera && files.length === 0 && !(await isCameraAllowed())) throw new CameraRefused()
  return files
}
