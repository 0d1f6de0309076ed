/*
 * Describes the walks over work orders; one helper opens the first order of a given machine.
 */
import type { Screen, Screens, Step } from '../screen'

/**
 * Further taps go behind the opening of the order, so 重新提交 is tapped on its detail page. A row
 * that spreads the result can add its own taps and name.
 */
const workOrderAt = (machineCode: string, ...further: Step[]): Screen => ({
  as: [4],
  from: `/pages/workOrder/workOrder?from=machine&machineCode=${machineCode}`,
  way: (app) => [app.screen.getByRole('button').filter({ hasText: '工单编号' }).first(), ...further],
  sure: ['value', 'orgAccountType'],
})

export const workOrders = {
  '/pages/workOrder/workOrder': { as: [4], taps: (app) => [app.tab(/^全部工单/)], sure: ['value'] },
  '/pages/workOrder/detail/detail': [
    {
      ...workOrderAt('QM2100007'),
      taps: (app) => ['物流信息', '验收情况', '处理记录'].map((name) => app.tab(new RegExp(`^${name}`))),
    },
    { ...workOrderAt('QM2100006'), name: 'with a cost to pay', taps: () => ['去支付'], steering: ['payStatus'] },
  ],
  '/pages/workOrder/createWorkOrder/createWorkOrder': workOrderAt('QM2100003', '重新提交'),
} satisfies Screens
