import { appId } from './appId'

const env: Record<string, string | undefined> = import.meta.env

const text = (name: string) => env[`VITE_${name}`]?.trim() ?? ''
const list = (name: string) =>
  text(name)
    .split(/\s*,\s*/)
    .filter(Boolean)
const absolute = (address: string) => (address.startsWith('/') ? location.origin + address : address)
const address = (name: string) => absolute(text(name))
const hosts = (name: string) => list(name).map((host) => (host === 'self' ? location.host : host))
const addressesByCompany = (name: string): Record<string, string> =>
  Object.fromEntries(list(name).map((each) => [each.split('=')[0], absolute(each.slice(each.indexOf('=') + 1))]))

/** What differs from one deployment to the next; `.env.example` explains each. */
export const settings = {
  appId,
  version: __APP_VERSION__,
  baseUrl: address('BASE_URL') || location.origin,
  clientCredential: text('CLIENT_CREDENTIAL'),
  privateBaseUrl: address('PRIVATE_BASE_URL'),
  privateName: text('PRIVATE_NAME'),
  privateAgreementUrl: address('PRIVATE_AGREEMENT_URL'),
  operatorAgreementUrl: address('OPERATOR_AGREEMENT_URL'),
  privacyUrl: address('PRIVACY_URL'),
  troubleshootingUrl: address('TROUBLESHOOTING_URL'),
  modelingRulesUrl: address('MODELING_RULES_URL'),
  documentHosts: hosts('DOCUMENT_HOSTS'),
  activityHosts: hosts('ACTIVITY_HOSTS'),
  greenThemeCompanyId: text('GREEN_THEME_COMPANY_ID'),
  partnerCompanyId: text('PARTNER_COMPANY_ID'),
  customerServiceHiddenLoginName: text('CUSTOMER_SERVICE_HIDDEN_LOGIN_NAME'),
  customerServiceHiddenCompanyId: text('CUSTOMER_SERVICE_HIDDEN_COMPANY_ID'),
  chatUrl: address('CHAT_URL'),
  chatChannelCode: text('CHAT_CHANNEL_CODE'),
  chatSigningKey: text('CHAT_SIGNING_KEY'),
  helpFaqUrl: address('HELP_FAQ_URL'),
  helpQuickGuideUrl: address('HELP_QUICK_GUIDE_URL'),
  helpGoodsRulesUrl: address('HELP_GOODS_RULES_URL'),
  helpManualUrl: address('HELP_MANUAL_URL'),
  companyGoodsRulesUrls: addressesByCompany('COMPANY_GOODS_RULES_URLS'),
  partnerShoppingHost: text('PARTNER_SHOPPING_HOST'),
  partnerQrHost: text('PARTNER_QR_HOST'),
  consumerH5Host: text('CONSUMER_H5_HOST'),
  qrHost: text('QR_HOST'),
  privateQrHost: text('PRIVATE_QR_HOST'),
  companyQrHosts: list('COMPANY_QR_HOSTS'),
  materialMiniProgram: text('MATERIAL_MINI_PROGRAM'),
  wechatCallbackUrl: address('WECHAT_CALLBACK_URL'),
  platformPayInfoId: text('PLATFORM_PAY_INFO_ID') || '10000',
  companyPayInfoId: text('COMPANY_PAY_INFO_ID') || '10012',
  qualificationsUrl: address('QUALIFICATIONS_URL'),
  standingAttachmentIds: list('STANDING_ATTACHMENT_IDS').map(Number),
  brandWord: text('BRAND_WORD'),
  authorityTemplateUrl: address('AUTHORITY_TEMPLATE_URL'),
  upgradeCheckUrl: address('UPGRADE_CHECK_URL'),
  logEndpoint: text('LOG_ENDPOINT'),
  analyticsAppKey: text('ANALYTICS_APP_KEY'),
  ipEchoUrls: list('IP_ECHO_URLS').map(absolute),
}
