import { app } from '@/utils/address'
import type { Numeric, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'

/** One of the tags that an organization has defined. */
export type Tag = Wire<{ tagsId: number; tagsName: string; tagsColor: string }, 'tagsId'>

/** The tag that a barcode wears throughout the organization; `id` names that attachment. */
export type SkuTag = Partial<Tag> & Wire<{ id: number }>

export interface Attachment {
  tagsId: number
  barcode: string
}

/** True if the organization uses goods tags. */
export const getTagsPermission = () => read<boolean | null>(app`/organizationTags/checkOrganizationConfigEnable`)

export const getSelectTagsList = () =>
  read<Tag[] | null>(app`/organizationTags/getOrganizationTagsList`, { body: { tagsName: '', tagsRemark: '' } })

/** Gives the id of the attachment. */
export const addLibraryGoddsTag = (body: Attachment) =>
  write<Numeric | null>(app`/organizationSkuTags/insertOrganizationSkuTags`, { body })

export const updateLibraryGoddsTag = (body: Attachment & { id: Numeric }) =>
  write<boolean>(app`/organizationSkuTags/updateOrganizationSkuTags`, { body })

export const deleteLibraryGoddsTag = (id: Numeric) =>
  write<boolean>(app`/organizationSkuTags/deleteOrganizationSkuTags/${id}`)
