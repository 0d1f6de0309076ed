import { defineStore } from 'pinia'

type Form = Record<string, unknown>

interface ChosenRole {
  roleId: number
  roleName: string
}

const emptyDraft = () => ({
  /** The forms of all steps of the wizard, merged. */
  submitInfo: {} as Form,
  /** The chosen permission ids of each client. */
  functionAuth: {} as { web?: number[]; app?: number[] },
  goodsLibraryArr: [] as { skuGroupId: number; groupName: string }[],
  rolesArr: [] as ChosenRole[],
  /** For the merchant that is created along with the organization. */
  merchantRolesArr: [] as ChosenRole[],
  /** The quick-create ticks of the last step. */
  createModeList: [] as Form[],
  webAuthCheckedAll: true,
  appAuthCheckedAll: true,
  /** The organization's type was changed, so the payment configurations picked before no longer fit. */
  clearPayType: false,
})

/** Keeps an organization that is being set up together while the wizard's pages and pickers come and go. */
export const useOrganizationSetStore = defineStore('organizationSetInfo', {
  state: () => ({
    ...emptyDraft(),
    /** The operation settings of organization management, as loaded. */
    operateSubmitInfo: {} as Form,
  }),
  actions: {
    clearOrgSetInfo() {
      Object.assign(this, emptyDraft())
    },
  },
})
