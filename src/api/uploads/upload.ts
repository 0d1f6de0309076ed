/*
 * Requests the credential for an OSS upload, naming the business purpose it serves.
 */
import { app } from '@/utils/address'
import { read } from '@/utils/request'
import type { OssUploadCredential } from '@/utils/upload/form'

export interface CredentialQuery {
  businessCode:
    | 'ORDER_COMPLAINT_IMAGE'
    | 'SUB_MCH_UPLOAD_IMAGE'
    | 'MERCHANT_BUSINESS_CERT_IMAGES'
    | 'MACHINE_MATERIAL_IMAGES'
  businessParams?: Record<string, string | number>
}

/**
 * The reply is typed without null, so the compiler makes no caller check for it.
 */
export const getOssTokenPost = (body: CredentialQuery) =>
  read<OssUploadCredential>(app`/upload/getOssTokenPost`, { body })
