/*
 * Reads and writes the settings of a single door. A read combines fixed defaults, the photo
 * choices of the organization and, on top, whatever has been set at the door itself. A write is
 * checked setting by setting, against the caller's rights, the allowed values and what configOf
 * leaves open to the merchant. It is stored in one step at the end, so a single bad value leaves
 * the door as it was.
 */
import type { DoorConfig, DoorRef, DoorSettings } from '../../../src/api/cabinets/cabinet'
import type { PermissionKey } from '../../../src/utils/permissionTable'
import { asMerchant, cabinetOf, doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, ok, Refusal } from '../../http'
import type { Cabinet, Door } from '../../records/cabinets'
import { operationOf } from '../../records/organizations'
import type { World } from '../../world'

const { app } = apiConfig

type Setting = Exclude<keyof DoorSettings, 'inventoryTallyType'>

const isSwitch = (value: unknown) => typeof value === 'boolean'
/**
 * Both bounds are included. Number.isInteger converts nothing, so the text '50' fails just as 50.5
 * and null do.
 */
const isBetween = (min: number, max: number) => (value: unknown) =>
  Number.isInteger(value) && Number(value) >= min && Number(value) <= max

/**
 * Pairs each setting with the right its change needs and the test its value must pass. The Record
 * type demands an entry for every Setting, so one added to DoorSettings won't compile until it has
 * a rule here.
 */
const rules: Record<Setting, [right: PermissionKey, isValid: (value: unknown) => boolean]> = {
  unFriendLock: ['machine_auto_lock', isSwitch],
  tallyPhoto: ['machine_take_photo', isSwitch],
  inventoryPhoto: ['machine_take_photo', isSwitch],
  inventoryBeforePhoto: ['machine_take_photo', isSwitch],
  advertisingVolume: ['machine_set_volume', isBetween(0, 100)],
  promptVolume: ['machine_set_volume', isBetween(0, 100)],
  warningVolume: ['machine_set_volume', isBetween(0, 100)],
  sesameRiskAssessment: ['machine_risk_assessment', isBetween(1, 3)],
}

/** What has been set at each door itself. */
const changed = new WeakMap<Door, DoorSettings>()

/** Photos are due as the merchant has chosen, and after refilling its first cabinet; each second is tallied in one pass. */
export function settingsAt(
  world: World,
  { machineId, machineType, organizationId }: Cabinet,
  door: Door,
): DoorSettings {
  const { tallyPhoto, inventoryPhoto, inventoryBeforePhoto } = operationOf(world, organizationId).settings
  // The door's own values are spread last and so win, even if they are false or 0. The advertising
  // and warning volumes are null unless machineType is 1.
  return {
    unFriendLock: false,
    tallyPhoto: tallyPhoto || machineId % 1000 === 1,
    inventoryPhoto,
    inventoryBeforePhoto,
    inventoryTallyType: machineId % 2 ? 1 : 2,
    advertisingVolume: machineType === 1 ? 40 : null,
    promptVolume: 60,
    warningVolume: machineType === 1 ? 80 : null,
    sesameRiskAssessment: 2,
    ...changed.get(door),
  }
}

/** Each fifth cabinet leaves the merchant only the prompt volume. */
function configOf(who: Caller, target: DoorRef): DoorConfig {
  const { cabinet, door } = doorOf(who, target)
  const free = cabinet.machineId % 5 !== 0
  return {
    machineConfigVO: {
      unFriendLock: free,
      tallyPhoto: free,
      inventoryPhoto: free,
      advertisingVolume: free,
      promptVolume: true,
      warningVolume: free,
    },
    machineConfigValueVO: settingsAt(who.world, cabinet, door),
  }
}

export const calls = area()
  .get(`${app}/companyMachineConfig/getServiceId/:machineId`, (c) => {
    const { machineId, companyMachineStatusVOList: doors } = cabinetOf(caller(c), c.req.param('machineId'))
    // One door with faceModeType ALI is enough for the whole cabinet: 1211001 then gives
    // SV1211001.
    return ok<string | null>(c, doors.some((door) => door.faceModeType === 'ALI') ? `SV${machineId}` : null)
  })
  .get(`${app}/companyMachineConfig/getMachineConfigNew/:machineId/:doorNum`, (c) =>
    ok<DoorConfig>(c, configOf(caller(c), c.req.param())),
  )
  .post(`${app}/companyMachineConfig/setMachineConfig`, async (c) => {
    const body = await c.req.json<DoorRef & DoorSettings>()
    const config = configOf(caller(c), body)
    const values = config.machineConfigValueVO ?? {}
    const mayChange: Partial<Record<Setting, boolean | null>> = config.machineConfigVO ?? {}
    // Goes by the names in rules, not by the keys of the body, so machineId, doorNum and unknown
    // fields never reach the store. A setting sent as null counts as sent, and then fails its
    // test.
    const sent = (Object.keys(rules) as Setting[]).filter((name) => name in body)
    for (const name of sent) {
      const [right, isValid] = rules[name]
      // Asked for per setting, so a caller needs only the rights for what was actually sent.
      const who = caller(c, right)
      if (name === 'sesameRiskAssessment') asMerchant(who)
      if (!isValid(body[name])) throw new Refusal(400, '配置值不正确')
      // A closed setting may still be sent along with its present value, so a caller can return
      // everything it has read. The test is for false alone because inventoryBeforePhoto and
      // sesameRiskAssessment have no entry in machineConfigVO, and undefined must not block them.
      if (mayChange[name] === false && body[name] !== values[name]) throw new Refusal(400, '未开启配置权限')
    }
    const { door } = doorOf(caller(c), body)
    // Merged over the earlier changes, so settings that weren't sent keep their values.
    changed.set(door, { ...changed.get(door), ...Object.fromEntries(sent.map((name) => [name, body[name]])) })
    return done(c)
  })
