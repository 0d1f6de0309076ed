/*
 * Takes an onboarding application from its pictures to its submission. Pictures are registered
 * with the configuration first, and the form then names them by id. Saving for later stores the
 * form as it is, while submitting also checks its content and sends the open channels into review.
 * Both pass through received, which keeps a form from altering the account of a channel that is
 * closed for editing. The two preliminary checks ask the same question about used data that
 * submitting asks again.
 */
import { type Context, Hono } from 'hono'
import type {
  Application,
  AttachmentType,
  SavedApplication,
  StoredPicture,
} from '../../../src/api/onboarding/payManage'
import { isOpenForEditing } from '../../../src/utils/payChannels'
import { area, type Env, localUrl, ok, Refusal } from '../../http'
import { payConfigsOf } from '../../records/payConfigs'
import { nextId } from '../../world'
import { storedPath } from '../uploads/bucket'
import { applicant, configOf, queried, SERVICE } from './access'
import { objectionTo } from './review'

/**
 * A form's attachment list has to begin with these two, in this order. They also count when a new
 * id is chosen, so no uploaded picture can get one of them.
 */
const STANDING_IDS = [280, 281]
/** Somebody outside every world has applied with these. */
const USED = { legalCertNo: '110101199003070011', aliPayAccount: 'used@example.com' }

const PICTURES: Record<AttachmentType, string> = {
  LICENSE: '营业执照',
  SPECIAL_QUALIFICATIONS: '其他资质',
  FRONT: '证件正面',
  REVERSE: '证件反面',
  ADMIN_FRONT: '管理员证件正面',
  ADMIN_REVERSE: '管理员证件反面',
  AUTHORITY: '授权函',
}

/** By somebody else, or in an application that was filed for another configuration. */
function isUsed(c: Context<Env>, field: keyof typeof USED, value: unknown, payInfoId: unknown) {
  const who = applicant(c)
  const own = configOf(who, payInfoId)
  // Configurations still in UN_EMPLACE are passed over, so data that was merely saved for later
  // elsewhere does not block anyone.
  const others = payConfigsOf(who.world).filter((config) => config !== own && config.emplaceStatus !== 'UN_EMPLACE')
  return value === USED[field] || others.some(({ onboarding }) => onboarding?.application?.info[field] === value)
}

/** The application that the call carries, for a configuration that still takes one. */
async function received(c: Context<Env>) {
  const { subMchInfo: info, subMchAttachment } = await c.req.json<Application>()
  const config = configOf(applicant(c), info.payInfoId)
  const { wx, ali, attachments: registered, application: last } = config.onboarding
  // One open channel is enough to go on; the form is refused when both are closed.
  if (!isOpenForEditing(wx) && !isOpenForEditing(ali)) throw new Refusal(400, '进件资料已提交，不能修改')
  // Names the accounts that are fixed because their channel is closed. If WeChat has failed and is
  // open while Alipay is in review, this holds aliPayAccount alone: accountNo may change,
  // aliPayAccount must equal the last one filed.
  const taken = [
    ...(isOpenForEditing(wx) ? [] : ['accountNo' as const]),
    ...(isOpenForEditing(ali) ? [] : ['aliPayAccount' as const]),
  ]
  if (taken.some((name) => info[name] !== last?.info[name])) throw new Refusal(400, '已通过审核的结算账户不能修改')

  if (subMchAttachment.slice(0, 2).join() !== STANDING_IDS.join()) throw new Refusal(400, '缺少固定附件')
  // Places left empty in the list are dropped before the ids are compared.
  const attachmentIds = subMchAttachment.slice(2).filter(Boolean).map(Number)
  const attachments = registered.filter(({ id }) => attachmentIds.includes(id))
  // Fewer matches than ids means that one is unknown to this configuration. Naming the same id
  // twice is refused as well, since it matches one picture.
  if (attachments.length !== attachmentIds.length) throw new Refusal(400, '附件不存在，请重新上传')
  return { config, attachments, application: { info, attachmentIds } }
}

export const calls = area()
  .get(`${SERVICE}/getLastSubMchInfoWithAttachment`, (c) => {
    const { application, attachments, newMchNameAlias } = queried(c).onboarding
    if (!application) return ok<SavedApplication>(c, { subMchInfo: {}, subMchAttachment: null })
    // Empty texts go out as null, though they are stored as they came.
    const filled = Object.entries(application.info).map(([name, value]) => [name, value === '' ? null : value])
    return ok<SavedApplication>(c, {
      subMchInfo: { ...Object.fromEntries(filled), newMchNameAlias },
      subMchAttachment: attachments
        .filter(({ id }) => application.attachmentIds.includes(id))
        .map(({ id, type, path }) => ({ subMchAttachmentId: id, attachmentType: type, storageUrl: localUrl(c, path) })),
    })
  })

  .post(`${SERVICE}/tempSaveApplySubMchInfo`, async (c) => {
    const { config, application } = await received(c)
    // Neither the channel states nor emplaceStatus change, so the form stays open for editing.
    config.onboarding.application = application
    return ok<boolean>(c, true)
  })

  .post(`${SERVICE}/createSubMch`, async (c) => {
    const { config, attachments, application } = await received(c)
    const { onboarding, payInfoId } = config
    const { info } = application
    // The first objection wins and the later checks are then not run. The identity number is
    // compared for the PERSON type only, the Alipay account for every type.
    const message =
      objectionTo(info, attachments, onboarding.wx === 'FAIL') ??
      (info.subMerchantType === 'PERSON' && isUsed(c, 'legalCertNo', info.legalCertNo, payInfoId)
        ? '身份信息已被使用'
        : undefined) ??
      (isUsed(c, 'aliPayAccount', info.aliPayAccount, payInfoId) ? '支付宝账户已被使用' : undefined)
    // An objection is a normal answer with false and a message, not a Refusal. Nothing has been
    // stored at this point.
    if (message) return c.json({ code: 200, message, data: false })

    onboarding.application = application
    // Only a channel that is open goes into review, and its old reasons for rejection are cleared.
    // A channel that has already passed keeps its state when the other one is filed again.
    if (isOpenForEditing(onboarding.wx)) Object.assign(onboarding, { wx: 'IN_REVIEW', wxRejectReasons: undefined })
    if (isOpenForEditing(onboarding.ali)) Object.assign(onboarding, { ali: 'IN_REVIEW', aliRejectReason: undefined })
    // From here on the configuration can no longer be deleted, and its data counts as used for
    // others.
    config.emplaceStatus = 'EMPLACE_ING'
    return ok<boolean>(c, true)
  })

  .post(`${SERVICE}/preCheckFiled`, (c) => {
    const { payInfoId, subMerchantType, checkFiled } = c.req.query()
    if (!subMerchantType || !checkFiled) throw new Refusal(400, '校验内容不能为空')
    // True means that the number is free.
    return ok<boolean>(c, !isUsed(c, 'legalCertNo', checkFiled, payInfoId))
  })

  .get(`${SERVICE}/preCheckAliPayAccount`, (c) => {
    const { payInfoId, aliPayAccount } = c.req.query()
    if (!aliPayAccount) throw new Refusal(400, '校验内容不能为空')
    return ok<boolean>(c, !isUsed(c, 'aliPayAccount', aliPayAccount, payInfoId))
  })

  .post(`${SERVICE}/uploadImageWithOssPath`, async (c) => {
    const who = applicant(c)
    const {
      payInfoId,
      subMchAttachmentType: type,
      storageKey,
      fileOssPath,
      bucket,
      expiration,
    } = await c.req.json<StoredPicture>()
    const { attachments } = configOf(who, payInfoId).onboarding
    // Only the table's own keys count; a plain lookup would also accept inherited names such as
    // toString.
    if (!Object.hasOwn(PICTURES, type) || !fileOssPath || !bucket || !expiration)
      throw new Refusal(400, '附件信息不完整')
    // Pictures of all the world's configurations are considered, which keeps an id unique beyond
    // the one it is added to.
    const all = payConfigsOf(who.world).flatMap(({ onboarding }) => onboarding?.attachments ?? [])
    const id = nextId([...STANDING_IDS, ...all.map((attachment) => attachment.id)])
    attachments.push({ id, type, path: storedPath(storageKey) })
    return ok<number>(c, id)
  })

/** The pictures of the seeded applications. */
export const standIn = new Hono().get('/onboarding/:file', (c) => {
  // FRONT.svg, for example, finds the caption of FRONT. An unknown name falls back to the empty
  // list, which leaves the caption undefined and ends as not found.
  const [, caption] = Object.entries(PICTURES).find(([type]) => `${type}.svg` === c.req.param('file')) ?? []
  if (!caption) return c.notFound()
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 160 160">
  <rect width="160" height="160" fill="#dfe8f3"/>
  <text x="80" y="85" text-anchor="middle" font-family="sans-serif" font-size="15" fill="#36465a">${caption}</text>
</svg>`
  return c.body(picture, 200, { 'Content-Type': 'image/svg+xml; charset=utf-8' })
})
