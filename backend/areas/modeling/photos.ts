/*
 * Takes in the photos of modeling applications and answers for their processing. A client gets an
 * upload credential for the folder of an open application id, files the uploaded picture as an
 * image record and then asks for that record until the processed address appears. The picture
 * itself is not changed: the processed address leads to the same stored path. Saving an
 * application later looks up these records by id.
 */
import { Hono } from 'hono'
import type { ModelingImageRecord, NewImageRecord } from '../../../src/api/modeling/modeling'
import { drawExample } from '../../../src/areas/modeling/examples'
import type { OssUploadCredential } from '../../../src/utils/upload/form'
import { apiConfig, area, caller, localUrl, ok, Refusal } from '../../http'
import { SLOTS } from '../../records/modeling'
import { nextId } from '../../world'
import { issueCredential, storedPath } from '../uploads/bucket'
import { imagesOf, openIdOf } from './records'

/**
 * A photo filed under this name never gets a processed result, however often it is asked for.
 */
const NEVER_PROCESSED = 'never.jpg'
export const PROCESSED_BUCKET = 'quellmark-modeling'

export const calls = area()
  .basePath(apiConfig.app)

  .get('/skuAuditBus/getModelingPicOssToken', (c) => {
    const id = openIdOf(caller(c, 'index_modeling'), c.req.query('skuAuditBusId'))
    return ok<OssUploadCredential>(c, issueCredential(localUrl(c, '/bucket/oss'), `modeling/${id}/`))
  })

  .post('/skuImageTemporaryRecord/add', async (c) => {
    const who = caller(c, 'index_modeling')
    const body = await c.req.json<NewImageRecord>()
    const { attachmentType, fileNameBefore, attachmentExtUrlBefore: url } = body
    const isComplete = body.storageBucketBefore && body.storageTypeBefore === 'ALI' && body.uploadType === 'APP'
    if (!isComplete || !SLOTS.includes(attachmentType)) throw new Refusal(400, '图片信息不完整')
    // Cuts the address down to the part from the application's own folder on: for id 12, an
    // address ending in modeling/12/a.jpg leaves just that ending. An id that is no longer open is
    // refused by openIdOf.
    const path = storedPath(url.slice(url.indexOf(`modeling/${openIdOf(who, body.skuAuditId)}/`)))
    const images = imagesOf(who.world)
    const id = nextId(images.map((image) => image.id))
    const emptyAnswers = fileNameBefore === NEVER_PROCESSED ? Infinity : 2
    images.push({ id, slot: attachmentType, fileName: fileNameBefore, path, emptyAnswers })
    return ok<ModelingImageRecord>(c, { skuImageTemporaryRecordId: id, attachmentType, fileNameBefore })
  })

  .get('/skuImageTemporaryRecord/getInfo', (c) => {
    const skuImageTemporaryRecordId = Number(c.req.query('skuImageTemporaryRecordId'))
    const image = imagesOf(caller(c, 'index_modeling').world).find(({ id }) => id === skuImageTemporaryRecordId)
    if (!image) throw new Refusal(400, '图片不存在，请重新上传')
    // The count is compared first and lowered afterwards. Starting from 2, the first two calls
    // find 2 and 1 and answer without an address, and the third finds 0 and gets it, as do later
    // ones. Infinity stays Infinity when lowered. Spreading false adds no fields.
    const processed = image.emptyAnswers-- <= 0 && {
      attachmentExtUrlAfter: localUrl(c, image.path),
      storageBucketAfter: PROCESSED_BUCKET,
      storageKeyAfter: image.path,
    }
    return ok<ModelingImageRecord>(c, { skuImageTemporaryRecordId, ...processed })
  })

/** The photos of the seeded applications. */
export const standIn = new Hono().get('/modeling/:kind/:slot', (c) => {
  const kind = (['bottle', 'bag', 'bucket'] as const).find((each) => each === c.req.param('kind'))
  // Searching the known values gives a narrowed type, and undefined for anything else, which ends
  // as not found.
  const slot = SLOTS.find((code) => code === c.req.param('slot'))
  if (!kind || !slot) return c.notFound()
  return c.body(drawExample(kind, slot), 200, { 'Content-Type': 'image/svg+xml; charset=utf-8' })
})
