/*
 * Starts, saves and updates modeling applications. An id is handed out first and remembered for
 * the organization, photos are filed under it, and the first save turns it into a stored
 * application and uses the id up. Later changes to a draft go through the update call. Both ways
 * of saving build the record with applicationFrom, which checks the body and picks the status.
 */
import type { Sku } from '../../../src/api/goods/goods'
import type { SavedApplication } from '../../../src/api/modeling/modeling'
import { apiConfig, area, type Caller, caller, done, ok, Refusal } from '../../http'
import { allGoods, cents, yuan } from '../../records/goods'
import { type Application, applicationsOf, hasCompanyAudit, isOwn } from '../../records/modeling'
import { nextId } from '../../world'
import { skuOf } from '../goods/rows'
import { applicationOf, autoAuditsOf, imagesOf, openIdOf, readyIdsOf } from './records'

const { app } = apiConfig

function photosOf({ world }: Caller, { skuAuditAttachmentBusBOList: sent, status, isAllowBarcode }: SavedApplication) {
  const photos = sent.map(({ skuImageTemporaryRecordId, attachmentType, storageKey }) => {
    const image = imagesOf(world).find(({ id }) => id === Number(skuImageTemporaryRecordId))
    // The storage key has to be the image's own path, which is what the processed answer gave the
    // client as storageKeyAfter.
    if (image?.slot !== attachmentType || image.path !== storageKey) throw new Refusal(400, '图片不存在，请重新上传')
    return { id: image.id, image }
  })
  const slots = new Set(sent.map(({ attachmentType }) => attachmentType))
  // Slots are counted and not photos, so two photos of the same slot count once. Submitting takes
  // seven slots with a barcode and six without; a draft may have fewer.
  if (status === 'SUBMIT' && slots.size !== (isAllowBarcode ? 7 : 6)) throw new Refusal(400, '建模图片不完整')
  return photos
}

function applicationFrom(who: Caller, body: SavedApplication): Application {
  const { world, organization, account } = who
  const { skuName, barcode, spec, specUnit, remark, length, width, height } = body
  const price = cents(body.price)
  // The specification must be empty exactly when the unit is BULK, and the barcode filled exactly
  // when isAllowBarcode is set.
  const isDescribed = skuName && specUnit && !spec === (specUnit === 'BULK') && !!barcode === body.isAllowBarcode
  // Written as a negation so that NaN is refused too, which a test for zero or less would let
  // through.
  if (!isDescribed || !(price > 0)) throw new Refusal(400, '商品信息不完整')
  const needsCompany = hasCompanyAudit(organization) && !autoAuditsOf(world).has(organization.companyId)
  const submitted = needsCompany ? 'AUDIT_COMPANY' : 'AUDIT_PLATFORM'
  // The id is accepted by openIdOf only if it is handed out and unused or the caller's own draft,
  // so an application under audit cannot be rebuilt here. It starts as read, because its submitter
  // already knows of it.
  return {
    ...{ skuName, barcode, spec, specUnit, remark, price },
    skuAuditId: openIdOf(who, body.skuAuditId),
    organizationId: organization.organizationId,
    submitBy: account.nickName,
    updatedAt: Date.now(),
    status: body.status === 'DRAFT' ? 'DRAFT' : submitted,
    isRead: true,
    size: length ? [length, width, height] : undefined,
    photos: photosOf(who, body),
  }
}

export const calls = area()
  .get(`${app}/skuForApp/selectStockChangeApp`, (c) => {
    caller(c, 'index_modeling')
    const known = allGoods.filter(({ barcode }) => barcode === c.req.query('barcode'))
    return ok<Sku[]>(
      c,
      known.map((goods) => ({ ...skuOf(c, goods), price: yuan(goods.price) })),
    )
  })

  .get(`${app}/skuAuditBus/addForId`, (c) => {
    const { world, organization } = caller(c, 'index_modeling')
    // Ids handed out but not yet saved are counted too, or two applications begun side by side
    // would get the same one.
    const skuAuditId = nextId([...applicationsOf(world), ...readyIdsOf(world)].map((each) => each.skuAuditId))
    readyIdsOf(world).push({ skuAuditId, organizationId: organization.organizationId })
    return ok<number>(c, skuAuditId)
  })

  .post(`${app}/skuAuditBus`, async (c) => {
    const who = caller(c, 'index_modeling')
    const body = await c.req.json<SavedApplication>()
    const application = applicationFrom(who, body)
    const readyIds = readyIdsOf(who.world)
    const place = readyIds.findIndex(({ skuAuditId }) => skuAuditId === application.skuAuditId)
    // A draft's id passes openIdOf as well, so this is what stops a second first save; a draft is
    // changed through the update call.
    if (place < 0) throw new Refusal(400, '该申请已保存，请勿重复提交')
    if (body.resubmitSkuAuditId) {
      const failed = applicationOf(who, body.resubmitSkuAuditId)
      if (failed.status !== 'FAIL' || failed.isResubmit || !isOwn(who, failed))
        throw new Refusal(400, '该申请不能重新提交')
      // Blocks another resubmission and ends the failed application's wait for its owner.
      failed.isResubmit = true
    }
    // The id moves from the handed-out list to the applications, so it cannot be saved as new
    // again.
    readyIds.splice(place, 1)
    applicationsOf(who.world).push(application)
    return done(c)
  })

  .post(`${app}/skuAuditBus/update`, async (c) => {
    const who = caller(c, 'index_modeling')
    const body = await c.req.json<SavedApplication>()
    // Changes the stored object in place. Fields that applicationFrom does not set are kept, while
    // a size that is no longer given is overwritten with undefined.
    Object.assign(applicationOf(who, body.skuAuditId), applicationFrom(who, body))
    return done(c)
  })
