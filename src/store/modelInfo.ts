import { defineStore } from 'pinia'

interface ModelForm {
  skuName: string
  spec: string
  barcode: string
  classify: string
  price: string
  skuBrandName: string
  skuBrandId: number
  skuDesc: string
  specUnit: string
  packageType: string
  unitText: string
  length: string
  width: string
  height: string
}

/** A modelling application on its way between the form and the photo page. `$reset()` starts a new one. */
export const useModelStore = defineStore('modelInfo', {
  state: () => ({
    modelInfoData: {} as Partial<ModelForm>,
    /** The photo slots with their uploaded files. */
    uploadImageInfo: [] as Record<string, unknown>[],
  }),
})
