import type { Reason } from './repairs'

/** What the failure sheet says above each list. */
export const EXPLANATIONS: Record<Reason, { title: string; advice?: string; warning?: string }> = {
  machine: {
    title: '不符合品牌预留位策略',
    advice: '请按策略要求调整上架商品，或直接移除货柜至货柜列表单独操作该货柜',
  },
  price: {
    title: '不符合商品价格策略',
    advice: '请修正商品价格或进行下架',
    warning: 'ps：在本次所有货柜同时生效，通过模板途径添加改动会对模板内商品造成影响',
  },
  sku: {
    title: '该商品已经被原所在商品库移除，请在模版中移除商品后再从其他商品库添加、或直接下架商品',
    warning: 'ps：本次所有货柜同时生效，通过模板途径添加改动会对模板内商品造成影响',
  },
  sale: {
    title: '不符合货柜上架商品范围',
    advice:
      '下述货柜已绑定商品范围，不能上架范围外的商品；请按策略要求调整上架商品，或直接移除货柜至货柜列表单独操作该货柜',
  },
}
