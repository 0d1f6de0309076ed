/*
 * Keeps the records of qualification pictures, lists them per organization, takes in new ones and
 * draws the sample pictures. A picture saved here starts without an owner; a later creation or
 * edit names its id, attachmentsIn checks that it may be used, and linkAttachments then ties it to
 * the organization. The records live in one list per world, which attachmentsOf returns and the
 * other functions read or change in place.
 */
import { Hono } from 'hono'
import type { AuditStatus, BusinessLicenseList, NewAttachment } from '../../../src/api/organizations/organizationSetup'
import type { Numeric } from '../../../src/utils/records'
import { apiConfig, area, caller, localUrl, ok, Refusal } from '../../http'
import { organizationOf } from '../../records/accounts'
import { nextId, perWorld, type World } from '../../world'
import { storedPath } from '../uploads/bucket'
import { among } from './given'

interface Attachment {
  attachmentId: number
  attachmentType: NewAttachment['attachmentType']
  /** Below `/local`. */
  path: string
  /**
   * A saved picture starts as WAIT_AUDIT; the samples are PASS or REJECT.
   */
  auditStatus: AuditStatus
  auditRemark?: string
  /** Whose it is, once a creation or an edit has named it. */
  organizationId?: number
}

const LICENCE = 'BUSINESS_LICENSE'
const OTHER = 'OTHER_QUALIFICATION_CERTIFICATE'

const samples: Record<string, string | undefined> = { licence: '营业执照', food: '食品经营许可证' }

/** A company's top has a licence that passed; 滨江鲜食 and the busy merchant have a rejected permit beside theirs. */
const attachmentsOf = perWorld('attachments', ({ organizations, persona }) =>
  organizations.flatMap(({ organizationId, organizationLevel }): Attachment[] => {
    // Ten ids are set apart per organization, so the samples can't collide: 1220 gets 12200 for
    // the licence and 12201 for the permit.
    const attachmentId = organizationId * 10
    const licence: Attachment = {
      attachmentId,
      attachmentType: LICENCE,
      path: '/licences/licence',
      auditStatus: 'PASS',
      organizationId,
    }
    if (organizationId !== 1220 && persona !== 'busy') return organizationLevel === 1 ? [licence] : []
    const verdict = { auditStatus: 'REJECT', auditRemark: '证件已过有效期，请上传换发后的许可证' } as const
    return [
      licence,
      { ...licence, ...verdict, attachmentId: attachmentId + 1, attachmentType: OTHER, path: '/licences/food' },
    ]
  }),
)

/** The pictures that a creation or an edit names: the licence or a blank, and then up to three others. */
export function attachmentsIn(world: World, [licenceId, ...otherIds]: Numeric[] = [], ownerId?: number) {
  // A picture is free if nobody owns it or if ownerId does. A creation passes no ownerId, so a
  // picture that already belongs to an organization is refused like an unknown one.
  const named = (type: Attachment['attachmentType'], ids: Numeric[]) => {
    const free = attachmentsOf(world).filter(
      (each) => each.attachmentType === type && (each.organizationId ?? ownerId) === ownerId,
    )
    return among(free, (each) => each.attachmentId, ids, '资质图片')
  }
  if (otherIds.length > 3) throw new Refusal(400, '其他执照最多3张')
  // The first place is kept for the licence, so a caller without one sends a blank there: [0,
  // 12201] names no licence and one other picture.
  return [...named(LICENCE, licenceId ? [licenceId] : []), ...named(OTHER, otherIds)]
}

/**
 * Releases all that the organization had, then claims the kept ones. The order matters: a picture
 * that stays is in both groups and would end up without an owner if the claims came first. Those
 * left out become free to be named again.
 */
export function linkAttachments(world: World, organizationId: number, kept: Attachment[]) {
  for (const each of attachmentsOf(world)) if (each.organizationId === organizationId) each.organizationId = undefined
  for (const each of kept) each.organizationId = organizationId
}

export const calls = area()
  .basePath(`${apiConfig.app}/app/organizationBusinessCertAttachment`)

  .get('/queryOrganizationBusinessCertAttachmentList/:organizationId', (c) => {
    const who = caller(c)
    const { organizationId } = organizationOf(who, c.req.param('organizationId'))
    const listOf = (type: Attachment['attachmentType']) =>
      attachmentsOf(who.world)
        .filter((each) => each.organizationId === organizationId && each.attachmentType === type)
        .map(({ attachmentId, path, auditStatus, auditRemark }) => ({
          attachmentId,
          storageUrl: localUrl(c, path),
          auditStatus,
          auditRemark,
        }))
    return ok<BusinessLicenseList>(c, {
      businessCertAttachmentList: listOf(LICENCE),
      otherAttachmentList: listOf(OTHER),
    })
  })

  .post('/save', async (c) => {
    const who = caller(c, 'add_organization_auth', 'manage_organization_auth')
    const { attachmentType, storageKey, storageExpire, organizationId } = await c.req.json<NewAttachment>()
    if (![LICENCE, OTHER].includes(attachmentType)) throw new Refusal(400, '资质类型不正确')
    if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(storageExpire)) throw new Refusal(400, '过期时间格式不正确')
    // The organization is looked up just to refuse a caller without access to it; the new record
    // doesn't get it as owner.
    if (organizationId) organizationOf(who, organizationId)
    const attachments = attachmentsOf(who.world)
    const attachmentId = nextId(attachments.map((each) => each.attachmentId))
    attachments.push({ attachmentId, attachmentType, path: storedPath(storageKey), auditStatus: 'WAIT_AUDIT' })
    return ok<number>(c, attachmentId)
  })

export const standIn = new Hono().get('/licences/:name', (c) => {
  // Asking for own keys keeps inherited names such as "constructor" from passing as a sample, so
  // they get a 404.
  const title = Object.hasOwn(samples, c.req.param('name')) && samples[c.req.param('name')]
  if (!title) return c.notFound()
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="420" font-family="sans-serif" text-anchor="middle">
    <path d="M0 0h600v420H0z" fill="#fdf8ec"/><path d="M16 16h568v388H16z" fill="none" stroke="#c9a75a" stroke-width="6"/>
    <text x="300" y="110" font-size="48" fill="#8a6a1f">${title}</text>
    <path d="M80 180h440M80 225h440M80 270h280" stroke="#d9cfb4" stroke-width="12"/>
    <circle cx="470" cy="325" r="48" fill="none" stroke="#d0453c" stroke-width="5"/>
    <text x="470" y="335" font-size="28" fill="#d0453c">样本</text></svg>`
  return c.body(svg, 200, { 'Content-Type': 'image/svg+xml' })
})
