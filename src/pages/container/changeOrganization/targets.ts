import type { MoveTarget } from '@/api/cabinets/cabinet'
import { dealwithOrgList } from '@/utils/organizationTree'

const types: Record<string, number | undefined> = { ORGANIZATION_TYPE: 1, MERCHANT_TYPE: 2 }

/** The targets whose name holds the keyword, by company and level. One of an unknown type isn't offered. */
export const targetTree = (targets: readonly MoveTarget[], keyword: string) =>
  dealwithOrgList(
    targets.flatMap((target) => {
      const organizationType = types[target.organizationType ?? '']
      return organizationType && (target.organizationName ?? '').includes(keyword)
        ? { ...target, organizationType }
        : []
    }),
  )
