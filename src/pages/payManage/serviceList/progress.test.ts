/*
 * Checks the progress steps of both channels and the bank transfer lines made from a row. The
 * steps are first turned into one short string for each channel, so that a table row shows mark,
 * text and button together.
 */
import { expect, test } from 'vitest'
import type { PayInfo } from '@/api/onboarding/payManage'
import { progressOf } from './progress'
import { transferGroups } from './transfer'

/**
 * A mark is followed by the step's text and, in brackets, its button. So "✗未通过[查看原因] ○ ○" is a
 * failed first step with two waiting.
 */
const MARKS = { wait: '○', process: '…', success: '✓', fail: '✗' }

/** Alipay's steps, and WeChat Pay's. */
const shown = (row: Partial<PayInfo>) =>
  progressOf({ payInfoId: '1', emplaceStatus: 'EMPLACE_ING', ...row }).map(({ steps }) =>
    steps
      .map(({ stepStatus, text = '', button }) => `${MARKS[stepStatus]}${text}${button ? `[${button.text}]` : ''}`)
      .join(' '),
  )

// The first entry of the result is Alipay's. AUDITING has no case of its own there and stands for
// any status that falls back to being in review.
test.each([
  ['FAIL', '✗未通过[查看原因] ○ ○'],
  ['WAIT_SIGN', '✓审核通过 …待签约[查看签约方法] ○'],
  ['SIGNED', '✓审核通过 ✓已签约 ○'],
  ['ALI_AV_FRANCHISEE_SIGN_FAIL', '✓审核通过 ✓已签约 ✗未通过[立即重新登记]'],
  ['ALI_AV_FRANCHISEE_SIGNED', '✓审核通过 ✓已签约 ✓登记成功'],
  ['AUDITING', '…资料审核中，预计5分钟左右 ○ ○'],
])('Alipay in %s', (aliApplymentStatus, steps) => {
  expect(shown({ aliApplymentStatus })[0]).toBe(steps)
})

// The pay score matters only once WeChat Pay is signed. In AUDITING it is ignored, even when
// APPROVED, and the administrator's binding is shown as the second step.
test.each([
  ['FAIL', null, '✗未通过[查看原因] ○ ○'],
  ['WAIT_SIGN', null, '✓审核通过 …待签约[立即进行微信签约] ○'],
  ['NEED_VALID', null, '✓审核通过 …待验证[立即进行微信验证] ○'],
  ['AUDITING', 'APPROVED', '✓审核通过 …管理员绑定[立即进行管理员绑定] ○'],
  ['SIGNED', 'PROCESSING', '✓审核通过 ✓已签约 …绑定中'],
  ['SIGNED', 'UNAPPROVE', '✓审核通过 ✓已签约 …绑定中'],
  ['SIGNED', null, '✓审核通过 ✓已签约 ✗绑定失败[查看原因]'],
  ['WX_BRANCH_APPLY_SUCCESS', 'APPROVED', '✓审核通过 ✓已签约 ✓绑定成功'],
  ['WX_BRANCH_APPLY_SUCCESS', 'REJECTED', '✓审核通过 ✓已签约 ✗绑定成功[查看原因]'],
  ['UN_APPLY', null, '…资料审核中，预计5分钟左右 ○ ○'],
])('WeChat Pay in %s with the pay score %s', (wxApplymentStatus, wxPayScoreBindStatus, steps) => {
  expect(shown({ wxApplymentStatus, wxPayScoreBindStatus })[1]).toBe(steps)
})

// Without steps the joined string is empty, hence false. An empty list of merchant numbers doesn't
// count as finished, but a filled string does.
test.each<[Partial<PayInfo>, boolean]>([
  [{ emplaceStatus: 'EMPLACE_SUCCESS' }, false],
  [{ mchIds: '1,2' }, false],
  [{ mchIds: [] }, true],
])('%j has steps: %s', (row, hasSteps) => {
  expect(shown(row).map(Boolean)).toEqual([hasSteps, hasSteps])
})

test.each([
  [12345, '123.45'],
  ['1', '0.01'],
  [null, '--'],
])('%j fen are transferred as %s', (payAmount, value) => {
  // The groups are flattened, since only the lines matter here. The payer's card must be missing
  // altogether, because no account number was given.
  const lines = transferGroups({ payAmount }).flatMap((group) => group.lines)
  expect(lines).toContainEqual({ label: '汇款金额', value })
  expect(lines.map(({ label }) => label)).not.toContain('付款卡号')
})
