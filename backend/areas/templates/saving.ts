/*
 * Creates, copies, renames and deletes goods templates and saves the goods in them. Templates are
 * found through templateOf and changed in place in the array from templatesOf. Saving goods raises
 * the version, which lets a later apply request notice that it was built on older goods; changing
 * texts or the threshold does not.
 */
import type { TemplateSkuChange } from '../../../src/api/templates/goodsTemplate'
import { isPriceInRange } from '../../../src/utils/numbers'
import { apiConfig, area, type Caller, caller, done, ok, Refusal } from '../../http'
import { cents, yuan } from '../../records/goods'
import { operationOf } from '../../records/organizations'
import { type Template, templateOf, templatesOf } from '../../records/templates'
import { nextId } from '../../world'
import { goodsOf } from '../goods/rows'

type Texts = Partial<Pick<Template, 'templateName' | 'remark'>>

function checkedTexts({ templateName = '', remark = '' }: Texts) {
  if (!templateName.trim()) throw new Refusal(400, '模版名称不能为空')
  return { templateName, remark }
}

/**
 * A copy takes the source's goods and threshold but not its doors, and starts again at version 1.
 * The goods array is new, so adding to one template does not touch the other. checkedTexts throws
 * before unshift runs, so a refused name adds nothing.
 */
function create({ world, organization: { organizationId } }: Caller, texts: Texts, source?: Template) {
  const templates = templatesOf(world)
  const templateId = nextId(templates.map((each) => each.templateId))
  templates.unshift({
    templateId,
    organizationId,
    ...checkedTexts(texts),
    createTime: Date.now(),
    version: 1,
    stockThreshold: source?.stockThreshold ?? operationOf(world, organizationId).settings.outStorageThreshold,
    goods: [...(source?.goods ?? [])],
    doors: [],
  })
  return String(templateId)
}

export const calls = area()
  .basePath(`${apiConfig.app}/onsellTemplate`)

  .post('/createTemplate', async (c) =>
    ok<{ templateId: string }>(c, { templateId: create(caller(c), await c.req.json()) }),
  )

  .post('/copyTemplateSkuInfoByTemplateId', async (c) => {
    const who = caller(c)
    const { templateId, ...texts } = await c.req.json<Texts & { templateId: string }>()
    create(who, texts, templateOf(who, templateId))
    return done(c)
  })

  .post('/updateTemplate', async (c) => {
    const { templateId, stockThreshold, ...texts } = await c.req.json<
      Texts & { templateId: string; stockThreshold?: number }
    >()
    const template = templateOf(caller(c), templateId)
    // A request with a threshold changes that alone and its texts are ignored. Without one, both
    // texts are replaced, and a remark left out is cleared.
    if (stockThreshold === undefined) Object.assign(template, checkedTexts(texts))
    else if (/^(100|\d\d?)$/.test(String(stockThreshold))) template.stockThreshold = Number(stockThreshold)
    else throw new Refusal(400, '阈值不正确')
    return done(c)
  })

  .post('/deleteTemplate', async (c) => {
    const who = caller(c, 'goods_template_delete')
    const { templateIds } = await c.req.json<{ templateIds: string[] }>()
    const templates = templatesOf(who.world)
    // Every id is resolved before the first removal, and the Set drops repeats, whose index of -1
    // would make splice remove the last template.
    for (const template of new Set(templateIds.map((id) => templateOf(who, id))))
      templates.splice(templates.indexOf(template), 1)
    return done(c)
  })

  .post('/saveOrUpdateTemplateSku', async (c) => {
    const { templateId, addSkuList } = await c.req.json<{ templateId: string; addSkuList: TemplateSkuChange[] }>()
    const template = templateOf(caller(c), templateId)
    // Changes are made in this Map and written back at the end, so a bad row leaves the template
    // as it was. It is keyed by the goods object and keeps insertion order: changed goods stay in
    // place, new ones go last.
    const kept = new Map(template.goods.map((offer) => [offer.goods, offer]))
    for (const row of addSkuList) {
      const goods = goodsOf(row.skuId)
      const before = kept.get(goods)
      if (row.skuType === 'DEL_TEMPLATE_SKU') {
        kept.delete(goods)
        continue
      }
      // A price left out falls back to the saved one. New goods without a price are refused, and
      // so is a price of 0.
      const price = row.price ?? (before && yuan(before.price))
      if (!price || !isPriceInRange(price)) throw new Refusal(400, '商品价格不正确')
      const capacity = Number(row.capacity === undefined ? (before?.capacity ?? 0) : row.capacity)
      // Whole numbers from 0 to 9999 pass; -1, 12.5 and NaN do not.
      if (!/^\d{1,4}$/.test(String(capacity))) throw new Refusal(400, '商品容量不正确')
      kept.set(goods, {
        goods,
        price: cents(price),
        capacity,
        skuGroupId: Number(row.skuGroupId ?? before?.skuGroupId),
      })
    }
    // A template that is made of a door's goods takes that door's threshold.
    if (template.goods.length === 0)
      template.stockThreshold = Number(addSkuList[0]?.stockThreshold ?? template.stockThreshold)
    // The goods must be replaced after the threshold test above, which asks whether the template
    // was empty before this save.
    template.goods = [...kept.values()]
    template.version++
    return ok<boolean>(c, true)
  })
