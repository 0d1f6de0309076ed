import { bankName } from '@/api/finance/banks'
import type { CardEntry, CashoutAccount, OwnEntry } from '@/api/finance/cashout'
import type { Channel } from '@/api/finance/finance'
import { required, when } from '@/utils/rules'

/** The two accounts to which a channel's balance can go. */
export interface ChannelAccounts {
  channel: Channel
  own?: CashoutAccount
  card?: CashoutAccount
}

export const channelNames: Record<Channel, string> = { alipay: '支付宝', wxpay: '微信' }

const ownTypeOf = (channel: Channel) => (channel === 'wxpay' ? 'WECHAT' : 'ALIPAY')

/** Of several records of one kind, the last counts. */
export function accountsAt(channel: Channel, accounts: CashoutAccount[]): ChannelAccounts {
  const last = (type: string) =>
    accounts.findLast((each) => each.orgAccountType === channel && each.cashoutAccountType === type)
  return { channel, own: last(ownTypeOf(channel)), card: last('BANK_CARD') }
}

export const ownEntryOf = ({ channel, own }: ChannelAccounts): OwnEntry => ({
  orgAccountType: channel,
  cashoutAccountType: ownTypeOf(channel),
  accountNo: own?.accountNo ?? '',
  accountName: own?.accountName ?? '',
})

export const cardEntryOf = ({ channel, card }: ChannelAccounts): CardEntry => ({
  orgAccountType: channel,
  cashoutAccountType: 'BANK_CARD',
  // WeChat pays out to no company account.
  bankCardType: (channel === 'alipay' && card?.bankCardType) || 'PRIVATE',
  bankNo: card?.bankNo ?? '',
  bankReservedPhone: card?.bankReservedPhone ?? '',
  accountNo: card?.accountNo ?? '',
  accountName: card?.accountName ?? '',
  bankInstName: card?.bankInstName ?? '',
  // A bank that is no longer offered is shown as it is stored.
  bankInstText: bankName(channel, card?.bankInstName) || (card?.bankInstName ?? ''),
})

export const needsBankNo = (card: CardEntry) => card.bankCardType === 'PUBLIC'
export const needsBank = (card: CardEntry) => card.orgAccountType === 'wxpay' || needsBankNo(card)

export const ownRules = { accountName: [required('请填写姓名')], accountNo: [required('请填写账号')] }

export const cardRules = {
  bankNo: [when(needsBankNo, required('请填写银行编号'))],
  accountName: [required('请填写持卡户名')],
  accountNo: [required('请填写持卡卡号')],
  bankInstName: [when(needsBank, required('请填机构名称'))],
}

/** A mainland number in groups of 3, 4 and 4; any other as it is. */
export function groupedMobile(mobile: string) {
  const groups = /^(1\d\d)(\d{4})(\d{4})$/.exec(mobile.replace(/\D/g, ''))
  return groups ? groups.slice(1).join(' ') : mobile
}
