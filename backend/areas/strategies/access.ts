import type { Context } from 'hono'
import type { PermissionKey } from '../../../src/utils/permissionTable'
import { type Caller, caller, type Env, paged, Refusal } from '../../http'
import { type Period, statusOf, strategiesOf } from '../../records/strategies'

/** Strategies and the white list are kept at the top of a company's tree. */
export function topCaller(c: Context<Env>, ...anyOf: PermissionKey[]) {
  const who = caller(c, ...anyOf)
  if (who.organization.organizationLevel !== 1) throw new Refusal(400, '仅一级组织可执行该操作')
  return who
}

export const strategist = (c: Context<Env>) => topCaller(c, 'sku_strategy')

/** The newest first. */
export const ownStrategies = ({ world, organization }: Caller) =>
  strategiesOf(world)
    .filter(({ organizationId }) => organizationId === organization.organizationId)
    .sort((a, b) => b.createTime - a.createTime)

export type OfPolicy = { skuPolicyId?: number | string }

export function strategyOf(who: Caller, { skuPolicyId }: OfPolicy) {
  const strategy = ownStrategies(who).find((each) => each.skuPolicyId === Number(skuPolicyId))
  if (!strategy) throw new Refusal(400, '策略不存在')
  return strategy
}

/** For a change; with a type, for a change of that type's entries. */
export function openStrategyOf(who: Caller, named: OfPolicy, type?: string | null) {
  const strategy = strategyOf(who, named)
  if (['POLICY_OVER', 'POLICY_END'].includes(statusOf(strategy))) throw new Refusal(400, '策略已结束，不能修改')
  if (type && type !== strategy.policyType) throw new Refusal(400, '策略类型不正确')
  return strategy
}

export function periodIn(sent: { createStartTime?: number | string; createEndTime?: number | string }): Period {
  const [validTime, invalidTime] = [Number(sent.createStartTime), Number(sent.createEndTime)]
  if (!(validTime > 0 && validTime <= invalidTime)) throw new Refusal(400, '时效期限不正确')
  return { validTime, invalidTime }
}

/** A strategy's own lists count their rows, and not their pages. */
export function counted<Row>(rows: Row[], query: Parameters<typeof paged>[1]) {
  const { records, total } = paged(rows, query)
  return { records, total }
}
