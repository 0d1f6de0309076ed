// Reporting a fault, and correcting a report that was rejected.
import type { Context } from 'hono'
import type * as api from '../../../src/api/workOrders/workOrder'
import { checkChinaPhone, checkHkPhone } from '../../../src/utils/patterns'
import type { OssUploadCredential } from '../../../src/utils/upload/form'
import { apiConfig, area, type Caller, caller, done, localUrl, ok, Refusal } from '../../http'
import { findCabinet } from '../../records/cabinets'
import { regions } from '../../records/regions'
import { freshState } from '../../records/seedWorkOrders'
import { awaits, type Report, type StoredFile, type WorkOrder, workOrdersOf } from '../../records/workOrders'
import { nextId } from '../../world'
import { issueCredential } from '../uploads/bucket'
import { dueWorkOrder, noteStep, storedFiles } from './access'

const { app } = apiConfig

/**
 * Children are numbered from their parent: 16 gives 161 and 162, 17 gives 171 to 173.
 */
const branch = (value: number, label: string, below: string[]) => ({
  value,
  label,
  children: below.map((each, index) => ({ value: value * 10 + index + 1, label: each })),
})
const faultTypes = [
  branch(16, '冷柜故障', ['制冷异常', '柜门损坏']),
  branch(17, '智能套件', ['门锁', '摄像头', '主控']),
]

/**
 * The codes become numbers because `reportOf` compares them strictly with the numbers in the form.
 */
const provinces = regions.map((province) => ({
  value: Number(province.regionCode),
  label: province.regionName,
  children: (province.children ?? []).map((city) => ({ value: Number(city.regionCode), label: city.regionName })),
}))

/**
 * Blank or missing text fails. The length is taken before trimming, so spaces at the ends count
 * towards the limit.
 */
const fits = (text: string | undefined, longest: number) => !!text?.trim() && text.length <= longest

/**
 * Checks the whole form and builds the report's fields without changing any work order, so a
 * refusal leaves everything as it was. `kept` holds the files of an earlier report, which may be
 * sent again without a new upload.
 */
function reportOf(c: Context, who: Caller, form: api.WorkOrderForm, kept?: StoredFile[]): Report {
  const { faultType = 0, faultDesc, doorNum, contactName, contactPhone, machineAddress, comment, fileList } = form
  const cabinet = findCabinet(who, form.machineCode)
  if (!cabinet) throw new Refusal(400, '货柜不存在')
  // An empty string stands for no particular door. With 2 doors, 1 and 2 pass while 0 and 3 are
  // refused.
  if (doorNum !== '' && !(doorNum >= 1 && doorNum <= cabinet.doors)) throw new Refusal(400, '柜门不存在')
  const [provinceCode, cityCode] = form.regionCode
  const province = provinces.find(({ value }) => value === provinceCode)
  // The city is sought only below the chosen province, so a city code of another province is
  // refused.
  const city = province?.children.find(({ value }) => value === cityCode)
  if (!province || !city) throw new Refusal(400, '上门城市不正确')
  if (!checkChinaPhone(contactPhone) && !checkHkPhone(contactPhone)) throw new Refusal(400, '联系电话不正确')
  const isFilledIn = fits(faultDesc, 500) && fits(contactName, 50) && fits(machineAddress, 80) && fileList.length > 0
  // Only the top-level values count here: 16 passes, its child 161 does not. A missing type
  // defaults to 0, which matches none.
  if (!isFilledIn || !faultTypes.some(({ value }) => value === faultType)) throw new Refusal(400, '工单信息不完整')

  const { organizationId, organizationName: errorMerchantName, machineId, machineCode } = cabinet
  const fault = { faultType: [faultType], faultDesc, files: storedFiles(c, fileList, kept) }
  const visit = { contactName, contactPhone, regionCode: [province.value, city.value], machineAddress, comment }
  return { organizationId, errorMerchantName, machineId, machineCode, doorNum, ...fault, ...visit }
}

export const calls = area()
  .get(`${app}/workerOrderNew/getAllFaultTypes`, (c) => caller(c) && ok<api.WorkOrderOption[]>(c, faultTypes))
  .get(`${app}/workerOrderNew/getAllDistricts`, (c) => caller(c) && ok<api.WorkOrderOption[]>(c, provinces))
  .get(`${app}/workerOrderNew/getMachine`, (c) => {
    const cabinet = findCabinet(caller(c, 'index_work_order'), c.req.query('machineCode'))
    return ok<api.FaultyCabinet | null>(
      c,
      cabinet ? { doors: cabinet.doors, errorMerchantName: cabinet.organizationName } : null,
    )
  })
  .get(`${app}/worker/order/getUploadExpressListWorkerPath`, (c) => {
    // The credential covers only the folder of the caller's organization; the bucket refuses keys
    // that don't start with it.
    const { organizationId } = caller(c, 'index_work_order').organization
    return ok<OssUploadCredential>(c, issueCredential(localUrl(c, '/bucket/oss'), `work-order/${organizationId}/`))
  })
  .post(`${app}/workerOrderNew/create`, async (c) => {
    const who = caller(c, 'create_work_order')
    const report = reportOf(c, who, await c.req.json<api.WorkOrderForm>())
    const orders = workOrdersOf(who.world)
    // The id is taken from the whole list of the world, not just from the work orders that the
    // caller can see.
    const id = nextId(orders.map((each) => each.id))
    // Later keys win, so `freshState` and the fields below it override what the report brings. The
    // code is the id padded to eight digits: 42 becomes GD00000042.
    const order: WorkOrder = {
      ...report,
      ...freshState(),
      id,
      subWorkOrderCode: `GD${String(id).padStart(8, '0')}`,
      merchantName: who.organization.organizationName,
      reportUser: who.account.nickName,
      reportTime: Date.now(),
      steps: [],
    }
    // Needs the `steps` list that was set just above, and makes this the first entry of the
    // history.
    noteStep(who, order, '提交工单')
    orders.unshift(order)
    return done(c)
  })
  .post(`${app}/workerOrderNew/resubmitWorkOrder`, async (c) => {
    const who = caller(c, 'index_work_order')
    const form = await c.req.json<api.WorkOrderForm & api.WorkOrderRef>()
    const order = dueWorkOrder(who, form.subWorkOrderId, awaits.correction)
    // `reportOf` runs before `Object.assign` touches the order, so a refused form leaves the
    // rejected report intact. Passing `order.files` lets photos already on the order stay; those
    // not sent again are dropped. The id, code and history are kept, while status 0 puts the order
    // back where it can be cancelled.
    Object.assign(order, reportOf(c, who, form, order.files), {
      statusToMerchant: 0,
      suspendTime: undefined,
      resolvent: undefined,
    })
    noteStep(who, order, '重新提交')
    return done(c)
  })
