import { explainPermission } from './permissions'

export type MediaKind = 'image' | 'video'

const REASON = '为了上传商品图片和发布信息图片视频等, 我们需要申请您设备的相机和存储权限'

function openChooser(kind: MediaKind, multiple: boolean): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: `${kind}/*`, hidden: true })
  input.multiple = multiple
  // iOS forgets an input that isn't in the document while the camera is open.
  document.body.append(input)
  return new Promise((resolve) => {
    input.onchange = input.oncancel = () => {
      resolve([...(input.files ?? [])])
      input.remove()
    }
    input.click()
  })
}

/** Opens the phone's own chooser; call it within a tap. No files: the user has cancelled. */
export const chooseFiles = (kind: MediaKind, multiple = false) =>
  explainPermission(REASON, () => openChooser(kind, multiple))
