/*
 * Manages the payment configurations an organization applies for itself: naming, listing,
 * deleting, linking and the signing steps with the two channels. A configuration begins in
 * UN_EMPLACE, the one state in which it can be deleted, and can be linked to an organization once
 * it is EMPLACE_SUCCESS. Filing the application lies in between and is handled elsewhere. The
 * calls for signing and validation are tied to the WeChat state, and the franchisee call can
 * complete the onboarding by itself.
 */
import type { PayInfo, WxSigning, WxTransfer } from '../../../src/api/onboarding/payManage'
import { formatdate } from '../../../src/utils/dates'
import { area, type Caller, done, ok, paged, Refusal } from '../../http'
import { linkPayConfigs, payConfigsHeldBy, payConfigsOf } from '../../records/payConfigs'
import { isFinished, unfiled } from '../../records/seedOnboardings'
import type { ChannelState } from '../../records/types/onboarding'
import { isMerchant, nextId } from '../../world'
import { applicant, configOf, type OwnConfig, ownConfigs, queried, SERVICE } from './access'

/**
 * Lists the states before a pass, so whatever step follows the review counts as passed.
 */
const hasPassedReview = (state: ChannelState) => !['UN_APPLY', 'IN_REVIEW', 'FAIL'].includes(state)

function rowOf({ payInfoId, payInfoName, emplaceStatus, onboarding }: OwnConfig): PayInfo {
  const { wx, ali, application, wxRejectReasons, aliRejectReason, payScore } = onboarding
  // Derived from the configuration's id, so it stays the same from call to call: id 42 gives
  // 1600000042 here and 2088000000000042 for Alipay. Until the review is passed this field is
  // missing from the JSON, while the Alipay one is there as null.
  const wxMchId = hasPassedReview(wx) ? `16${payInfoId.padStart(8, '0')}` : undefined
  const aliAppId = hasPassedReview(ali) ? `2088${payInfoId.padStart(12, '0')}` : null
  return {
    payInfoId,
    payInfoName,
    payInfoSubType: application?.info.subMerchantType || null,
    storeName: application?.info.storeName,
    emplaceStatus,
    wxApplymentStatus: wx,
    aliApplymentStatus: ali,
    wxMchId,
    aliAppId,
    mchIds: emplaceStatus === 'EMPLACE_SUCCESS' ? `${wxMchId},${aliAppId}` : null,
    wxRejectReasons,
    aliRejectReason,
    wxPayScoreBindStatus: payScore,
    payScoreRejectReason: payScore === 'REJECTED' ? '商户的经营类目暂不支持支付分，请联系客服' : undefined,
  }
}

/** Not for whoever collects through another service provider alone. */
function mayOnboard({ world, organization }: Caller) {
  // Whoever holds no configuration yet may onboard; otherwise one of the ISV_SUB type is enough,
  // whatever else is held.
  const held = payConfigsHeldBy(world, organization.organizationId)
  return held.length === 0 || held.some(({ payInfoType }) => payInfoType === 'ISV_SUB')
}

function checkedName(who: Caller, name: string | undefined, own?: OwnConfig) {
  if (!name?.trim()) throw new Refusal(400, '支付配置名称不能为空')
  // The configuration being renamed is left out of the comparison, so saving it under its present
  // name is not refused.
  if (ownConfigs(who).some((config) => config !== own && config.payInfoName === name))
    throw new Refusal(400, '支付配置名称已存在')
  return name
}

/**
 * Returns the caller's own configuration or refuses, which lets the check before linking and the
 * linking itself share one rule.
 */
function linkable(who: Caller, payInfoId: string) {
  const config = configOf(who, payInfoId)
  if (config.emplaceStatus !== 'EMPLACE_SUCCESS') throw new Refusal(400, '进件尚未完成，不能关联')
  return config
}

/**
 * Refuses unless WeChat is in one of the given states, and hands back the form's data, which
 * exists only once an application has been stored.
 */
function whileWeChatIs(config: OwnConfig, ...states: ChannelState[]) {
  const { wx, application } = config.onboarding
  if (!application || !states.includes(wx)) throw new Refusal(400, '当前状态无需此操作')
  return application.info
}

const weChatLink = (purpose: string, { payInfoId }: OwnConfig) =>
  `https://pay.quellmark.example/${purpose}/${payInfoId}`

export const calls = area()
  .get(`${SERVICE}/hasPermissionCheck`, (c) => ok<boolean>(c, mayOnboard(applicant(c))))

  .post(`${SERVICE}/getSecondaryMerchantsPage`, async (c) => {
    const { records, total } = paged(ownConfigs(applicant(c)).map(rowOf), await c.req.json())
    return ok<{ records: PayInfo[]; total: number }>(c, { records, total })
  })

  .post(`${SERVICE}/addSecondaryMerchant`, async (c) => {
    const who = applicant(c)
    if (!mayOnboard(who)) throw new Refusal(400, '当前支付方式不支持进件')
    const payInfoName = checkedName(who, (await c.req.json()).payInfoName)
    const configs = payConfigsOf(who.world)
    // The ids are strings of digits, so they are made numbers to find the next one and turned
    // back. The whole world's configurations are looked at, not just the caller's.
    const payInfoId = String(nextId(configs.map((config) => Number(config.payInfoId))))
    configs.push({
      payInfoId,
      payInfoName,
      organizationId: who.organization.organizationId,
      payInfoType: 'ISV_SUB',
      emplaceStatus: 'UN_EMPLACE',
      linkedTo: [],
      onboarding: unfiled(),
    })
    return ok<string>(c, payInfoId)
  })

  .post(`${SERVICE}/updateSubBasePayInfo`, async (c) => {
    const who = applicant(c)
    const { payInfoId, payInfoName } = await c.req.json()
    const config = configOf(who, payInfoId)
    // The name is checked before it is assigned, so a refusal leaves the old one in place.
    config.payInfoName = checkedName(who, payInfoName, config)
    return done(c)
  })

  .post(`${SERVICE}/delSecondaryMerchant`, (c) => {
    const config = queried(c)
    if (config.emplaceStatus !== 'UN_EMPLACE') throw new Refusal(400, '已提交进件的支付配置不能删除')
    const configs = payConfigsOf(applicant(c).world)
    // The place is looked up in the world's own list, because the configuration was found in a
    // filtered and reversed copy whose positions differ.
    configs.splice(configs.indexOf(config), 1)
    return done(c)
  })

  .get(`${SERVICE}/preCheckBeforeApplySubMchPayInfoForOrg/:id`, (c) => {
    const who = applicant(c)
    // True means that there is still something to link. An unfinished configuration is refused,
    // not answered with false.
    return ok<boolean>(c, !linkable(who, c.req.param('id')).linkedTo.includes(who.organization.organizationId))
  })

  .post(`${SERVICE}/applySubMchPayInfoForOrg/:id`, (c) => {
    const who = applicant(c)
    const { world, organization } = who
    // For a merchant the new configuration is passed on alone; for another organization it is
    // added to those already held.
    const kept = isMerchant(organization) ? [] : payConfigsHeldBy(world, organization.organizationId)
    linkPayConfigs(world, organization.organizationId, [...kept, linkable(who, c.req.param('id'))])
    return done(c)
  })

  .get(`${SERVICE}/getWxSignUrl`, (c) => {
    const config = queried(c)
    const { mchName, legalName, adminName } = whileWeChatIs(config, 'WAIT_SIGN', 'AUDITING')
    // A form without a merchant name gets one made from the legal representative's name.
    const merchantName = mchName ?? `商户_${legalName}`
    return ok<WxSigning>(c, { signUrl: weChatLink('sign', config), merchantName, signUser: adminName ?? legalName })
  })

  .post(`${SERVICE}/getWxValidationUrl`, (c) => {
    const config = queried(c)
    // Called for its check alone; the form's data is not needed for the link.
    whileWeChatIs(config, 'NEED_VALID')
    return ok<string>(c, weChatLink('validate', config))
  })

  .post(`${SERVICE}/getWxValidationUrlByPayInfoId`, (c) => {
    const { accountName, accountNo } = whileWeChatIs(queried(c), 'NEED_VALID')
    // The deadline is seven days after the world's creation and not after the call, so asking
    // again gives the same one.
    return ok<WxTransfer>(c, {
      accountName,
      accountNo,
      payAmount: 124,
      destinationAccountNumber: '7222223333322332',
      destinationAccountName: '示例支付机构客户备付金',
      destinationAccountBank: '招商银行深圳分行',
      city: '广东省深圳市',
      remark: '入驻账户验证',
      deadline: formatdate(applicant(c).world.createdAt + 7 * 86_400_000),
    })
  })

  .post(`${SERVICE}/avFranchiseeEntry`, (c) => {
    const config = queried(c)
    // Any other state is answered with false and changes nothing.
    if (config.onboarding.ali !== 'ALI_AV_FRANCHISEE_SIGN_FAIL') return ok<boolean>(c, false)
    config.onboarding.ali = 'ALI_AV_FRANCHISEE_SIGNED'
    // The new state has to be set first, because isFinished judges the onboarding as it stands
    // now. If it is finished, the configuration becomes linkable at once.
    if (isFinished(config.onboarding)) config.emplaceStatus = 'EMPLACE_SUCCESS'
    return ok<boolean>(c, true)
  })
