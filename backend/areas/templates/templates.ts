/*
 * Answers the read requests for goods templates: the organization's list, one template's details,
 * its goods, and a page of library goods to choose from. Stored templates are turned into response
 * rows here, with prices converted by yuan and ids sent as text. Nothing is changed.
 */
import type { SkuTemplate, TemplateSku } from '../../../src/api/templates/goodsTemplate'
import { formatdate } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, ok, paged } from '../../http'
import { yuan } from '../../records/goods'
import { operationOf } from '../../records/organizations'
import { type Template, templateOf, templatesOf } from '../../records/templates'
import { skuOf } from '../goods/rows'
import { libraryOf } from '../libraries/access'
import { goodsPage } from '../libraries/goods'

/** As many goods as the largest door holds. */
const CAPACITY = 30

const rowOf = ({ templateId, templateName, remark, createTime, version }: Template): SkuTemplate => ({
  templateId: String(templateId),
  templateName,
  remark: remark || null,
  createTime: formatdate(createTime),
  version,
})

export const calls = area()
  .basePath(`${apiConfig.app}/onsellTemplate`)

  .get('/selectTemplate', (c) => {
    const { world, organization } = caller(c)
    // The name is split off because it filters here, while the rest of the query goes to paged. A
    // missing name matches all templates.
    const { templateName = '', ...paging } = c.req.query()
    const rows = templatesOf(world)
      .filter(({ organizationId }) => organizationId === organization.organizationId)
      .filter((template) => template.templateName.includes(templateName.trim()))
      .map((template) => ({ ...rowOf(template), skuCount: template.goods.length }))
    return ok<PageResult<SkuTemplate>>(c, paged(rows, paging))
  })

  .get('/getTemplateInfoById/:templateId', (c) => {
    const who = caller(c)
    const template = templateOf(who, c.req.param('templateId'))
    // The tally type comes from the settings of the template's organization, and decides whether
    // the template is shown as working by capacity or by sales volume.
    const { tallyType } = operationOf(who.world, template.organizationId).settings
    return ok<SkuTemplate>(c, {
      ...rowOf(template),
      modelType: tallyType === 1 ? 'CAPACITY' : 'SALES_VOLUME',
      capacity: CAPACITY,
      stockThreshold: template.stockThreshold,
    })
  })

  .get('/getTemplateSkuById/:templateId', (c) => {
    const template = templateOf(caller(c), c.req.param('templateId'))
    // A capacity of 0, which is what saving stores when none was given, is sent as null. The
    // threshold belongs to the template, so it is the same in every row.
    const rows = template.goods.map(({ goods, skuGroupId, price, capacity }) => ({
      ...skuOf(c, goods),
      skuGroupId,
      price: yuan(price),
      capacity: capacity || null,
      stockThreshold: template.stockThreshold,
    }))
    return ok<TemplateSku[]>(c, rows)
  })

  .get('/getNotTemplateSkuInfo', (c) => goodsPage(c, libraryOf(caller(c), c.req.query('skuGroupId'))))
