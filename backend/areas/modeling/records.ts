import { type Caller, Refusal } from '../../http'
import { type Application, applicationsOf, type ImageRecord, isOwn, visibleApplications } from '../../records/modeling'
import { perWorld } from '../../world'

/** The ids that have been given out for applications still to be saved. */
export const readyIdsOf = perWorld('modelingIds', (): { skuAuditId: number; organizationId: number }[] => [])

export const imagesOf = perWorld('modelingImages', (world): ImageRecord[] =>
  applicationsOf(world).flatMap(({ photos }) => photos.map(({ image }) => image)),
)

/** The companies whose audit passes by itself, by id. */
export const autoAuditsOf = perWorld('modelingAutoAudits', () => new Set<number>())

export function applicationOf(who: Caller, id: unknown) {
  const found = visibleApplications(who).find(({ skuAuditId }) => skuAuditId === Number(id))
  if (!found) throw new Refusal(400, '建模申请不存在')
  return found
}

/** An id under which the caller may still file photos: a fresh one, or a draft's. */
export function openIdOf(who: Caller, id: unknown) {
  const drafts = applicationsOf(who.world).filter(({ status }) => status === 'DRAFT')
  const found = [...readyIdsOf(who.world), ...drafts].find((each) => each.skuAuditId === Number(id) && isOwn(who, each))
  if (!found) throw new Refusal(400, '建模申请不存在或已提交')
  return found.skuAuditId
}

export const moveOn = (application: Application, status: Application['status']) =>
  Object.assign(application, { status, updatedAt: Date.now(), isRead: false })
