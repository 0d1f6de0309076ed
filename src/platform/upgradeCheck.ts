import { settings } from '@/settings'
import { send } from './http'

export interface Release {
  version: string
  /** The store page or download address. */
  url: string
  title?: string
  contents?: string
}

export interface UpgradeAnswer {
  /** 102: a newer version exists. */
  result: ({ code: 102 } & Release) | { code: 0 }
}

/** Asks the cloud function: the newer release, null if there is none, nothing if the check failed. */
export async function findNewerRelease(): Promise<Release | null | undefined> {
  const { upgradeCheckUrl, appId, version } = settings
  if (!upgradeCheckUrl) return null
  try {
    const { text } = await send(upgradeCheckUrl, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ action: 'checkVersion', appid: appId, appVersion: version, wgtVersion: version }),
    })
    const { result }: UpgradeAnswer = JSON.parse(text)
    return result.code === 102 ? result : null
  } catch (error) {
    console.warn('The upgrade check failed.', error)
    return undefined
  }
}
