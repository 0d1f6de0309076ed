/*
 * Checks which complaint is picked for suspension, and when rejecting complaints needs a review
 * and a warning title.
 */
import { describe, expect, test } from 'vitest'
import { complaintToSuspend, rejectionRisk } from './complaints'

describe('complaints', () => {
  // The first open one wins; if all are done it is the first, and an empty list gives none.
  test.each([
    [['DONE', 'DOING', 'TODO'], '1'],
    [['DONE', 'DONE'], '0'],
    [[], undefined],
  ])('of %j, number %s is suspended', (states, id) => {
    const complaints = states.map((orderComplaintStatus, index) => ({
      orderComplaintId: `${index}`,
      orderComplaintStatus,
    }))
    expect(complaintToSuspend(complaints)?.orderComplaintId).toBe(id)
  })

  // The fourth case sets the two answers apart: the second complaint calls for a review, but the
  // title goes by the first, which came from a mini program.
  test.each([
    [{ payConfigType: 'QMV' }, ['WX_APPLETS'], false, '驳回'],
    [{ payConfigType: 'OWN' }, ['OTHER'], false, '驳回'],
    [{ payConfigType: 'QMV' }, ['OTHER'], true, '请谨慎驳回客诉申请！'],
    [{ payConfigType: 'QMV' }, ['ALI_APPLETS', 'OTHER'], true, '驳回'],
    [{ isRepeatComplaint: 'YES' }, ['WX_APPLETS'], true, '请谨慎驳回客诉申请！'],
  ])('rejecting on %j those from %j needs a review: %s', (order, sources, needsReview, title) => {
    const open = sources.map((complaintSource) => ({ orderComplaintId: '1', complaintSource }))
    expect(rejectionRisk(order, open)).toEqual({ needsReview, title })
  })
})
