/*
 * Leads to the screens of work at a cabinet's door: refilling, counting and their photos. Most
 * begin on the scan page, where the job in the query and the scanned code together decide which
 * page comes next. The codes thus choose the case, and the account must be one whose cabinets they
 * are.
 */
import type { App } from '../../walk'
import type { Screen, Screens } from '../screen'

const REFILL = 'from=replenish&type=1'
const COUNT = 'from=replenish&type=2'
/** A merchant who has the jobs photographed. */
const WITH_PHOTOS: Screen['as'] = [2, '滨江鲜食']

const sure = ['machineCode', 'doorNum']

/** The browser gives no camera. Until it has said so, a banner lies over every page. */
const cameraRefused = (app: App) => () => app.screen.getByRole('alert').waitFor()

/**
 * For example, `scanning(COUNT, 'QM1220004', '下一步')` opens the count job, scans that code and taps
 * on to the photo page.
 */
const scanning = (job: string, code: string, ...then: string[]) => ({
  from: `/pages/barcode/barcode?${job}`,
  // The scan waits until the refusal of the camera has been shown.
  way: (app: App) => [cameraRefused(app), () => app.scan(code), ...then],
  sure,
})

/**
 * These values decide how the refill page is laid out, so they stay while the others are taken
 * away.
 */
const refilling = (code: string) => ({
  ...scanning(REFILL, code),
  steering: ['configCode', 'configValue', 'replenishmentType', 'operType', 'operateType'],
})

export const door = {
  '/pages/barcode/barcode': {
    query: REFILL,
    // No scan belongs to the way here, as it could lead off this page; the scans are taps, so
    // their messages are read.
    way: (app) => [cameraRefused(app)],
    // One picking list isn't locked, and another's goods have gone off sale.
    taps: (app) => [() => app.scan('QM2000006'), '确定', () => app.scan('QM2000014')],
    sure,
    steering: ['saveLock'],
  },
  '/pages/barcode/code': {
    query: REFILL,
    taps: (app) => [() => app.field('请输入货柜编码').fill('QM2000001'), '确认'],
  },
  '/pages/tallyList/tallyList': [
    refilling('QM2000002'),
    { name: 'with unsalable goods', ...scanning(REFILL, 'QM2000009'), taps: () => ['去下架'] },
    { name: 'with expiring goods', ...scanning(REFILL, 'QM2000015'), taps: () => ['我已知晓'] },
    { name: 'by final stock', as: [2, '西湖便利'], ...refilling('QM1211002') },
    { name: 'counted and refilled in one pass', as: [2, '青禾校园店'], ...refilling('QM0710007') },
  ],
  '/pages/goodsList/goodsList': scanning(REFILL, 'QM2000002', '添加补货'),
  '/pages/checkInventory/checkInventory': {
    ...scanning(COUNT, 'QM2000004'),
    // Each row may have such a button, so the first is picked.
    taps: (app) => [app.button('增加').first()],
  },
  '/pages/uploadInfoAgo/uploadInfo': { as: WITH_PHOTOS, ...scanning(REFILL, 'QM1220002') },
  '/pages/uploadInfo/uploadInfo': { as: WITH_PHOTOS, ...scanning(COUNT, 'QM1220004', '下一步') },
  '/pages/uploadInfoAgo/photoExample/photoExample': {},
} satisfies Screens
