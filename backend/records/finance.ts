import { isMerchant, perWorld } from '../world'
import type { Caller } from './accounts'

/** What an organization owes the platform under one business code, in cents. */
export interface UnpaidFee {
  organizationId: number
  busCode: 'DEVICE_DEBT' | 'RECOG_PAYMENT' | 'SERVICE_PAYMENT'
  unpaidAmount: number
  /** A bank transfer for it has been rejected. */
  hasReject: boolean
}

/** In cents. */
export interface RechargeAccount {
  organizationId: number
  balance: number
  warningLimit: number
}

const feesOf = perWorld('fees', (world) =>
  (world.persona === 'busy' || world.persona === 'debtor' ? world.organizations : []).flatMap(
    ({ organizationId }): UnpaidFee[] => [
      { organizationId, busCode: 'RECOG_PAYMENT', unpaidAmount: 8_650, hasReject: false },
      { organizationId, busCode: 'SERVICE_PAYMENT', unpaidAmount: 24_000, hasReject: world.persona === 'debtor' },
    ],
  ),
)

const rechargeAccountsOf = perWorld('rechargeAccounts', (world): RechargeAccount[] =>
  world.organizations.filter(isMerchant).map(({ organizationId }) => ({
    organizationId,
    balance: world.persona === 'busy' ? 3_680 : 150_000,
    warningLimit: 10_000,
  })),
)

// Money is each organization's own: one above it neither owes nor holds it.
export const ownFees = ({ world, organization }: Caller) =>
  feesOf(world).filter((fee) => fee.organizationId === organization.organizationId)

export const unpaidTotal = (who: Caller) => ownFees(who).reduce((sum, fee) => sum + fee.unpaidAmount, 0)

export const ownRechargeAccount = ({ world, organization }: Caller) =>
  rechargeAccountsOf(world).find((account) => account.organizationId === organization.organizationId)
