/*
 * Lays out a bank transfer as two titled groups, the payer's and the receiver's. Missing values
 * mostly show as "--", while the remark and the deadline stay blank and the payer's card line is
 * dropped.
 */
import type { WxTransfer } from '@/api/onboarding/payManage'
import { isNumEmpty, toFixedTwo } from '@/utils/format'
import { share } from '@/utils/money'

interface Line {
  label: string
  value: string
  note?: string
}

/** What the merchant copies into their bank's form. */
export function transferGroups(transfer: WxTransfer): { title: string; lines: Line[] }[] {
  // An empty amount comes back as "--" and must skip the division. Otherwise fen become yuan:
  // 12345 is shown as 123.45.
  const fen = isNumEmpty(transfer.payAmount)
  return [
    {
      title: '付款信息',
      lines: [
        { label: '付款户名', value: transfer.accountName || '--', note: '使用此户名的账户进行汇款' },
        ...(transfer.accountNo ? [{ label: '付款卡号', value: transfer.accountNo }] : []),
      ],
    },
    {
      title: '收款信息',
      lines: [
        { label: '汇款金额', value: fen === '--' ? fen : toFixedTwo(share(fen, 1, 100)) },
        { label: '收款卡号', value: transfer.destinationAccountNumber || '--' },
        { label: '收款户名', value: transfer.destinationAccountName || '--' },
        { label: '开户银行', value: transfer.destinationAccountBank || '--' },
        { label: '省市信息', value: transfer.city || '--' },
        { label: '备注信息', value: transfer.remark ?? '', note: '汇款时须填写此备注' },
        { label: '汇款截止时间', value: transfer.deadline ?? '', note: '请在此时间前完成汇款' },
      ],
    },
  ]
}
