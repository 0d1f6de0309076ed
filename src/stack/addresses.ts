import { ownOrigin } from '@/platform/web'
import { settings } from '@/settings'
import { toast } from '@/utils/feedback'
import { openOutside } from '@/utils/outside'
import type { Maybe, Numeric } from '@/utils/records'
import { getAuthRole, getCompanyId, getOrganizationId, getToken } from '@/utils/storageUtil'
import { decodeAddress, hostOf, judgeAddress, type Trust } from '@/utils/webAddress'
import { openPage } from './moves'

const documents = [
  settings.operatorAgreementUrl,
  settings.privacyUrl,
  settings.privateAgreementUrl,
  settings.troubleshootingUrl,
  settings.helpFaqUrl,
  settings.helpQuickGuideUrl,
  settings.helpGoodsRulesUrl,
  settings.helpManualUrl,
  ...Object.values(settings.companyGoodsRulesUrls),
  settings.chatUrl,
  settings.modelingRulesUrl,
]
const trust: Trust = {
  ownOrigin,
  documentHosts: [...documents.flatMap((url) => hostOf(url) ?? []), ...settings.documentHosts],
  activityHosts: settings.activityHosts,
}

export const webAddress = (url: string) => judgeAddress(url, trust)

/** The one way to open an address: the hosts of the settings inside the app, other web pages outside, nothing else. */
export async function openAddress(url: string, title?: string) {
  const address = webAddress(url)
  if (!address) toast('无法打开该链接')
  else if (address.kind === 'foreign') await openOutside(address.href)
  else await openPage('/pages/webView/webView', { url: address.href, title })
}

/** The title bar's button above a framed page. A page may forbid framing, and the frame doesn't tell. */
export function outsideButton(url: string) {
  const address = webAddress(url)
  return address && address.kind !== 'foreign'
    ? { button: '浏览器打开', onButton: () => openOutside(address.href) }
    : {}
}

/** Opens a banner's activity. One that doesn't lie on an activity host opens as any address does, without the login. */
export function openActivity(activity: { activityId?: Maybe<Numeric>; h5Path?: Maybe<string> }) {
  const h5Path = decodeAddress(activity.h5Path ?? '')
  const title = '物料申领'
  if (webAddress(h5Path)?.kind !== 'activity') return openAddress(h5Path, title)
  const login = {
    // Activity pages decode the token twice.
    token: encodeURIComponent(getToken()),
    authRole: getAuthRole(),
    organizationId: getOrganizationId(),
    companyId: getCompanyId(),
    activityId: activity.activityId,
  }
  return openPage('/pages/activityWebview/activityWebview', { title, url: h5Path }, login)
}
