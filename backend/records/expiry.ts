import dayjs from 'dayjs'
import { isWithin, perWorld, type World } from '../world'
import { type Cabinet, cabinetsOf, type Door } from './cabinets'
import type { Goods } from './goods'

/** An organization's word on when the present batch of one goods expires. */
export interface ExpiryRule {
  id: number
  organizationId: number
  goods: Goods
  /** The last good day, as "YYYY-MM-DD". */
  expireDate: string
  /** From so many days before, the goods is near its expiry. */
  warnDays: number
  /** Without them, the rule holds at all doors of the organization and of those below it. */
  doors?: { machineId: number; doorNum: Door['doorNum'] }[]
}

const seededDaysLeft = [-2, 3, 40]

/** The first door of each merchant's 15th cabinet has an expired goods, one near its expiry and one far from it. */
export const expiryRulesOf = perWorld('expiryRules', (world): ExpiryRule[] =>
  cabinetsOf(world)
    .flatMap(({ machineId, merchantId, companyMachineStatusVOList: doors }) => {
      if (!merchantId || machineId % 1000 !== 15) return []
      const shelf = doors[0]?.shelf ?? []
      return shelf.slice(0, seededDaysLeft.length).map(({ goods }, index) => ({
        organizationId: merchantId,
        goods,
        expireDate: dayjs(world.createdAt)
          .add(seededDaysLeft[index] ?? 0, 'day')
          .format('YYYY-MM-DD'),
        warnDays: 7,
        doors: [{ machineId, doorNum: 'DEFAULT_DOOR' as const }],
      }))
    })
    .map((rule, index) => ({ id: index + 1, ...rule })),
)

/** Counted in days of the calendar. */
export function expiryOf({ expireDate, warnDays }: Pick<ExpiryRule, 'expireDate' | 'warnDays'>) {
  const left = dayjs(expireDate).diff(dayjs().startOf('day'), 'day')
  const adventSkuStatus = left < 0 ? 'EXPIRE' : left <= warnDays ? 'ADVENT' : 'NO_ADVENT'
  return { adventSkuStatus, adventSkuDays: Math.abs(left) } as const
}

export const coversDoor = (world: World, rule: ExpiryRule, { merchantId, machineId }: Cabinet, { doorNum }: Door) =>
  rule.doors?.some((each) => each.machineId === machineId && each.doorNum === doorNum) ??
  isWithin(world, merchantId, rule.organizationId)

/** The rules for what a door has on sale, the earliest date first. */
export const expiryRulesAt = (world: World, cabinet: Cabinet, door: Door) =>
  expiryRulesOf(world)
    .filter((rule) => coversDoor(world, rule, cabinet, door) && door.shelf.some(({ goods }) => goods === rule.goods))
    .sort((a, b) => a.expireDate.localeCompare(b.expireDate))
