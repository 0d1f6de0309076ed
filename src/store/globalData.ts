import { reactive } from 'vue'

/** What one screen leaves for another for the length of this run. */
export const globalData = reactive({
  /** The cabinet whose orders the orders tab is to show next. */
  machineCode: '',
})
