/*
 * Converts the back end's attachments into pictures for the form, and back into the ids to send.
 * It also sums up the audit states of several pictures in one.
 */
import type { AuditStatus, BusinessCertAttachment, BusinessLicenseList } from '@/api/organizations/organizationSetup'
import type { Maybe, Numeric } from '@/utils/records'

export interface Picture {
  attachmentId: Numeric
  url: string
  /** None for a picture that has only just been added. */
  auditStatus?: Maybe<AuditStatus>
  auditRemark?: Maybe<string>
}

export type Licences = Record<keyof BusinessLicenseList, Picture[]>

/**
 * `storageUrl` is preferred and `url` is the fallback. An entry with neither keeps its place with
 * an empty address.
 */
const picturesOf = (list: Maybe<BusinessCertAttachment[]>) =>
  (list ?? []).map(({ storageUrl, url, ...picture }): Picture => ({ ...picture, url: storageUrl || url || '' }))

export const licencesOf = (lists: Maybe<BusinessLicenseList>): Licences => ({
  businessCertAttachmentList: picturesOf(lists?.businessCertAttachmentList),
  otherAttachmentList: picturesOf(lists?.otherAttachmentList),
})

export const allPictures = (licences: Licences) => [
  ...licences.businessCertAttachmentList,
  ...licences.otherAttachmentList,
]

/** The first place is the licence's, and stays blank without one. */
export const attachmentIdsOf = ({ businessCertAttachmentList: [licence], otherAttachmentList }: Licences) => [
  licence?.attachmentId ?? '',
  ...otherAttachmentList.map((picture) => picture.attachmentId),
]

/**
 * A missing picture doesn't count as rejected.
 */
export const isRejected = (picture?: Picture) => picture?.auditStatus === 'REJECT'

export function overallAudit(pictures: Pick<Picture, 'auditStatus'>[]): AuditStatus {
  const states = pictures.map((picture) => picture.auditStatus)
  // No pictures, or a single one without a state, make the whole wait, even beside a rejected one.
  // Only when all have a state does REJECT outweigh WAIT_AUDIT, and that in turn PASS.
  if (states.length === 0 || !states.every(Boolean)) return 'WAIT_AUDIT'
  return states.includes('REJECT') ? 'REJECT' : states.includes('WAIT_AUDIT') ? 'WAIT_AUDIT' : 'PASS'
}
