// Why an amendment isn't sent, in both layouts.
export const PLACEHOLDER_LISTED = '请先移除未上架/非友好商品！'
export const NO_REMARK = '请填写备注！'
