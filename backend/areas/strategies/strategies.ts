import dayjs from 'dayjs'
import type { PriceRule, StrategyInfo } from '../../../src/api/strategy'
import { apiConfig, area, caller, ok } from '../../http'
import { allGoods } from '../../records/goods'
import { perWorld } from '../../world'

const priced = (rules: Record<number, PriceRule>) =>
  allGoods.filter(({ skuId }) => skuId in rules).map(({ skuId, barcode }) => ({ barcode, ...rules[skuId] }))

const strategiesOf = perWorld(
  'strategies',
  ({ createdAt }): Record<number, StrategyInfo | undefined> => ({
    1: {
      strategy: { name: '合作品牌陈列', remark: '为签约品牌保留上架位置', type: 'SKU_RESERVE', timeType: 'LONG_TIME' },
      brandList: [
        { brandName: '云涧', brandNum: 2 },
        { brandName: '半山叶', brandNum: 3 },
      ],
    },
    2: {
      strategy: {
        name: '饮料限价',
        remark: '活动期间统一常销饮料的售价',
        type: 'SKU_PRICE',
        timeType: 'CUSTOM_TIME',
        startTime: dayjs(createdAt).subtract(10, 'day').format('YYYY-MM-DD 00:00:00'),
        endTime: dayjs(createdAt).add(50, 'day').format('YYYY-MM-DD 23:59:59'),
      },
      skuDetailList: priced({
        1001: { fixPrice: 2 },
        1004: { minPrice: 2.5, maxPrice: 4 },
        1008: { fixPrice: 0, minPrice: 4, maxPrice: 0 },
      }),
    },
  }),
)

export const calls = area().post(`${apiConfig.app}/strategySkuApp/selectStrategyByIdsApp`, async (c) => {
  const all = strategiesOf(caller(c).world)
  const { strategyIdList } = await c.req.json<{ strategyIdList: number[] }>()
  return ok<StrategyInfo[]>(
    c,
    [...new Set(strategyIdList)].flatMap((id) => all[id] ?? []),
  )
})
