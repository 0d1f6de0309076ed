/*
 * Keeps the coloured tags that organizations attach to goods, at most one per barcode. The tags
 * themselves are a fixed list, and the attachments are one list per world, shared by all
 * organizations. Reads go through `attachedBy`, which narrows that list to the caller, while
 * inserting and deleting work on the shared list directly.
 */
import type { Attachment, SkuTag, Tag } from '../../../src/api/goods/goodsTag'
import { apiConfig, area, type Caller, caller, ok, Refusal } from '../../http'
import { allGoods } from '../../records/goods'
import { nextId, perWorld } from '../../world'

/** Every organization that uses tags has these. */
const tags: Tag[] = [
  { tagsId: 1, tagsName: '爆款', tagsColor: '#FF4A49' },
  { tagsId: 2, tagsName: '促销', tagsColor: '#FF8E34' },
  { tagsId: 3, tagsName: '高毛利', tagsColor: '#FFBA02' },
  { tagsId: 4, tagsName: '新品', tagsColor: '#12CE66' },
  { tagsId: 5, tagsName: '夏季', tagsColor: '#38E3EF' },
  { tagsId: 6, tagsName: '冷藏', tagsColor: '#347EFF' },
  { tagsId: 7, tagsName: '清仓', tagsColor: '#BD65E2' },
]

/** The tag that a goods starts with, by its id. */
const seeded: Record<number, number> = { 1004: 1, 1006: 4, 1033: 6 }

const COMPANY_WITHOUT_TAGS = 7

/**
 * Every organization starts with the seeded attachments. The ids are given after flattening, so
 * they run on across organizations and stay unique in the world.
 */
const attachmentsOf = perWorld('goodsTags', (world) =>
  world.organizations
    .flatMap(({ organizationId }) =>
      allGoods.flatMap(({ skuId, barcode }) =>
        seeded[skuId] ? { organizationId, barcode, tagsId: seeded[skuId] } : [],
      ),
    )
    .map((attachment, index) => ({ ...attachment, id: index + 1 })),
)

const usesTags = (who: Caller) => who.organization.companyId !== COMPANY_WITHOUT_TAGS

/**
 * A company without tags has seeded attachments as well, but they are hidden here. The result is a
 * new array of the same objects, so a change to one of them is kept, while a push or splice would
 * be lost.
 */
const attachedBy = (who: Caller) =>
  attachmentsOf(who.world).filter((each) => usesTags(who) && each.organizationId === who.organization.organizationId)

/**
 * The id in the result is that of the attachment, which updating and deleting ask for; `tagsId`
 * names the tag.
 */
export function tagOf(who: Caller, barcode: string): SkuTag | undefined {
  const attachment = attachedBy(who).find((each) => each.barcode === barcode)
  return attachment && { id: attachment.id, ...tags.find(({ tagsId }) => tagsId === attachment.tagsId) }
}

function attachmentOf(who: Caller, id: number | string) {
  const attachment = attachedBy(who).find((each) => each.id === Number(id))
  if (!attachment) throw new Refusal(400, '商品标签不存在')
  return attachment
}

/**
 * Returns only these two fields, so anything else in the request body, such as an id or an
 * organization, never reaches the list.
 */
function checked(who: Caller, { tagsId, barcode }: Attachment): Attachment {
  if (!usesTags(who) || !tags.some((tag) => tag.tagsId === tagsId)) throw new Refusal(400, '标签不存在')
  if (!allGoods.some((goods) => goods.barcode === barcode)) throw new Refusal(400, '商品不存在')
  return { tagsId, barcode }
}

export const calls = area()
  .basePath(apiConfig.app)

  .get('/organizationTags/checkOrganizationConfigEnable', (c) => ok<boolean>(c, usesTags(caller(c))))

  .post('/organizationTags/getOrganizationTagsList', (c) => ok<Tag[]>(c, usesTags(caller(c)) ? tags : []))

  .post('/organizationSkuTags/insertOrganizationSkuTags', async (c) => {
    const who = caller(c)
    const attachment = checked(who, await c.req.json())
    // `tagOf` shows the first match only, so a second tag on the same barcode would stay out of
    // sight.
    if (tagOf(who, attachment.barcode)) throw new Refusal(400, '该商品已有标签')
    const all = attachmentsOf(who.world)
    const id = nextId(all.map((each) => each.id))
    all.push({ ...attachment, id, organizationId: who.organization.organizationId })
    return ok<number>(c, id)
  })

  .post('/organizationSkuTags/updateOrganizationSkuTags', async (c) => {
    const who = caller(c)
    const body = await c.req.json<Attachment & { id: number }>()
    // The attachment is looked up first, so an unknown id is refused before the tag is checked.
    // The barcode has to exist, but it is not changed.
    attachmentOf(who, body.id).tagsId = checked(who, body).tagsId
    return ok<boolean>(c, true)
  })

  .get('/organizationSkuTags/deleteOrganizationSkuTags/:id', (c) => {
    const who = caller(c)
    const all = attachmentsOf(who.world)
    // An unknown id throws before `splice` runs. Otherwise `indexOf` would give -1 and the last
    // attachment would be removed. The search is by identity, which works because `attachmentOf`
    // returns the listed object itself.
    all.splice(all.indexOf(attachmentOf(who, c.req.param('id'))), 1)
    return ok<boolean>(c, true)
  })
