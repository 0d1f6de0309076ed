/** Each guarded tab, entry and action, with the back end's code that grants it. */
export const permissionTable = {
  // Orders: sale orders
  order_sale_detail: 'order:sale:detail',
  order_sale_video: 'order:sale:video',
  order_sale_adjust: 'order:sale:adjust',
  order_sale_close: 'order:sale:close',
  order_sale_adjustDetails: 'order:sale:adjustDetails',
  order_sale_blockUser: 'order:sale:blockUser',
  order_sale_refund: 'order:sale:customRefund',
  order_sale_ass: 'order:sale:ass',

  // Orders: abnormal orders
  order_abnormal_detail: 'order:abnormal:detail',
  order_abnormal_close: 'order:abnormal:close',
  order_abnormal_adjust: 'order:abnormal:adjust',
  order_abnormal_unable: 'order:abnormal:unable',
  order_abnormal_adjustDetails: 'order:abnormal:adjustDetails',
  order_abnormal_video: 'order:abnormal:video',
  order_abnormal_blockUser: 'order:abnormal:blockUser',

  // Orders: complaint orders
  order_complaint_detail: 'order:complaint:detail',
  order_complaint_close: 'order:complaint:close',
  order_complaint_adjust: 'order:complaint:adjust',
  order_complaint_unable: 'order:complaint:unable',
  order_complaint_adjustDetails: 'order:complaint:adjustDetails',
  order_complaint_video: 'order:complaint:video',
  order_complaint_blockUser: 'order:complaint:blockUser',
  order_complaint_reject: 'order:complaint:reject',
  order_complaint_refund: 'order:complaint:customRefund',

  // Orders: unpaid orders
  order_batch_call: 'order:unsale:press',
  order_unpayed_analysis: 'order:unsale:statement',

  // Cabinets
  machine_detail: 'machine:machineList:lookup',
  machine_editMachineExtCode: 'machine:machineList:editMachineExtCode',
  machine_edit: 'machine:machineList:editup',
  machine_sell_preview: 'sku:sell:preview',
  machine_detail_network: 'machine:detail:network',
  machine_open_door: 'machine:machineList:openDoor',
  machine_restart: 'machine:machineList:restart',
  machine_lock_unlock: 'machine:machineDetails:lock',
  machine_stop_sale: 'machine:detail:stopMachineSell',
  machine_renew_sale: 'machine:detail:startMachineSell',
  machine_not_released: 'machine:detail:notReleased',
  machine_set_volume: 'machine:machineDetails:modulation',
  machine_auto_lock: 'machine:machineDetails:autoLockMachine',
  machine_take_photo: 'machine:machineList:tallyPhoto',
  machine_temperature_manage: 'machine:info:machineTemperatureManage',
  machine_risk_assessment: 'machine:machineList:sesameRiskAssessmentSet',
  machine_stock_select: 'machine:info:machineStockSelect',
  machine_order_select: 'machine:info:machineOrderSelect',
  machine_stock_update: 'sku:stock:update',
  machine_line_group: 'machine:group:manage',
  machine_detail_check: 'machine:detail:check',

  // Goods on shelf
  machine_goods_online: 'sku:onLine:change',
  machine_details_priceUpdate: 'sku:price:change',
  machine_details_capacitySetting: 'machine:machineDetails:capacitySetting',

  // Replenishment and stock
  scan_code_replenish: 'sku:scanCode:replenishment',
  scan_code_inventory: 'sku:scanCode:inventory',
  picking_list: 'sku:replenishment:replenishment',
  picking_list_detail: 'sku:replenishment:detail',
  picking_list_created: 'stock:oneKeyGenerateReplenishment',
  picking_list_delete: 'sku:replenishment:replenishmentDel',
  tallying_record: 'stock:replenishmentRecord',
  material_renovation: 'v1:material:transform',

  // Goods libraries and templates
  goods_library: 'skuGroup:skuGroup',
  goods_library_delete: 'skuGroup:delete',
  goods_library_created: 'skuGroup:add',
  goods_library_goodsDel: 'skuGroupDetail:delete',
  goods_library_goodsAdd: 'skuGroupDetail:add',
  goods_library_organization: 'sku:group:groupAddOrganization',
  goods_library_relateMachine: 'sku:group:relateMachine',
  goods_template: 'sku:template:template',
  goods_template_detail: 'sku:template:detail',
  goods_template_delete: 'sku:template:templateDel',
  goods_template_goodsAdd: 'sku:templateSku:templateSkuAdd',
  goods_template_goodsDel: 'sku:templateSku:templateSkuDel',
  goods_template_edit: 'sku:template:update',
  goods_template_goodsEdit: 'sku:templateSku:update',
  goods_template_threshold: 'sku:templateSku:thresholdUp',
  goods_template_goodsImport: 'sku:templateSku:import',
  goods_template_priceEdit: 'sku:templateSku:priceUp',

  // Home tab entries and figures
  index_statistics: 'reporter:order:saleAmountNum',
  index_order_data: 'reporter:order:abnormalComplaintCount',
  index_notShopping_data: 'reporter:order:notShoppingNum',
  index_machine_data: 'app:Frame:Machine',
  index_todo_list: 'todo:app:index',
  index_stock: 'sku:stock:button',
  index_hot_list: 'operation:sku:hotSkuList',
  index_hot_addAndDel: 'operation:sku:hotSkuAddAndDel',
  index_deadline_sku_list: 'operation:advent:deadlineSkuList',
  index_modeling: 'sku:modeling',
  modeling_manage_company: 'skuModeling:audit',
  index_machine_active: 'machine:scanCode:activity',
  index_work_order: 'v1:worker:order',
  sku_strategy: 'sku:strategy',
  index_white_list: 'sku:strategy:whitePriceList',

  // Tabs and statistics
  tabbar_machine_page: 'app:Frame:MachinePage',
  tabbar_order_page: 'app:Frame:OrderPage',
  tabbar_data_page: 'app:Frame:DataPage',
  app_data_all_basic: 'data:basic:all:sale',
  app_data_sku: 'data:basic:sku:sale',
  app_data_machine: 'data:basic:machine:sale',
  app_data_gross_margin: 'data:basic:cost:page',
  app_data_basicSale: 'data:basic:sale:page',

  // Finance
  cash_manage: 'capital:manage',
  cash_wxCash: 'capital:moneyManagement:wxCash',
  cash_aliCash: 'capital:moneyManagement:aliCash',
  cash_cashRecord: 'cashRecord:info',
  cash_setting: 'capital:moneyManagement:setting',
  capital_payment: 'capital:feepament:pay',
  capital_payment_detail: 'capital:feepament:detail',
  capital_payment_record: 'capital:feepament:record',

  // Organization, accounts and service
  account_manage: 'system:user:manager',
  account_manage_add: 'organization:user:add',
  account_manage_edit: 'organization:user:edit',
  account_manage_block: 'organization:user:block',
  account_manage_delete: 'organization:user:delete',
  add_organization_auth: 'system:organization:new',
  manage_organization_auth: 'system:organization:manage',
  app_Frame_mybank_manage: 'app:Frame:mybank:manage',
  my_customer_privileges: 'common:service:privileges',
  create_work_order: 'v1:worker:order:create',
} as const

/**
 * Taken from the table itself, so a new entry is at once a valid key, and a renamed or removed one
 * fails to compile wherever its old name is still written as a literal. A key can't be turned into
 * its code by swapping separators: `order_sale_refund` stands for `order:sale:customRefund`, and
 * `order_batch_call` for `order:unsale:press`. The code has to be looked up.
 */
export type PermissionKey = keyof typeof permissionTable

/**
 * Compared as one whole string, so its asterisks are no pattern. A code such as `order:*:*` is
 * neither this one nor equal to an entry of the table, and therefore grants nothing, not even the
 * keys whose codes begin with `order:`. Supporting wildcards for a part of the app would need a
 * different comparison in `grants`.
 */
export const ALL_RIGHTS = '*:*:*'

/** A key that the table lacks is granted to nobody, not even to an administrator. */
export function grants(codes: readonly string[] | undefined, key: PermissionKey): boolean {
  // The annotation adds `undefined`, which the type of the key rules out. A key that was cast from
  // a plain string can still miss the table at run time, and this keeps the check for that case
  // meaningful to the compiler.
  const wanted: string | undefined = permissionTable[key]
  // The test for `undefined` has to stay apart from the search: inside `some`, the code for all
  // rights matches without looking at `wanted`, so an administrator would be granted a misspelt
  // key. A missing list makes the optional call `undefined`, which the double negation turns into
  // false; an empty list gives false by itself. For example, `order:sale:detail` and `order:*:*`
  // are each compared with `order:sale:customRefund` and with `*:*:*`; none is equal, so the
  // refund stays closed.
  return wanted !== undefined && !!codes?.some((code) => code === ALL_RIGHTS || code === wanted)
}
