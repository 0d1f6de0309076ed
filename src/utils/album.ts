import { savePicture } from '@/platform/album'
import { toast, toastSuccess } from './feedback'

/** Saves a drawn picture, such as a QR code, and tells how that went. */
export const saveToAlbum = (path: string, fileName: string) =>
  savePicture(path, fileName).then(
    () => toastSuccess('保存成功'),
    () => toast('保存失败，请检查相册权限'),
  )
