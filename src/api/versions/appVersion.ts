import { app } from '@/utils/address'
import { read } from '@/utils/request'

/** The lowest version that may still be used on a platform. */
export type LowestVersion = string | null

const lowerVersion = (platform: 'android' | 'ios') => (installed: string) =>
  read<LowestVersion>(app`/sysAppVersion/version-require/${platform}/${installed.replaceAll('.', '-')}`, {
    hideLoading: true,
    appWide: true,
  })

export const getAndroidLowerVersion = lowerVersion('android')
export const getIosLowerVersion = lowerVersion('ios')
