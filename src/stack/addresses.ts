import { ownOrigin } from '@/platform/web'
import { settings } from '@/settings'
import { toast } from '@/utils/feedback'
import { openOutside } from '@/utils/outside'
import { getAuthRole, getCompanyId, getOrganizationId, getToken } from '@/utils/storageUtil'
import { hostOf, judgeAddress, type Trust } from '@/utils/webAddress'
import { openPage } from './moves'

const agreements = [settings.operatorAgreementUrl, settings.privacyUrl, settings.privateAgreementUrl]
const trust: Trust = {
  ownOrigin,
  documentHosts: [...agreements.flatMap((url) => hostOf(url) ?? []), ...settings.documentHosts],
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

/** Opens a banner's activity. One that doesn't lie on an activity host opens as any address does, without the login. */
export function openActivity({ activityId, h5Path }: { activityId?: number | string | null; h5Path: string }) {
  const title = '物料申领'
  if (webAddress(h5Path)?.kind !== 'activity') return openAddress(h5Path, title)
  const login = {
    // Activity pages decode the token twice.
    token: encodeURIComponent(getToken()),
    authRole: getAuthRole(),
    organizationId: getOrganizationId(),
    companyId: getCompanyId(),
    activityId,
  }
  return openPage('/pages/activityWebview/activityWebview', { title, url: h5Path }, login)
}
