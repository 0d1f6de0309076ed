import type { Machine, MachineDetail, MachineId } from '@/api/cabinet'
import type { Query } from '@/utils/address'

/** What an opener can hand to the page that it opens, beyond the address. It is gone after a reload. */
export interface PageData {
  /** To the scan page: the page to open after a good scan. */
  getPageUrl: string
  /** To the activity page: the login, for the query of the web page that it shows. */
  getUrlParmas: Query
  /** To the strategy detail page: the strategies that a change has broken. */
  getStrategyIds: number[]
  /** To the cabinet editor; `doors` is the number of the door that the detail shows. */
  getMachineInfo: MachineDetail
  /** To the change of organization: the cabinets to move. */
  getMachineData: MachineId[]
}

/** What a page can tell the page below it. */
export interface PageAnswers {
  /** From the cabinet detail, whenever it has read a door: how the cabinet and that door stand now. */
  cabinetRead: Pick<Machine, 'machineId' | 'addressDetail' | 'operaStatus'> & {
    doorNumber: number
    doorStatus?: string
  }
}
