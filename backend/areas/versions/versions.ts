import { readFile } from 'node:fs/promises'
import { Hono } from 'hono'
import type { LowestVersion } from '../../../src/api/versions/appVersion'
import type { UpgradeAnswer } from '../../../src/platform/upgradeCheck'
import { compareVersions } from '../../../src/utils/version'
import { apiConfig, area, localUrl, ok } from '../../http'

/** Read at each call, so that the file can be edited while the back end runs. */
const published = async (): Promise<Record<'lowest' | 'newest' | 'title' | 'contents', string>> =>
  JSON.parse(await readFile(new URL('versions.json', import.meta.url), 'utf8'))

export const calls = area().get(
  `${apiConfig.app}/sysAppVersion/version-require/:platform{android|ios}/:installed`,
  async (c) => ok<LowestVersion>(c, (await published()).lowest),
)

/** The cloud function that knows the newest version, and the store page that it leads to. */
export const standIn = new Hono()
  .post('/upgrade-check', async (c) => {
    const { appVersion } = await c.req.json<{ appVersion?: string }>()
    const { lowest, newest, title, contents } = await published()
    // A version that is required has been released.
    const version = compareVersions(lowest, newest) > 0 ? lowest : newest
    if (compareVersions(version, appVersion) <= 0) return c.json<UpgradeAnswer>({ result: { code: 0 } })
    return c.json<UpgradeAnswer>({ result: { code: 102, version, title, contents, url: localUrl(c, '/store') } })
  })
  .get('/store', (c) => c.text('这里是本地演示用的应用商店页面，没有可下载的安装包。'))
