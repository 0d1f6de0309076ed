/*
 * Finds the payment configurations a call may work on: those of the caller's own organization that
 * have an onboarding record. The other onboarding calls get theirs through here, so a foreign id
 * is answered like an unknown one.
 */
import type { Context } from 'hono'
import { apiConfig, type Caller, caller, type Env, Refusal } from '../../http'
import { type PayConfig, payConfigsOf } from '../../records/payConfigs'
import type { Onboarding } from '../../records/types/onboarding'

export const SERVICE = `${apiConfig.app}/subMchPayInfoApp`

/**
 * With the onboarding record certain to be there, callers need no check of their own.
 */
export type OwnConfig = PayConfig & { onboarding: Onboarding }

export const applicant = (c: Context<Env>) => caller(c, 'app_Frame_mybank_manage')

/** Those that the organization itself applies for, newest first. */
export const ownConfigs = ({ world, organization }: Caller) =>
  payConfigsOf(world)
    .filter(
      (config): config is OwnConfig => !!config.onboarding && config.organizationId === organization.organizationId,
    )
    .toReversed()

export function configOf(who: Caller, payInfoId: unknown) {
  // Ids are kept as strings, but a request body may carry a number.
  const config = ownConfigs(who).find((each) => each.payInfoId === String(payInfoId))
  if (!config) throw new Refusal(400, '支付配置不存在')
  return config
}

/** The configuration that the call's query names. */
export const queried = (c: Context<Env>) => configOf(applicant(c), c.req.query('payInfoId'))
