/*
 * Holds the tables of codes and labels, and turns those that are asked for into lists of entries.
 * Tables with codes in common are built from the constants at the top, so a change there reaches
 * each of them. `lookUp` picks tables by name and `entries` converts them, while `Code` and
 * `codesOf` give other modules the same codes for typing and filtering. The order of the keys is
 * data too, as it sets the entries' numbers.
 */
import type { DictEntry } from '../../src/utils/records'

/** Labels by code, in the order in which they are offered. */
interface Labels {
  [code: string]: string | { dictLabel: string; dictValue?: string; dictDesc?: string; children?: Labels }
}

/**
 * Three of these codes are operating statuses as well, and ABLE reads 启用中 here but 在售 there. The
 * filter by work status goes by a cabinet's own `operaStatus`, the one by operating status by that
 * of its doors.
 */
const workStatus = { ABLE: '启用中', COMPANY_DISABLE: '平台锁定', ORGANIZATION_DISABLE: '已锁定', NOT_ACTIVE: '未激活' }
/**
 * Filters such as `PLACED` in cabinets.ts spell these codes in plain strings, which the compiler
 * doesn't check, so a renamed code has to be changed there by hand.
 */
const operatingStatus = {
  ABLE: '在售',
  MERCHANT_DISABLE: '停售',
  UNDISTRIBUTED: '未投放',
  FACTORY: '返厂',
  WAREHOUSE: '入库停售',
  DISABLE: '锁定中',
  COMPANY_DISABLE: '平台锁定',
  ORGANIZATION_DISABLE: '组织锁定',
  AFTER_SALE_LOCK: '售后锁定',
}
const power = { POWERED: '通电', OFF_POWER: '断电' }
/**
 * Keep the order: RIGHT_DOOR stands second and so gets the value 2.
 */
const doors = { DEFAULT_DOOR: '1门', RIGHT_DOOR: '2门', THIRD_DOOR: '3门', FOURTH_DOOR: '4门' }
/**
 * `cabinetCounts` takes its faults from these codes, so one added here counts on the home tab as
 * well. No code may hold a comma, as filters are joined and split at commas.
 */
const exceptions = {
  'MACHINE-OFFLINE-EXCEPTION': '离线',
  'MACHINE-TOP-CAMERA-EXCEPTION': '主摄异常',
  'MACHINE-ASS-CAMERA-EXCEPTION': '辅摄异常',
  'MACHINE-DOOR-OPEN-LOCK-DOWN-EXCEPTION': '门开锁关',
  'MACHINE-DOOR-DOWN-LOCK-OPEN-EXCEPTION': '门关锁开',
  'MACHINE-OFF-POWER-EXCEPTION': '断电',
  'LOCK-OFFLINE-EXCEPTION': '锁异常',
}

/**
 * Five codes share the label 创建中, a failed or timed-out agreement included, so a label can't be
 * traced back to its code.
 */
const payStatus = {
  CREATEING: '创建中',
  AGREEMENTING: '创建中',
  AGREEMENT_SUCCESS: '创建中',
  AGREEMENT_FAIL: '创建中',
  AGREEMENT_TIMEOUT: '创建中',
  PAYING: '支付中',
  UN_PAY: '未支付',
  PAY_PART: '部分支付',
  PAY_FAIL: '支付失败',
  PAY_SUCCESS: '支付成功',
  CLOSE_PAY: '交易关闭',
  NO_PAYMENT_REQUIRED: '无需支付',
}
/**
 * Follows the twelve payment codes in `r_order_pay_status`, where REFUNDING gets 13; a payment
 * code added above moves all of these up by one.
 */
const refundStatus = {
  REFUNDING: '退款中',
  REFUND_SUCCESS: '退款成功',
  REFUND_PART: '部分退款',
  REFUND_FAIL: '退款失败',
  EXT_PART_REFUND_FAIL: '部分退款失败',
  REFUND_CANCEL: '退款取消',
}
const payChannels = {
  alipay: '支付宝',
  wxpay: '微信',
  ysfpay: '云闪付',
  gbpay: 'globalpay',
  qinlincardpay: '棋林一卡通',
  abcpay: '农行支付',
  kelvarapay: 'Kelvara支付',
  kelvarapaynew: 'Kelvara支付',
  rechargepay: '充值支付',
}
const commonCreateTypes = {
  WX_APPLETS: '微信小程序',
  ALI_APPLETS: '支付宝小程序',
  WX_FACE: '微信刷脸',
  ALI_FACE: '支付宝刷脸',
  AV_ALI_NFC: '支付宝NFC',
  KELVARA_WX_APPLETS: 'Kelvara微信',
  KELVARA_ALI_APPLETS: 'Kelvara支付宝',
  CARD: '刷卡',
}
/**
 * Overriding DOING after a spread keeps its second place but gives it the value PROCESSING, while
 * the added HANDING comes fifth with the same label.
 */
const complaintStatus = { TODO: '待处理', DOING: '处理中', AUDITING: '审核中', DONE: '处理完成' }
const cashoutAccounts = { ALIPAY: '支付宝', WECHAT: '微信', BANK_CARD: '银行卡', FINANCIAL_TRANSFER: '财务转账' }

/**
 * `satisfies` checks the shape but keeps the literal keys; an annotation as `Record<string,
 * Labels>` would let `Code` accept any string. `lookUp` matches names exactly, so a renamed table
 * goes missing from the answer without an error.
 */
export const dictionaries = {
  // Cabinets
  machine_work_status: workStatus,
  machine_operate_status: operatingStatus,
  runing_type: { NORMAL: '正常', ERROR: { dictLabel: '异常', children: exceptions } },
  machine_power_type: power,
  door_num: { ONE_NUM: '单门柜', TWO_NUM: '双门柜', THREE_NUM: '三门柜', FOUR_NUM: '四门柜' },
  machine_opera_door: doors,
  machine_sence_type: {
    OFFICE: '写字楼',
    SCHOOL: '学校',
    HOSPITAL: '医院',
    FACTORY: '工厂',
    COMMUNITY: '社区',
    TRANSPORT: '交通枢纽',
    SPORT: '运动场馆',
    HOTEL: '酒店',
  },
  net_speed_type: { LIANG_GOOD: '良好', SLOW: '较高', TIMEOUT: '超时' },
  net_detay_type: { GOOD: '优', LIANG: '良', NORMAL: '一般', BAD: '差', UNKNOWN: '未知' },
  capital_risk_code: {
    ACCOUNT_DEBT: '账户欠费',
    WORK_ORDER_DEBT: '工单费用未支付',
    WORK_ORDER_FAULT_PARTS: '故障件未退回',
  },

  // Orders
  r_order_pay_status: { ...payStatus, ...refundStatus },
  r_order_pay_status2: payStatus,
  r_order_close_page: {
    NO_SHOPPING: '未购物',
    NOT_OPEN_DOOR: '未开门',
    CANCEL: '商家关单',
    UN_PAY_FAIL_CLOSE: '未付关单',
  },
  r_order_if_type: payChannels,
  order_pay_if_type: payChannels,
  order_create_status: {
    ...commonCreateTypes,
    QILIN_CARD: '棋林一卡通',
    ABC_APP: '农行App',
    KELVARA_APPLETS: 'Kelvara小程序',
    COGOLINKS_POS: 'POS机',
    OTHER: '其他',
  },
  order_create_status_v2: { ...commonCreateTypes, OTHERS: '其他' },
  order_deduction_type: {
    AUTO_RECOVERY: '自动追缴',
    MANUAL_PAY_CONTRACT_LAPSES: '手动支付-协议失效',
    MANUAL_PAY_ADJUST: '手动支付-订单修正',
    MANUAL_PAY_OVER_LIMIT: '手动支付-金额超限',
  },
  order_anomaly_status: { NONE: '无异常', TODO: '待处理', HANDING: '处理中', DONE: '处理完成' },
  order_recog_page_type: {
    SUCCESS: '识别成功',
    NOT_LISTED: '未上架',
    UNFRIENDLY: '非友好',
    NOT_LISTED_UNFRIENDLY: '非友好·未上架',
    BY_ABNORMAL: '异常开门',
  },
  order_remark_type: {
    ADJUST: '修正订单',
    UNABLE_HANDLE: '暂不处理',
    REJECT: '驳回客诉',
    FINISH: '处理完成',
    CLOSE: '关闭订单',
  },

  // Complaints
  c_complaint_order_page_status: { ...complaintStatus, DOING: { dictLabel: '处理中', dictValue: 'PROCESSING' } },
  order_complaint_status: { ...complaintStatus, HANDING: '处理中' },
  complaint_ext_status: {
    WAIT_HANDLE: '待处理',
    HANDLING: '处理中',
    PLATFORM_AUDITING: '审核中',
    FINISH_COMPONENT: '处理完成',
  },
  complaint_source: {
    WX_APPLETS: '微信小程序',
    ALI_APPLETS: '支付宝小程序',
    WX_PAY_COMPLAINT: '微信支付投诉',
    ALI_PLATFORM_TRANSFER_COMPLAINT: '支付宝交易投诉',
  },
  complaint_create_reason: {
    WRONG_GOODS: '商品识别错误',
    OVERCHARGED: '多扣款',
    NOT_TAKEN: '未拿商品被扣款',
    QUALITY: '商品质量问题',
    OTHER: '其他',
  },
  order_complaint_msg_source: { CONSUMER: '用户', BUSINESS: '商家', PLATFORM: '平台' },

  // Goods, stock and strategies
  modeling_status: {
    DRAFT: '草稿',
    SUBMIT: '已提交',
    AUDIT_COMPANY: '待企业审核',
    AUDIT_PLATFORM: '待平台审核',
    SUCCESS: '申请成功',
    FAIL: '申请失败',
  },
  sku_spec_unit: { GRAM: '克', ML: '毫升', KG: '千克', L: '升', BULK: '散装称重' },
  sku_package_type: { BOTTLE: '瓶装', CAN: '罐装', BOX: '盒装', BAG: '袋装', CUP: '杯装' },
  dynamic_sales_status: { HEAT_SALABLE: '热销', LOW_SALABLE: '低销', UNSALABLE: '滞销' },
  transform_status: { AUDITING: '审核中', PASS: '已通过', NOT_PASS: '未通过', CANCEL: '作废' },
  sku_policy_status: { POLICY_NOW: '生效中', POLICY_OFF: '未生效', POLICY_OVER: '已过期', POLICY_END: '已终止' },
  sku_strategy_type: {
    SKU_RESERVE: { dictLabel: '品牌预留', dictDesc: '在货柜中为指定品牌预留商品位' },
    SKU_PRICE: { dictLabel: '价格策略', dictDesc: '统一管理指定商品的售价' },
  },

  // Device checks
  new_door_type: doors,
  new_operate_status: operatingStatus,
  new_machine_work_status: workStatus,
  machine_power_status: power,
  machine_net_status: { ONLINE: '在线', UNSTABLE: '不稳定', OFFLINE: '离线' },
  camera_status: { NORMAL: '正常', ABNORMAL: '异常', UNKNOWN: '未知' },
  temperature_control_type: { NORMAL: '常温', REFRIGERATION: '冷藏', FREEZING: '冷冻', HEAT_PRESERVATION: '保温' },

  // Finance and onboarding
  capital_AccountType: cashoutAccounts,
  summaryFeeType: {
    FEE_QMV_RECOG: '识别费',
    FEE_SIM: '流量费',
    FEE_PLATFORM: '平台服务费',
    FEE_PHONECHECK: '手机号验证服务费',
    FEE_EQUIPMENT: '设备费',
  },
  material_audit_dict: { WAIT_AUDIT: '待审核', PASS: '已通过', REJECT: '已驳回' },
  pay_info_emplace_status: { UN_EMPLACE: '未进件', EMPLACE_ING: '进件中', EMPLACE_SUCCESS: '进件成功' },
  pay_info_pay_applyment_status: {
    UN_APPLY: '未申请',
    IN_REVIEW: '资料审核中',
    FAIL: '审核失败',
    WAIT_SIGN: '待签约',
    NEED_VALID: '待账户验证',
    AUDITING: '审核中',
    SIGNED: '已签约',
    WX_BRANCH_APPLY_SUCCESS: '已开通支付分',
    ALI_AV_FRANCHISEE_SIGNED: '登记入驻成功',
    ALI_AV_FRANCHISEE_SIGN_FAIL: '登记入驻失败',
  },
  payInfo_sub_type: { PERSON: '个人商户', INDIVIDUAL: '个体工商户', COMPANY: '企业' },
} satisfies Record<string, Labels>

/**
 * Apart from `dictionaries`, so `Code` doesn't reach it, though its shape suits `lookUp` too.
 */
export const enums = { CashoutAccountTypeEnum: cashoutAccounts } satisfies Record<string, Labels>

/** A code of that dictionary. A record whose field has this type can't carry a code without a label. */
export type Code<Type extends keyof typeof dictionaries> = keyof (typeof dictionaries)[Type]
/**
 * `Code<'runing_type'>` is only NORMAL or ERROR, since the exceptions are nested one level down.
 */
export type ExceptionCode = keyof typeof exceptions
export type RefundCode = keyof typeof refundStatus

/**
 * Keeps the written order, on which `matchesCabinet` relies: a cabinet with 2 doors takes index 1
 * of `door_num`, TWO_NUM.
 */
export const codesOf = <T extends Labels>(labels: T) => Object.keys(labels) as (keyof T)[]

/** An entry's value is its place from 1, which makes it the door's number in the door dictionaries. */
function entries(labels: Labels): DictEntry[] {
  // JavaScript would move codes that look like whole numbers to the front, whatever their written
  // order.
  return Object.entries(labels).map(([dictValueStr, label], index) => {
    const { children, ...texts } = typeof label === 'string' ? { dictLabel: label, children: undefined } : label
    // The spread comes after the number, so a label's own `dictValue` wins: DOING can have the
    // value PROCESSING and still keep DOING as `dictValueStr`. Children are numbered from 1 again.
    return { dictValue: index + 1, ...texts, dictValueStr, children: children && entries(children) }
  })
}

/** The entries of those that are asked for; an unknown name is left out. */
export function lookUp(all: Record<string, Labels>, names: string[]): Record<string, DictEntry[]> {
  // Tables come in the order of `all`, not of `names`, and a name asked for twice counts once.
  const asked = Object.entries(all).filter(([name]) => names.includes(name))
  return Object.fromEntries(asked.map(([name, labels]) => [name, entries(labels)]))
}
