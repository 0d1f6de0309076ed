/*
 * Holds the requests for new goods to be modelled, and starts each merchant of a world off with
 * sample ones. `seed` turns a sample case into a full application with ids, photos and times
 * derived from the merchant and the case's position. `applicationsOf` gathers these per world, and
 * `visibleApplications` narrows them to what a caller may see.
 */
import type { SlotCode } from '../../src/api/modeling/modeling'
import type { PackageKind } from '../../src/areas/modeling/examples'
import { isMerchant, type OrganizationNode, perWorld, type World } from '../world'
import type { Caller } from './accounts'
import type { Code } from './dictionaries'

/**
 * The order matters: `seed` cuts this list from the front, so the first two are a draft's photos,
 * and `BARCODE` has to stay last to be left out for goods without one.
 */
export const SLOTS: SlotCode[] = ['FRONT', 'BACK', 'SIDE_1', 'SIDE_2', 'REFER_1', 'REFER_2', 'BARCODE']

/** A picture that has been handed in for processing. */
export interface ImageRecord {
  id: number
  slot: SlotCode
  fileName: string
  /** Below `/local`. */
  path: string
  /** How often it is still asked for in vain. */
  emptyAnswers: number
}

interface Photo {
  id: number
  image: ImageRecord
  /** Why the platform refused it. */
  objection?: string
}

/** A request to teach the cabinets a new goods. */
export interface Application {
  skuAuditId: number
  organizationId: number
  submitBy: string
  updatedAt: number
  status: Code<'modeling_status'>
  rejectLevel?: 'REJECT_COMPANY' | 'REJECT_PLATFORM'
  rejectRemark?: string
  isResubmit?: boolean
  /** Whether it has been seen in its present status. */
  isRead: boolean
  skuName: string
  /** Empty for a goods without one. */
  barcode: string
  spec: string
  specUnit: string
  /** In cents. */
  price: number
  /** Length, width and height in cm. */
  size?: string[]
  remark?: string
  photos: Photo[]
}

/**
 * `kind` only picks the picture folder and doesn't reach the application. A price, time or read
 * mark set here would be overwritten by `seed`.
 */
type Case = Pick<Application, 'skuName' | 'spec' | 'specUnit' | 'status'> & Partial<Application> & { kind: PackageKind }

/**
 * A case's position determines its ids, price, age and read mark, so inserting one shifts those
 * after it.
 */
const cases: Case[] = [
  {
    skuName: '半山叶桂花乌龙茶500ml',
    spec: '500',
    specUnit: 'ML',
    kind: 'bottle',
    status: 'SUCCESS',
    size: ['6.5', '6.5', '21'],
  },
  {
    skuName: '脆脆谷黄瓜味薯片70g',
    spec: '70',
    specUnit: 'GRAM',
    kind: 'bag',
    status: 'FAIL',
    rejectLevel: 'REJECT_PLATFORM',
    rejectRemark: '部分图片不符合建模要求',
  },
  {
    skuName: '醒晨燕麦拿铁268ml',
    spec: '268',
    specUnit: 'ML',
    kind: 'bottle',
    status: 'AUDIT_PLATFORM',
    remark: '换了新包装',
  },
  { skuName: '老街坊酸菜牛肉面', spec: '120', specUnit: 'GRAM', kind: 'bucket', status: 'DRAFT' },
  { skuName: '果园晨摘冬枣', spec: '', specUnit: 'BULK', kind: 'bag', status: 'AUDIT_COMPANY', barcode: '' },
  {
    skuName: '老街坊重庆风味酸辣粉(加量装，附赠花生与豆皮料包)143g',
    spec: '143',
    specUnit: 'GRAM',
    kind: 'bucket',
    status: 'FAIL',
    rejectLevel: 'REJECT_COMPANY',
    rejectRemark: '价格与采购单不符',
    isResubmit: true,
  },
]

const objections: Partial<Record<SlotCode, string>> = { BACK: '背景不是纯白色', BARCODE: '条形码模糊' }

/** Only an organization below another has a company to audit for it. */
export const hasCompanyAudit = ({ organizationLevel }: OrganizationNode) => organizationLevel > 1

function seed(
  world: World,
  { organizationId }: OrganizationNode,
  { kind, ...fields }: Case,
  index: number,
): Application {
  // Case 1 of merchant 710 gets 71001, and its third photo 710012. Ids stay distinct for up to 100
  // cases and 10 slots.
  const skuAuditId = organizationId * 100 + index
  // Only a missing barcode is filled in, 71001 giving 6970000071001; an empty one stays empty.
  const { status, rejectLevel, barcode = `69700${String(skuAuditId).padStart(8, '0')}` } = fields
  const photos = SLOTS.slice(0, status === 'DRAFT' ? 2 : barcode ? 7 : 6).map((slot, place) => {
    const id = skuAuditId * 10 + place
    return {
      id,
      image: { id, slot, fileName: `${slot}.jpg`, path: `/modeling/${kind}/${slot}`, emptyAnswers: 0 },
      objection: rejectLevel === 'REJECT_PLATFORM' ? objections[slot] : undefined,
    }
  })
  // The spread comes first so that the derived values win. Case 2 costs 650 cents and was updated
  // 27 hours before the world's creation.
  return {
    ...fields,
    skuAuditId,
    organizationId,
    barcode,
    photos,
    price: 450 + index * 100,
    submitBy: '林晓',
    updatedAt: world.createdAt - (index + 1) * 9 * 3_600_000,
    isRead: world.persona !== 'busy' || index > 1,
  }
}

/**
 * Filtering after the mapping keeps the positions: without the company audit, 04 is skipped and
 * the last case still ends in 05.
 */
export const applicationsOf = perWorld('modelingApplications', (world): Application[] =>
  world.organizations
    .filter(isMerchant)
    .flatMap((merchant) =>
      cases
        .map((each, index) => seed(world, merchant, each, index))
        .filter(({ status }) => status !== 'AUDIT_COMPANY' || hasCompanyAudit(merchant)),
    ),
)

export const isOwn = (who: Caller, { organizationId }: { organizationId: number }) =>
  organizationId === who.organization.organizationId

/** A draft is its own organization's matter. */
export const visibleApplications = (who: Caller) =>
  applicationsOf(who.world).filter((each) =>
    each.status === 'DRAFT' ? isOwn(who, each) : who.sees(each.organizationId),
  )
