import { openAppSettings } from '@/platform/appSettings'
import { CameraRefused, chooseFiles } from '@/platform/chooser'
import { $showModal } from './feedback'

/** For what the phone's user has refused: leads to the settings, where alone it can still be allowed. */
export const askToPermit = (permission: '位置' | '相机') =>
  $showModal({ content: `${permission}权限未开启，请开启`, confirmVal: '去开启' }).then(openAppSettings)

/** As `chooseFiles`, and tells whoever has refused the camera. */
export const pickFiles = (...choice: Parameters<typeof chooseFiles>) =>
  chooseFiles(...choice).catch(async (error) => {
    if (!(error instanceof CameraRefused)) throw error
    await askToPermit('相机')
    return []
  })
