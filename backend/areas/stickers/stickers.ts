/*
 * Lets a merchant replace the shopping code on a cabinet door and follow the review of the picture
 * sent in as proof. The original code is checked first, then the new one, and submitting repeats
 * these checks before it writes the new code to the door and adds a record. No job carries out the
 * review: a record without a fixed result is judged by its age each time it is read. The records
 * are kept per world, and the retired codes in them keep a code from being used twice.
 */
import { Hono } from 'hono'
import type {
  MaterialTransformForm,
  MaterialTransformRecord,
  NewSticker,
} from '../../../src/api/stickers/materialRenovation'
import { formatdate } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import { asMerchant } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, localUrl, ok, paged, Refusal } from '../../http'
import { cabinetsOf, seesAtCabinet } from '../../records/cabinets'
import { type CabinetDoor, visibleDoors } from '../../records/stock'
import { nextId, perWorld } from '../../world'
import { storedPath } from '../uploads/bucket'

const DAY = 86_400_000
/** How long after its submission a picture is passed. */
const REVIEW_TIME = 30_000

/**
 * A record holds this only when its result is fixed. The second field gives the stage that turned
 * the picture down.
 */
type Review = Pick<MaterialTransformRecord, 'transformStatus' | 'materialStatus'>

/**
 * Holds the cabinet and the door themselves and not copies of their fields, so later changes to
 * their names show in the list.
 */
interface Replacement extends CabinetDoor, Omit<MaterialTransformForm, 'verifyImageOssKey'> {
  materialTransformationRecordId: number
  merchantId: number
  nickName: string
  operator?: string
  time: number
  /** Below `/local`. */
  picturePath: string
  /** Without it, the picture is passed in due time. */
  review?: Review
}

/**
 * Takes the last 8 characters backwards: "A12345678" gives "WX87654321".
 */
const materialCodeOf = (shoppingCode: string) => `WX${[...shoppingCode.slice(-8)].reverse().join('')}`

/** By the end of a cabinet's code; each is for its last door. */
const seeds: Record<number, Review> = {
  1: { transformStatus: 'PASS' },
  3: { transformStatus: 'NOT_PASS', materialStatus: 'QMV_REJECT' },
  4: { transformStatus: 'NOT_PASS', materialStatus: 'AUDIT_NO_PASS' },
  5: { transformStatus: 'CANCEL' },
  7: { transformStatus: 'AUDITING' },
}

/**
 * Gives the cabinets named in seeds one earlier replacement each, with a fixed result that does
 * not change with time.
 */
const replacementsOf = perWorld('stickers', (world) =>
  cabinetsOf(world).flatMap((cabinet, index): Replacement[] => {
    const { machineId, merchantId, companyMachineStatusVOList: doors } = cabinet
    const [review, door] = [seeds[machineId % 1000], doors.at(-1)]
    // Cabinets without a seed, a door or a merchant get no record. The ids come from the position
    // among all cabinets, so they are unique but can have gaps.
    if (!review || !door || !merchantId) return []
    const wechatMaterialCode = materialCodeOf(door.qrcode)
    const submitted = { nickName: '陈远', operator: index % 2 ? undefined : '13705710021' }
    // The record is dated before the world began, by 7 days for ending 1 and by 1 day for ending
    // 7. The door already has the new code, and the original one is made up from it by changing
    // the last four characters.
    return [
      {
        ...submitted,
        materialTransformationRecordId: index + 1,
        cabinet,
        door,
        merchantId,
        time: world.createdAt - (8 - (machineId % 1000)) * DAY,
        originalShoppingCode: `${door.qrcode.slice(0, -4)}0001`,
        newShoppingCode: door.qrcode,
        wechatMaterialCode,
        picturePath: `/stickers/${wechatMaterialCode}`,
        review,
      },
    ]
  }),
)

/**
 * Tests the merchant kept in the record together with the cabinet, so the record's own merchant
 * counts and not just where the cabinet stands now.
 */
function visibleReplacements(who: Caller) {
  const sees = seesAtCabinet(who)
  return replacementsOf(who.world).filter(({ merchantId, cabinet }) => sees(merchantId, cabinet.machineId))
}

/**
 * Takes whatever the query or the form holds as an id. A missing one becomes NaN, which equals no
 * record, and is refused like an unknown one.
 */
function replacementOf(who: Caller, id: unknown) {
  const found = visibleReplacements(who).find((each) => each.materialTransformationRecordId === Number(id))
  if (!found) throw new Refusal(400, '改造记录不存在')
  return found
}

/**
 * A fixed result wins. Otherwise the age decides at the moment of reading: 29,999 ms after
 * submission the state is AUDITING, from 30,000 ms on it is PASS.
 */
const reviewOf = ({ review, time }: Replacement): Review =>
  review ?? { transformStatus: Date.now() - time < REVIEW_TIME ? 'AUDITING' : 'PASS' }

/**
 * Here doorNum is how many doors the cabinet has, and machineDoor tells which of them the record
 * is for.
 */
const rowOf = (replacement: Replacement): MaterialTransformRecord => ({
  materialTransformationRecordId: replacement.materialTransformationRecordId,
  machineName: replacement.cabinet.machineName,
  machineCode: replacement.cabinet.machineCode,
  doorNum: replacement.cabinet.doors,
  machineDoor: replacement.door.doorNum,
  transformStatus: reviewOf(replacement).transformStatus,
  nickName: replacement.nickName,
  operator: replacement.operator,
  createTime: formatdate(replacement.time),
})

/**
 * The query is cut off first, since it may contain slashes of its own: "shop/A12345678?from=a/b"
 * gives "A12345678". A bare code passes through unchanged.
 */
const codeIn = (scanned = '') => scanned.replace(/\?.*/, '').split('/').at(-1) ?? ''

/**
 * Searches just the doors the caller sees, so a code at someone else's cabinet is refused like one
 * that does not exist.
 */
function doorWith(who: Caller, shoppingCode: string) {
  if (!shoppingCode) throw new Refusal(400, '请先扫描原购物码')
  const target = visibleDoors(who).find(({ door }) => door.qrcode === shoppingCode)
  if (!target) throw new Refusal(400, '原购物码不属于您的货柜')
  return target
}

/** Any unused code will do, but its letter tells the door: "R" is for second doors alone. */
function checkNewSticker({ world }: Caller, { door }: CabinetDoor, shoppingCode: string) {
  // The eight digits or more also mean that the material code made from it is "WX" followed by
  // digits alone.
  if (!/^[A-Z]\d{8,}$/.test(shoppingCode)) throw new Refusal(400, '新购物码无效')
  // Looks through the whole world and not just the caller's cabinets, because a code may be on one
  // door only.
  const inUse = cabinetsOf(world).flatMap((cabinet) => cabinet.companyMachineStatusVOList.map(({ qrcode }) => qrcode))
  // A code that was replaced is no longer on a door, so the records are what keeps it from coming
  // back.
  const retired = replacementsOf(world).map(({ originalShoppingCode }) => originalShoppingCode)
  if ([...inUse, ...retired].includes(shoppingCode)) throw new Refusal(400, '该购物码已被使用')
  // Both sides must agree: "R12345678" is refused for a first door, and "A12345678" for a right
  // one.
  if (shoppingCode.startsWith('R') !== (door.doorNum === 'RIGHT_DOOR')) throw new Refusal(400, '新购物码与门体不匹配')
}

/**
 * Serves two cases: without an id it replaces the code on a door, with one it sends a new picture
 * for a record that was turned down.
 */
function submit(
  who: Caller,
  { materialTransformationRecordId: id, verifyImageOssKey, ...codes }: MaterialTransformForm,
) {
  const { nickName, mobile: operator } = who.account
  const submitted = { nickName, operator, time: Date.now(), picturePath: storedPath(verifyImageOssKey) }
  // Holds for both cases, before anything is written: the material code has to be the one that
  // follows from the new shopping code.
  if (codes.wechatMaterialCode !== materialCodeOf(codes.newShoppingCode)) throw new Refusal(400, '微信物料码不正确')
  if (id) {
    const rejected = replacementOf(who, id)
    if (reviewOf(rejected).transformStatus !== 'NOT_PASS') throw new Refusal(400, '当前状态不可重新提交')
    // Clearing the fixed result lets the age decide again, and the new time starts the 30 seconds
    // afresh. The codes of the form are left aside: the door got its new one at the first
    // submission.
    return void Object.assign(rejected, submitted, { review: undefined })
  }
  const target = doorWith(who, codes.originalShoppingCode)
  // The form may arrive without the two validation routes having been called, so their checks are
  // run again here.
  checkNewSticker(who, target, codes.newShoppingCode)
  // The door gets its code at once, without waiting for the review. From here on the original code
  // no longer finds the door, so this has to come after doorWith.
  target.door.qrcode = codes.newShoppingCode
  const all = replacementsOf(who.world)
  const materialTransformationRecordId = nextId(all.map((each) => each.materialTransformationRecordId))
  const merchantId = who.organization.organizationId
  // The target adds the cabinet and the door. No review is set, so the picture passes with time.
  all.push({ ...target, ...codes, ...submitted, materialTransformationRecordId, merchantId })
}

const merchant = (c: Parameters<typeof caller>[0]) => asMerchant(caller(c, 'material_renovation'))

export const calls = area()
  .basePath(`${apiConfig.app}/materialApplicationRecord`)

  .get('/queryMaterialTransformRecordList', (c) => {
    const { machineNameOrCode = '', transformStatus, ...query } = c.req.query()
    // visibleReplacements returns a new array, so sorting it does not reorder the stored records.
    // The state is filtered after rowOf, because it is known only once the row is made. The line
    // break between name and code keeps a search from matching across the two.
    const rows = visibleReplacements(merchant(c))
      .sort((a, b) => b.time - a.time)
      .map(rowOf)
      .filter((row) =>
        `${row.machineName}\n${row.machineCode}`.toUpperCase().includes(machineNameOrCode.trim().toUpperCase()),
      )
      .filter((row) => !transformStatus || row.transformStatus === transformStatus)
    return ok<PageResult<MaterialTransformRecord>>(c, paged(rows, query))
  })

  .get('/queryMaterialTransformDetail', (c) => {
    const replacement = replacementOf(merchant(c), c.req.query('recordId'))
    const { door, originalShoppingCode, newShoppingCode, wechatMaterialCode, picturePath } = replacement
    // reviewOf adds the stage of a refusal, which the rows of the list leave out.
    return ok<MaterialTransformRecord>(c, {
      ...rowOf(replacement),
      ...reviewOf(replacement),
      gravity: door.gravity,
      nfcType: door.nfc,
      faceType: door.faceModeType,
      originalShoppingCode,
      newShoppingCode,
      wechatMaterialCode,
      verifyImageUrl: localUrl(c, picturePath),
    })
  })

  .post('/validateOriginalShoppingCode', async (c) => {
    const who = merchant(c)
    const { shoppingCodeUrl } = await c.req.json<{ shoppingCodeUrl: string }>()
    // Returns the bare code without the rest of the scanned address. This is the form that the
    // next two requests compare with the door.
    return ok<string>(c, doorWith(who, codeIn(shoppingCodeUrl)).door.qrcode)
  })

  .post('/validateNewShoppingCode', async (c) => {
    const who = merchant(c)
    const body = await c.req.json<{ shoppingCodeUrl: string; originalShoppingCode: string }>()
    const shoppingCode = codeIn(body.shoppingCodeUrl)
    // The original code is looked up first, so a missing or foreign one is reported before any
    // fault in the new code. The door found also decides which letter the new code may have.
    checkNewSticker(who, doorWith(who, body.originalShoppingCode), shoppingCode)
    return ok<NewSticker>(c, { shoppingCode, materialCode: materialCodeOf(shoppingCode) })
  })

  .post('/submitMaterialTransform', async (c) => {
    submit(merchant(c), await c.req.json<MaterialTransformForm>())
    return ok<boolean>(c, true)
  })

/** The screenshots of the seeded records. */
export const standIn = new Hono().get('/stickers/:materialCode{WX\\d+}', (c) =>
  c.body(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" font-family="sans-serif" text-anchor="middle">
  <rect width="200" height="200" fill="#eef7f1"/><circle cx="100" cy="70" r="28" fill="#07c160"/>
  <path d="M87 70l10 10 17-19" fill="none" stroke="#fff" stroke-width="6"/>
  <text x="100" y="132" font-size="18">物料已提交</text><text x="100" y="160" font-size="14">${c.req.param('materialCode')}</text>
</svg>`,
    200,
    { 'Content-Type': 'image/svg+xml; charset=utf-8' },
  ),
)
