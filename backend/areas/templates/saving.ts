import type { TemplateSkuChange } from '../../../src/api/goodsTemplate'
import { isPriceInRange } from '../../../src/utils/numbers'
import { apiConfig, area, caller, ok, Refusal } from '../../http'
import { cents, yuan } from '../../records/goods'
import { operationOf } from '../../records/organizations'
import { templateOf, templatesOf } from '../../records/templates'
import { nextId } from '../../world'
import { goodsOf } from '../goods/rows'

export const calls = area()
  .basePath(`${apiConfig.app}/onsellTemplate`)

  .post('/createTemplate', async (c) => {
    const { world, organization } = caller(c)
    const { organizationId } = organization
    const { templateName = '', remark = '' } = await c.req.json<Record<string, string | undefined>>()
    const templates = templatesOf(world)
    if (!templateName.trim()) throw new Refusal(400, '模版名称不能为空')
    const templateId = nextId(templates.map((each) => each.templateId))
    const stockThreshold = operationOf(world, organizationId).settings.outStorageThreshold
    const made = { createTime: Date.now(), version: 1, stockThreshold, goods: [] }
    templates.unshift({ templateId, organizationId, templateName, remark, ...made })
    return ok<{ templateId: string }>(c, { templateId: String(templateId) })
  })

  .post('/saveOrUpdateTemplateSku', async (c) => {
    const { templateId, addSkuList } = await c.req.json<{ templateId: string; addSkuList: TemplateSkuChange[] }>()
    const template = templateOf(caller(c), templateId)
    const kept = new Map(template.goods.map((offer) => [offer.goods, offer]))
    for (const row of addSkuList) {
      const goods = goodsOf(row.skuId)
      const before = kept.get(goods)
      if (row.skuType === 'DEL_TEMPLATE_SKU') {
        kept.delete(goods)
        continue
      }
      const price = row.price ?? (before && yuan(before.price))
      if (!price || !isPriceInRange(price)) throw new Refusal(400, '商品价格不正确')
      const capacity = Number(row.capacity ?? before?.capacity ?? 0)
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
    template.goods = [...kept.values()]
    template.version++
    return ok<boolean>(c, true)
  })
