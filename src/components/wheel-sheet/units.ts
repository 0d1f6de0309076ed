import type { PickerOption } from 'vant'

const UNITS: Record<string, string> = { year: '年', month: '月', day: '日', hour: '时', minute: '分' }

/** The `formatter` of Vant's date and time pickers. */
export const withUnit = (type: string, option: PickerOption) => ({ ...option, text: `${option.text}${UNITS[type]}` })
