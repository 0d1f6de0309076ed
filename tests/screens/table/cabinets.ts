import type { Screens } from '../screen'

const CABINET = 'id=2000001&machineCode=QM2000001&doorNum=2'

export const cabinets = {
  '/pages/container/container': {},
  '/pages/containerDetail/containerDetail': [
    { query: CABINET, taps: () => ['展开全部', '展开'] },
    {
      name: "a door's settings",
      query: CABINET,
      taps: () => ['音量设置', '自动停售', '拍照设置', '支付宝准入门槛'].flatMap((setting) => [setting, '取消']),
    },
  ],
  '/pages/containerAbnormal/containerRisk': {},
  '/pages/containerDetail/lineGroup/lineGroup': {
    from: `/pages/containerDetail/containerDetail?${CABINET}`,
    way: (app) => ['展开全部', app.button(/线路分组/)],
  },
} satisfies Screens
