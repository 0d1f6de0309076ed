/*
 * Checks the title and step shown for an application's state, and which of its photos remain
 * usable after a refusal.
 */
import { expect, test } from 'vitest'
import { progressOf, sortPhotos } from './application'

test.each([
  ['AUDIT_COMPANY', null, false, '审核中...', 1],
  ['AUDIT_COMPANY', null, true, '请审核', 1],
  ['AUDIT_PLATFORM', null, true, '审核中...', 2],
  ['FAIL', 'REJECT_COMPANY', false, '申请失败', 1],
  ['FAIL', 'REJECT_PLATFORM', false, '申请失败', 2],
  ['FAIL', null, false, '申请失败', 0],
  ['SUBMIT', null, false, undefined, 0],
] as const)(
  '%s by %s, from the waiting ones %s: "%s" at step %i',
  (status, rejectLevel, isFromWaiting, title, step) => {
    // A failure's step depends on who refused: company 1, platform 2, and 0 if that isn't known.
    const progress = progressOf({ skuAuditId: 1, status, rejectLevel }, isFromWaiting)
    expect([progress.title, progress.step]).toEqual([title, step])
  },
)

test.each([
  ['REJECT_PLATFORM', 1],
  ['REJECT_COMPANY', 2],
] as const)('after %s, %i of two photos can be used again', (rejectLevel, count) => {
  // One photo is marked UN_PASS, but the mark counts only after a refusal by the platform: 1 photo
  // remains then, 2 otherwise.
  const skuAuditAttachmentBusBOList = [{ auditStatus: 'UN_PASS' }, {}]
  const { accepted } = sortPhotos({ skuAuditId: 1, status: 'FAIL', rejectLevel, skuAuditAttachmentBusBOList })
  expect(accepted).toHaveLength(count)
})
