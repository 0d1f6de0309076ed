/*
 * Describes the walks over goods templates: creating, editing and applying them, and importing
 * goods into them. They start from the template list, a template's details or the shelves of a
 * door. `FESTIVAL` serves the row whose application fails, `OFFICE` the others that need a certain
 * template.
 */
import { shelvesOf } from '../../shelves/shelfWalk'
import { detailOf, FESTIVAL, LIST, OFFICE } from '../../templates/templateWalk'
import type { Screens } from '../screen'

const sure = ['machineCode', 'doorNum']

export const templates = {
  '/pages/goodsTemplate/goodsTemplate': [
    { query: 'from=index', taps: () => ['删除'] },
    {
      name: 'for a door',
      from: shelvesOf(2),
      way: () => ['导入模板'],
      taps: (app) => [app.screen.getByRole('radio').first(), '确认'],
    },
  ],
  '/pages/goodsTemplate/components/addTemplate/addTemplate': {
    from: LIST,
    way: () => ['创建商品模版'],
    taps: (app) => [app.screen.getByRole('radio', { name: '是' })],
  },
  '/pages/goodsTemplate/components/templateDetail/templateDetail': {
    query: `templateId=${OFFICE}&from=index`,
    // Whatever is begun is cancelled before the next tap.
    taps: (app) => ['阈值修改', '取消', '编辑', '取消', app.tab('应用货柜')],
    sure,
  },
  '/pages/goodsTemplate/components/editGoods/editGoods': {
    from: detailOf(OFFICE),
    way: () => ['编辑商品'],
    taps: (app) => [app.button(/^¥/).first()],
  },
  '/pages/goodsTemplate/components/addMachine/addMachine': [
    {
      name: 'to apply a template that fails',
      from: detailOf(FESTIVAL),
      way: (app) => [app.tab('应用货柜'), '添加货柜'],
      // The two confirmations come before the tabs with the reasons can be tapped. The spread
      // yields 原因2, 原因3 and 原因4 in that order.
      taps: (app) => [
        app.screen.getByRole('checkbox', { name: '全选' }),
        '确认',
        '确定',
        ...[2, 3, 4].map((nth) => app.tab(`原因${nth}`)),
        '查看商品详情',
      ],
      sure,
    },
    { name: "to import a door's goods", from: detailOf(OFFICE), way: () => ['编辑商品', '导入货柜商品'], sure },
  ],
  '/pages/goodsTemplate/components/addMachine/goodsDetail/goodsDetail': {
    from: detailOf(OFFICE),
    // Goes one tap further than the import row above.
    way: (app) => ['编辑商品', '导入货柜商品', app.button(/^商品数量/).first()],
    sure,
  },
} satisfies Screens
