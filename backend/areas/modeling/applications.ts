/*
 * Serves the list, the details and the company audit of modeling applications. Each call
 * identifies its caller and works on the applications visible to them, and changes are written
 * straight into those records. What counts as open work is decided in one place, waitsFor, for the
 * audit filter as well as for the counts. An application in AUDIT_COMPANY moves on either by a
 * decision on it or when automatic audit is switched on; both go through moveOn, which also marks
 * it unread.
 */
import type { Context } from 'hono'
import type { CompanyAudit, ModelingApplication, StatusCounts } from '../../../src/api/modeling/modeling'
import { formatdate } from '../../../src/utils/dates'
import { groupBy } from '../../../src/utils/lists'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, done, localUrl, ok, paged, Refusal } from '../../http'
import { yuan } from '../../records/goods'
import { type Application, isOwn, visibleApplications } from '../../records/modeling'
import { isMerchant } from '../../world'
import { PROCESSED_BUCKET } from './photos'
import { applicationOf, autoAuditsOf, moveOn } from './records'

/**
 * Tells whether the next step is the caller's. A company audit waits for whoever is not a
 * merchant; a draft or a failed application waits for its owner, until the failed one has been
 * resubmitted.
 */
function waitsFor(who: Caller, application: Application) {
  const { status, isResubmit } = application
  if (status === 'AUDIT_COMPANY') return !isMerchant(who.organization)
  return isOwn(who, application) && (status === 'DRAFT' || (status === 'FAIL' && !isResubmit))
}

function rowOf(c: Context, { photos, updatedAt, ...application }: Application): ModelingApplication {
  const { skuAuditId, skuName, barcode, status, isResubmit, submitBy } = application
  const front = photos.find(({ image }) => image.slot === 'FRONT')
  // Stays undefined for an application without a front photo, as a draft may be.
  const frontUrl = front && localUrl(c, front.image.path)
  return { skuAuditId, skuName, barcode, status, isResubmit, submitBy, frontUrl, timeForShow: formatdate(updatedAt) }
}

function detailOf(c: Context, application: Application): ModelingApplication {
  // Without a size the empty default leaves length, width and height undefined. Taking isRead and
  // submitBy out here keeps them from the answer. A photo without an objection gets neither an
  // audit status nor a remark.
  const { photos, size: [length, width, height] = [], price, updatedAt, isRead, submitBy, ...fields } = application
  return {
    ...fields,
    ...{ length, width, height },
    isAllowBarcode: !!fields.barcode,
    price: yuan(price),
    updateTime: updatedAt,
    skuAuditAttachmentBusBOList: photos.map(({ id, image, objection }) => ({
      skuAuditAttachmentId: id,
      attachmentType: image.slot,
      attachmentExtUrl: localUrl(c, image.path),
      fileName: image.fileName,
      storageBucket: PROCESSED_BUCKET,
      storageKey: image.path,
      skuImageTemporaryRecordId: image.id,
      auditStatus: objection && 'UN_PASS',
      auditRemark: objection,
    })),
  }
}

/**
 * Hands the caller back, so that it can be wrapped around the call that identifies them.
 */
function atTop(who: Caller) {
  if (who.organization.organizationLevel !== 1) throw new Refusal(400, '仅一级组织可以设置自动审核')
  return who
}

export const calls = area()
  .basePath(`${apiConfig.app}/skuAuditBus`)

  .get('/page', (c) => {
    const who = caller(c, 'index_modeling')
    // A missing name or barcode becomes an empty string, which every text includes, so it filters
    // nothing.
    const { skuName = '', barcode = '', status, isAudit, ...paging } = c.req.query()
    // The sort works on the array that filter made, so the order of the underlying list is not
    // disturbed.
    const rows = visibleApplications(who)
      .filter((each) => each.skuName.includes(skuName) && each.barcode.includes(barcode))
      .filter((each) => (!status || each.status === status) && (isAudit !== 'true' || waitsFor(who, each)))
      .sort((a, b) => b.updatedAt - a.updatedAt)
      .map((each) => rowOf(c, each))
    return ok<PageResult<ModelingApplication>>(c, paged(rows, paging))
  })

  .get('/getSkuAuditNumForStatus', (c) => {
    const who = caller(c, 'index_modeling')
    // An application that both waits and is unread counts once.
    const counted = visibleApplications(who).filter((each) => waitsFor(who, each) || !each.isRead)
    // Two waiting drafts and one unread failure give DRAFT 2 and FAIL 1. A status with nothing to
    // count is absent, not 0.
    const skuAuditStatusNumBOS = [...groupBy(counted, ({ status }) => status)].map(([modelingStatus, rows]) => ({
      modelingStatus,
      num: rows.length,
    }))
    return ok<StatusCounts>(c, { skuAuditStatusNumBOS })
  })

  .get('/isRead', (c) => {
    // The flag belongs to the application and not to the reader, so one caller's visit clears it
    // for others who see the same application.
    for (const application of visibleApplications(caller(c, 'index_modeling'))) application.isRead = true
    return done(c)
  })

  .get('/getInfoBySkuAuditBusId', (c) => {
    const application = applicationOf(caller(c, 'index_modeling'), c.req.query('skuAuditBusId'))
    return ok<ModelingApplication>(c, detailOf(c, application))
  })

  .get('/isAutoAudit', (c) => {
    const { world, organization } = atTop(caller(c, 'index_modeling'))
    return ok<boolean>(c, autoAuditsOf(world).has(organization.companyId))
  })

  .get('/changeAutoAudit', (c) => {
    const who = atTop(caller(c, 'index_modeling'))
    const isOn = c.req.query('isAutoAudit') === 'true'
    autoAuditsOf(who.world)[isOn ? 'add' : 'delete'](who.organization.companyId)
    // Switching on also passes the applications that are already waiting. Switching off leaves
    // those that have moved on where they are.
    for (const each of visibleApplications(who))
      if (isOn && each.status === 'AUDIT_COMPANY') moveOn(each, 'AUDIT_PLATFORM')
    return done(c)
  })

  .post('/auditStatus', async (c) => {
    const who = caller(c, 'index_modeling')
    const { skuAuditBusId, isPass, rejectRemark } = await c.req.json<CompanyAudit>()
    const application = applicationOf(who, skuAuditBusId)
    if (isMerchant(who.organization)) throw new Refusal(403, '没有权限')
    if (application.status !== 'AUDIT_COMPANY') throw new Refusal(400, '该申请已审核')
    // Checked before anything is written, so a refused call leaves the application as it was.
    if (!isPass && !rejectRemark) throw new Refusal(400, '驳回原因不能为空')
    if (!isPass) Object.assign(application, { rejectLevel: 'REJECT_COMPANY', rejectRemark })
    moveOn(application, isPass ? 'AUDIT_PLATFORM' : 'FAIL')
    return done(c)
  })
