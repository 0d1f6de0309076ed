import type { WorkOrderCounts } from '../../../src/api/workOrder'
import { apiConfig, area, caller, ok } from '../../http'
import { awaits, awaitsMerchant, visibleWorkOrders } from '../../records/workOrders'

const { app } = apiConfig

export const calls = area()
  .get(`${app}/workerOrderNew/notify`, (c) =>
    ok<boolean>(c, visibleWorkOrders(caller(c, 'index_work_order')).some(awaitsMerchant)),
  )
  .get(`${app}/workerOrderNew/getWorkOrderStatistic`, (c) => {
    const orders = visibleWorkOrders(caller(c, 'index_work_order'))
    return ok<WorkOrderCounts>(c, {
      waitCheckCount: orders.filter(awaits.check).length,
      waitBackPartCount: orders.filter(awaits.parts).length,
      waitPayCount: orders.filter(awaits.payment).length,
      rejectCount: orders.filter(awaits.correction).length,
    })
  })
