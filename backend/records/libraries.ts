import { isMerchant, type OrganizationNode, perWorld, type World } from '../world'
import { type Cabinet, cabinetsOf } from './cabinets'
import { allGoods, firstLibraryId, type Goods } from './goods'

const DAY = 86_400_000

/** A goods as one library keeps it. A door starts from this price, and then has its own. */
interface LibraryGoods {
  goods: Goods
  /** What the library calls it. */
  skuName: string
  /** In cents. */
  price: number
  /** The library that it was taken from; none in the platform's. */
  sourceId?: number
}

/** Goods that may be put on sale. */
export interface Library {
  skuGroupId: number
  /** The owner; none for the platform's, which nobody edits. */
  organizationId?: number
  groupName: string
  remark: string
  /** At most one of an owner's libraries is. */
  isDefault: boolean
  /** In milliseconds. */
  createTime: number
  goods: LibraryGoods[]
  /** The organizations that were given it. They use it, and its owner edits it. */
  grantedTo: number[]
  /** The cabinets bound to it, which alone may put its goods on sale. */
  machineIds: number[]
}

const PLATFORM_LIBRARY_ID = 1

const fromPlatform = (goods: Goods): LibraryGoods => ({
  goods,
  skuName: goods.skuName,
  price: goods.price,
  sourceId: PLATFORM_LIBRARY_ID,
})

const emptyDefault = (organizationId: number, createTime: number): Library => ({
  skuGroupId: firstLibraryId(organizationId),
  organizationId,
  groupName: '默认商品库',
  remark: '',
  isDefault: true,
  createTime,
  goods: [],
  grantedTo: [],
  machineIds: [],
})

/** The default library, from which all that the doors sell was taken, and one of drinks that no door has used yet. */
function seedOwn(world: World, organization: OrganizationNode): Library[] {
  const { organizationId, organizationName } = organization
  const machineIds = cabinetsOf(world).flatMap((each) => (each.merchantId === organizationId ? each.machineId : []))
  const children = world.organizations.filter((node) => node.parentId === organizationId)
  const first = emptyDefault(organizationId, world.createdAt - 420 * DAY)
  const drinks = allGoods.filter((goods) => goods.mainCategory.name === '饮料')
  // The eleventh cabinet, which is still empty, may sell drinks only.
  const drinksOnly = machineIds.slice(10, 11)
  return [
    { ...first, goods: allGoods.map(fromPlatform), machineIds: machineIds.filter((id) => !drinksOnly.includes(id)) },
    {
      skuGroupId: first.skuGroupId + 1,
      organizationId,
      groupName: isMerchant(organization) ? '景区饮品' : `${organizationName}精选`,
      remark: '只含饮料，每件加价五角',
      isDefault: false,
      createTime: world.createdAt - 45 * DAY,
      goods: drinks.map((goods) => ({ ...fromPlatform(goods), price: goods.price + 50 })),
      grantedTo: children.map((node) => node.organizationId),
      machineIds: [...machineIds.slice(0, 3), ...drinksOnly],
    },
  ]
}

/** The platform has no price for its newest goods yet, so no library can take that one from there. */
const atPlatform = (goods: Goods): LibraryGoods => ({
  goods,
  skuName: goods.skuName,
  price: goods === allGoods.at(-1) ? 0 : goods.price,
})

/** Change them in place. */
export const librariesOf = perWorld('libraries', (world): Library[] => [
  ...world.organizations.flatMap((organization) => seedOwn(world, organization)),
  {
    skuGroupId: PLATFORM_LIBRARY_ID,
    groupName: '平台商品库',
    remark: '平台已建模的全部商品',
    isDefault: false,
    createTime: world.createdAt - 900 * DAY,
    goods: allGoods.map(atPlatform),
    grantedTo: world.organizations.map((node) => node.organizationId),
    machineIds: [],
  },
])

/** An organization's own libraries and those that it was given. */
export const librariesHeldBy = (world: World, organizationId: number) =>
  librariesOf(world).filter((each) => each.organizationId === organizationId || each.grantedTo.includes(organizationId))

/** Those from which goods may be put into this cabinet. */
export const librariesFor = (world: World, { organizationId, machineId }: Cabinet) =>
  librariesHeldBy(world, organizationId).filter((library) => library.machineIds.includes(machineId))

/** For a new organization: a default library to fill, and the platform's to fill it from. */
export function openLibraries(world: World, organizationId: number) {
  const libraries = librariesOf(world)
  libraries.find(({ skuGroupId }) => skuGroupId === PLATFORM_LIBRARY_ID)?.grantedTo.push(organizationId)
  libraries.push(emptyDefault(organizationId, Date.now()))
}

/** For a cabinet that has changed hands: from now on it is bound to its owner's default library alone. */
export function bindToDefaultLibrary(world: World, { machineId, merchantId }: Cabinet) {
  for (const library of librariesOf(world)) {
    library.machineIds = library.machineIds.filter((each) => each !== machineId)
    if (library.isDefault && library.organizationId === merchantId) library.machineIds.push(machineId)
  }
}
