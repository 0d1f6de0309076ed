/*
 * Holds the words shown for each kind of scope, and offers the same kinds as a list of options.
 */
import type { ScopeType } from '@/api/strategies/operationStrategy'

/** The words for each kind of scope. */
export const SCOPES = {
  SCOPE_ORGANIZATION: {
    dictLabel: '商户',
    dictDesc: '从商户层级进行设置，当货柜从目标商户中新增加/移除时，会自动进行策略匹配',
    placeholder: '商户名称',
    button: '编辑应用商户',
  },
  SCOPE_MACHINE: {
    dictLabel: '货柜',
    dictDesc: '在当前拥有的货柜中进行设置，后续货柜新增不会应用',
    placeholder: '货柜名称/货柜编码/条形码',
    button: '编辑应用货柜',
  },
} satisfies Record<ScopeType, object>

/**
 * The key becomes the option's dictValueStr, and the options follow the order of the keys above.
 */
export const SCOPE_OPTIONS = Object.entries(SCOPES).map(([dictValueStr, words]) => ({ dictValueStr, ...words }))
