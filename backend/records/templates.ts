import type { Numeric } from '../../src/utils/records'
import { Refusal } from '../refusal'
import { isMerchant, perWorld, type World } from '../world'
import type { Caller } from './accounts'
import { cabinetsOf, type Door } from './cabinets'
import { allGoods, firstLibraryId } from './goods'
import { type Offer, onShelf, type Shelf } from './shelfRules'

const DAY = 86_400_000

/** A named set of goods that is put into doors. */
export interface Template {
  templateId: number
  organizationId: number
  templateName: string
  remark: string
  createTime: number
  /** Raised by each save of its goods. */
  version: number
  /** In percent. */
  stockThreshold: number
  goods: Offer[]
  /** The doors that were last filled from it. */
  doors: Door[]
}

/** One that can be applied, one that fails the check in each of the four ways, and one whose goods exclude each other. */
function seedTemplates(world: World, organizationId: number): Omit<Template, 'templateId'>[] {
  const defaultLibrary = firstLibraryId(organizationId)
  const offers = (skuIds: number[], terms: Partial<Offer> = {}) =>
    allGoods
      .filter(({ skuId }) => skuIds.includes(skuId))
      .map((goods): Offer => ({ goods, skuGroupId: defaultLibrary, price: goods.price, capacity: 10, ...terms }))
  const made = (daysAgo: number) => ({
    organizationId,
    createTime: world.createdAt - daysAgo * DAY,
    version: 1,
    stockThreshold: 20,
  })
  const first = cabinetsOf(world).find(({ merchantId }) => merchantId === organizationId)
  return [
    {
      ...made(6),
      templateName: '写字楼常销',
      remark: '水、咖啡和代餐，适合办公区',
      goods: offers([1001, 1004, 1008, 1015, 1019, 1022, 1026, 1035]),
      doors: [...(first?.companyMachineStatusVOList ?? [])],
    },
    {
      ...made(40),
      templateName: '节日促销',
      remark: '去年国庆的陈列，品种多，矿泉水涨价五角',
      goods: [
        ...offers([1001], { price: 250 }),
        ...offers([1004, 1006, 1007, 1012, 1013, 1015, 1016, 1017, 1018, 1019, 1021, 1022, 1023, 1024, 1025, 1028]),
        // The library of drinks, which has the next id, no longer holds the milk.
        ...offers([1032], { skuGroupId: defaultLibrary + 1 }),
      ],
      doors: [],
    },
    { ...made(90), templateName: '汽水试销', remark: '', goods: offers([1004, 1005, 1006]), doors: [] },
  ]
}

/** Change them in place. The newest comes first. */
export const templatesOf = perWorld('templates', (world): Template[] =>
  world.organizations
    .filter(isMerchant)
    .flatMap(({ organizationId }) => seedTemplates(world, organizationId))
    .map((template, index) => ({ templateId: index + 1, ...template })),
)

export function templateOf({ world, organization }: Caller, templateId: Numeric) {
  const template = templatesOf(world).find(
    (each) => each.templateId === Number(templateId) && each.organizationId === organization.organizationId,
  )
  if (!template) throw new Refusal(400, '商品模版不存在')
  return template
}

/** Nobody checks or applies other goods than those that they have seen. */
export function templateAsRead(who: Caller, read: { templateId: Numeric; version?: Numeric | null }) {
  const template = templateOf(who, read.templateId)
  if (Number(read.version) !== template.version) throw new Refusal(400, '商品模版已被修改，请刷新后重试')
  return template
}

/** A stand-in for the door once the goods that the template lacks are off sale, for judging what is to come. */
export const clearedFor = (template: Template, { cabinet, door }: Shelf): Shelf => ({
  cabinet,
  door: { ...door, shelf: template.goods.flatMap(({ goods }) => onShelf(door, goods) ?? []) },
})

/** The template's goods as the door would sell them: one that is on sale keeps what is not to be replaced. */
export const offersOf = (template: Template, door: Door, replaces: { price: boolean; capacity?: boolean }) =>
  template.goods.map((offer): Offer => {
    const present = onShelf(door, offer.goods) ?? offer
    return {
      ...offer,
      price: (replaces.price ? offer : present).price,
      capacity: (replaces.capacity ? offer : present).capacity,
    }
  })
