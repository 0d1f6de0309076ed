/*
 * Tells how the modelling pages are reached and what is tapped there. The two photo pages are
 * entered by way of the draft in `DRAFT`, the others from the list or by an address of their own.
 */
import { choose, picture } from '../../pictureWalk'
import { HEAD_OFFICE, type Screens } from '../screen'

const LIST = '/pages/modeling/modeling'
const DRAFT = 'from=edit&skuAuditId=200003'
/**
 * Uploading and cropping share these taps, so a change here moves both screens.
 */
const toPhotos = ['下一步', '不再弹出']

export const modeling = {
  [LIST]: [
    { taps: (app) => [app.tab('待我处理')] },
    { name: 'of the company', as: HEAD_OFFICE, taps: (app) => [app.tab('待我处理')] },
  ],
  '/pages/modeling/detail/detail': [
    { name: 'refused', as: [2, '西湖便利'], query: 'id=121101&tabIndex=1', steering: ['status', 'attachmentType'] },
    {
      name: 'to be audited',
      as: HEAD_OFFICE,
      from: LIST,
      way: (app) => [app.tab('待我处理'), app.screen.getByRole('article').getByRole('button').first()],
      taps: (app) => [app.screen.getByRole('radio', { name: '驳回' })],
      steering: ['status'],
    },
  ],
  '/pages/modeling/createModel/createModel': { query: DRAFT, taps: () => ['下一步'] },
  '/pages/modeling/uploadImage/uploadImage': {
    from: `/pages/modeling/createModel/createModel?${DRAFT}`,
    way: () => toPhotos,
  },
  '/pages/modeling/cropImage/cropImage': {
    from: `/pages/modeling/createModel/createModel?${DRAFT}`,
    // The picture has to be made before the first add button can be given it, hence a function in
    // place of a plain tap.
    way: (app) => [
      ...toPhotos,
      async () => choose(app, app.button('添加图片').first(), [await picture(app, 'photo.jpg', 300, 400, 98)]),
    ],
  },
  '/pages/modeling/examplePage/examplePage': {},
} satisfies Screens
