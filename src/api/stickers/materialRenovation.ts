import { app } from '@/utils/address'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'

/** The replacement of the sticker with a door's shopping code. A list's rows end with `createTime`. */
export type MaterialTransformRecord = Wire<
  {
    materialTransformationRecordId: Numeric
    machineName: string
    machineCode: string
    /** Here the number of doors. */
    doorNum: number
    /** The door's code. */
    machineDoor: string
    transformStatus: 'AUDITING' | 'PASS' | 'NOT_PASS' | 'CANCEL'
    nickName: string
    operator: string
    createTime: string
    gravity: string
    nfcType: string
    faceType: string
    originalShoppingCode: string
    newShoppingCode: string
    wechatMaterialCode: string
    verifyImageUrl: string
    /** Why it didn't pass: the picture was rejected, or WeChat's own review failed. */
    materialStatus: 'QMV_REJECT' | 'AUDIT_NO_PASS'
  },
  'materialTransformationRecordId'
>

export interface MaterialTransformForm {
  /** With it, a rejected record gets a new picture. */
  materialTransformationRecordId?: Numeric
  originalShoppingCode: string
  newShoppingCode: string
  wechatMaterialCode: string
  verifyImageOssKey: string
}

export type NewSticker = Wire<{ shoppingCode: string; materialCode: string }>

export const getMaterialList = (query: PageQuery & { machineNameOrCode: string; transformStatus: string }) =>
  read<PageResult<MaterialTransformRecord> | null>(app`/materialApplicationRecord/queryMaterialTransformRecordList`, {
    query,
  })

/** Gives the shopping code of the scanned text. */
export const checkOriginalCode = (body: { shoppingCodeUrl: string }) =>
  read<string | null>(app`/materialApplicationRecord/validateOriginalShoppingCode`, { body })

export const checkNewCode = (body: { shoppingCodeUrl: string; originalShoppingCode: string }) =>
  read<NewSticker | null>(app`/materialApplicationRecord/validateNewShoppingCode`, { body })

/** The new code is in force at once; only the picture is reviewed. */
export const submitMaterialInfo = (body: MaterialTransformForm) =>
  write<boolean | null>(app`/materialApplicationRecord/submitMaterialTransform`, { body })

export const getDetailInfo = (query: { recordId: string }) =>
  read<MaterialTransformRecord | null>(app`/materialApplicationRecord/queryMaterialTransformDetail`, { query })
