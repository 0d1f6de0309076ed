/*
 * Serves the region and scene lists a cabinet can be given, and the calls that change a cabinet's
 * details and its line groups. Each handler resolves the caller first; those about one cabinet
 * then fetch it through cabinetOf before they look at the values sent. Both writes change the
 * cabinet record in place, after the last check has passed, so a refused call leaves it as it was.
 */
import type { LineGroupChange, MachineEditInfo, MachineScene, RegionNode } from '../../../src/api/cabinets/cabinet'
import type { LineGroup } from '../../../src/api/statistics/statistics'
import { grants } from '../../../src/utils/permissionTable'
import type { PageResult } from '../../../src/utils/records'
import { asMerchant, cabinetOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, ok, paged, Refusal } from '../../http'
import { type Cabinet, lineGroupsOf } from '../../records/cabinets'
import { codesOf, dictionaries } from '../../records/dictionaries'
import { regionPath, regions } from '../../records/regions'

const { app } = apiConfig

const sceneCodes = codesOf(dictionaries.machine_sence_type)
const scene = (value: Cabinet['sceneType']) => ({ value, text: dictionaries.machine_sence_type[value] })
const PUBLIC_PLACES: Cabinet['sceneType'][] = ['HOSPITAL', 'TRANSPORT', 'SPORT']
/**
 * The codes in PUBLIC_PLACES are taken out of the top level, so each code appears once. A code
 * added to the dictionary shows up at the top level unless it is listed there too.
 */
const scenes: MachineScene[] = [
  ...sceneCodes.filter((code) => !PUBLIC_PLACES.includes(code)).map(scene),
  { value: 'PUBLIC', text: '公共场所', children: PUBLIC_PLACES.map(scene) },
]

/**
 * Both group calls go through this filter, so a cabinet is listed with, and can be given, only
 * groups with its own merchantId.
 */
const groupsOffered = ({ world }: Caller, { merchantId }: Cabinet) =>
  lineGroupsOf(world).filter((group) => group.merchantId === merchantId)

export const calls = area()
  .get(`${app}/region/getAllRegions`, (c) => {
    caller(c)
    return ok<RegionNode[]>(c, regions)
  })
  .get(`${app}/machineScenes/getMachineScenesListAll`, (c) => {
    caller(c)
    return ok<MachineScene[]>(c, scenes)
  })
  .post(`${app}/companyMachine/update`, async (c) => {
    const who = caller(c, 'machine_edit')
    const body = await c.req.json<Partial<MachineEditInfo>>()
    // A field left out becomes '' here: the required ones then fail the check below, and an
    // optional one is stored empty, which clears its former value.
    const { machineName = '', addressDetail = '', addressId = '', machineExtCode = '', remark = '' } = body
    const cabinet = cabinetOf(who, body.machineId)
    const sceneType = sceneCodes.find((code) => code === body.sceneType)
    if (!machineName || !addressDetail || !sceneType) throw new Refusal(400, '货柜名称、详细地址和场景类型不能为空')
    if (machineName.length > 40 || addressDetail.length > 36 || machineExtCode.length > 50 || remark.length > 60)
      throw new Refusal(400, '内容超出长度限制')
    if (addressId && regionPath(addressId).length === 0) throw new Refusal(400, '地区不存在')
    // The extra right is needed only if the code differs, so a caller without it can still save
    // the rest by sending the code unchanged.
    if (machineExtCode !== cabinet.machineExtCode && !grants(who.permissions, 'machine_editMachineExtCode'))
      throw new Refusal(403, '没有权限')
    Object.assign(cabinet, { machineName, addressDetail, sceneType, machineExtCode, remark })
    // Number('') is 0, so an empty addressId is stored as undefined.
    cabinet.addressId = Number(addressId) || undefined
    return done(c)
  })
  .get(`${app}/merchantMachineGroup/getMachineGroupPageByMachineId/:machineId`, (c) => {
    const who = asMerchant(caller(c, 'machine_line_group'))
    const offered = groupsOffered(who, cabinetOf(who, c.req.param('machineId')))
    // A missing or blank groupName becomes '', which is part of every name, so all offered groups
    // are found.
    const found = offered.filter(({ groupName }) => groupName.includes(c.req.query('groupName')?.trim() ?? ''))
    return ok<PageResult<LineGroup>>(c, paged(found, c.req.query()))
  })
  .post(`${app}/merchantMachineGroup/saveGroupMachineByMachineId`, async (c) => {
    const who = asMerchant(caller(c, 'machine_line_group'))
    const { machineId, addGroupIds, delGroupIds } = await c.req.json<LineGroupChange>()
    const cabinet = cabinetOf(who, machineId)
    const offered = groupsOffered(who, cabinet).map(({ groupId }) => groupId)
    if (!addGroupIds.every((id) => offered.includes(id))) throw new Refusal(400, '线路分组不存在')
    // The Set drops duplicates, and deletion comes last, so an id in both lists ends up absent:
    // [1, 2] plus [2, 3] minus [3] gives [1, 2].
    cabinet.groupIds = [...new Set([...cabinet.groupIds, ...addGroupIds])].filter((id) => !delGroupIds.includes(id))
    return done(c)
  })
