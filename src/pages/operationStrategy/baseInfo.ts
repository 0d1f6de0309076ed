/*
 * Translates a strategy record for the pages and for the back end. One part derives what is shown:
 * tone, label, period text and the start values of the form. The other builds the body to send in
 * layers: baseInfoOf gives the plain fields, echoOf adds times and status, and terminationOf
 * overrides the status and adds the scope.
 */
import type { BaseInfo, ScopeType, SkuPolicy, StrategyStatus } from '@/api/strategies/operationStrategy'
import { minutesOf, pickedPeriod, storedPeriod } from '@/areas/strategies/period'
import { chinaMoment } from '@/utils/dates'
import { formatDict } from '@/utils/format'
import type { DictEntry, Maybe } from '@/utils/records'
import type { Tone } from '@/utils/statusTexts'

/**
 * A record without a status is not editable, although echoOf would send it as POLICY_NOW.
 */
export const isEditable = ({ status }: SkuPolicy) => status === 'POLICY_NOW' || status === 'POLICY_OFF'

/**
 * A missing scope counts as SCOPE_ORGANIZATION, and every other value than that one as
 * SCOPE_MACHINE.
 */
export const scopeTypeOf = ({ scopeType }: SkuPolicy): ScopeType =>
  scopeType && scopeType !== 'SCOPE_ORGANIZATION' ? 'SCOPE_MACHINE' : 'SCOPE_ORGANIZATION'

const TONES: Partial<Record<StrategyStatus, Tone>> = { POLICY_OFF: 'warning', POLICY_OVER: 'info', POLICY_END: 'info' }

/**
 * POLICY_NOW has no entry in TONES, so it gets 'success', as does a record without a status.
 */
export const toneOf = ({ status }: SkuPolicy) => (status && TONES[status]) || 'success'

/** Empty while the dictionary is on its way. */
export const labelOf = (dictionary: DictEntry[] | undefined, code: Maybe<string>) =>
  dictionary ? formatDict(dictionary, code) || '-' : ''

export function periodText({ timeType, validTime, invalidTime }: SkuPolicy) {
  if (timeType === 'LONG_TIME') return '长期'
  // Half a period is not shown: with one of the two times missing the text is empty.
  return validTime && invalidTime ? `${validTime} - ${invalidTime}` : ''
}

/** What the form starts from. It works on whole minutes. */
export function formOf(strategy?: SkuPolicy) {
  // Times left in a record of another timeType are ignored. A custom record that lacks a time has
  // no period either, which is why the result is tested again below.
  const stored = strategy?.timeType === 'CUSTOM_TIME' ? storedPeriod(strategy) : undefined
  return {
    policyType: strategy?.policyType ?? 'SKU_RESERVE',
    policyName: strategy?.policyName ?? '',
    remark: strategy?.remark ?? '',
    timeType: strategy?.timeType ?? 'LONG_TIME',
    period: stored && pickedPeriod(minutesOf(stored)),
  }
}

/**
 * Name and type go out twice, under the plain key and under the one with the policy prefix, so
 * both have to be kept equal.
 */
export const baseInfoOf = ({ skuPolicyId, policyName, policyType, remark, timeType }: SkuPolicy): BaseInfo => ({
  skuPolicyId,
  name: policyName,
  policyName,
  type: policyType,
  policyType,
  remark,
  timeType,
  skuType: 'BARCODE',
})

/** The back end wants the base information again, unchanged, after every change of entries or scope. */
export const echoOf = (strategy: SkuPolicy): BaseInfo => ({
  ...baseInfoOf(strategy),
  createStartTime: strategy.validTime ? chinaMoment(strategy.validTime) : '',
  createEndTime: strategy.invalidTime ? chinaMoment(strategy.invalidTime) : '',
  status: strategy.status || 'POLICY_NOW',
})

/**
 * The status has to come after the spread, or the one from echoOf would win and the strategy would
 * not end.
 */
export const terminationOf = (strategy: SkuPolicy): BaseInfo => ({
  ...echoOf(strategy),
  scopeType: scopeTypeOf(strategy),
  status: 'POLICY_END',
})
