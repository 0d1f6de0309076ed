/*
 * Applies a goods template to chosen doors, and lists or unlinks the doors that belong to one. The
 * link is held in the template's doors array as references to the door objects, so membership is
 * tested by identity. Applying resolves the template and all doors first, then treats each door on
 * its own; unlinking leaves the goods on sale.
 */
import type { ShelfDoor } from '../../../src/api/shelves/doorGoods'
import type { ApplyScope, TemplateApplyRequest, TemplateMachine } from '../../../src/api/templates/goodsTemplate'
import type { PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, ok, paged, Refusal } from '../../http'
import { matchesCabinet, visibleCabinets } from '../../records/cabinets'
import { dictionaries } from '../../records/dictionaries'
import { changeDoorGoods } from '../../records/ledger'
import { onShelf, putOnSale, requireSaleable, type Shelf } from '../../records/shelfRules'
import { clearedFor, offersOf, type Template, templateAsRead, templateOf, templatesOf } from '../../records/templates'

/**
 * A cabinet yields one result per door, and the objects are the live ones, so they can be compared
 * with a template's doors.
 */
const doorsMatching = (who: Caller, { machineName, machineCode, groupId }: Record<string, string>) =>
  visibleCabinets(who)
    .filter((cabinet) => matchesCabinet(cabinet, { machineName, groupId }))
    .filter((cabinet) => cabinet.machineCode.includes(machineCode?.trim().toUpperCase() ?? ''))
    .flatMap((cabinet) => cabinet.companyMachineStatusVOList.map((door): Shelf => ({ cabinet, door })))

const rowOf = ({ cabinet, door }: Shelf): TemplateMachine => ({
  machineId: cabinet.machineId,
  machineCode: cabinet.machineCode,
  machineName: cabinet.machineName,
  doorNum: door.doorNum,
  doorsNum: cabinet.companyMachineStatusVOList.indexOf(door) + 1,
  sceneName: dictionaries.machine_sence_type[cabinet.sceneType],
})

/** The door sells the template's goods and no others from now on, or it stays as it is. */
function apply(who: Caller, template: Template, shelf: Shelf, scope: ApplyScope) {
  const { door } = shelf
  // Offers are worked out while the door still has its old goods, because terms outside the scope
  // are kept from there. requireSaleable then runs before the first change, so its refusal leaves
  // the door untouched.
  const [cleared, offers] = [clearedFor(template, shelf), offersOf(template, door, scope)]
  requireSaleable(who.world, cleared, offers)
  const others = door.shelf.filter(({ goods }) => !onShelf(cleared.door, goods))
  changeDoorGoods(
    who,
    shelf,
    others.map(({ goods }) => ({ type: 'SOLD_OUT', skuId: goods.skuId })),
  )
  putOnSale(who, shelf, offers)
  if (scope.stockThreshold) door.skuThreshold = template.stockThreshold
  // The door is taken from every template, this one included, before it is added again. That keeps
  // it in one template at a time and prevents a duplicate when the same template is applied twice.
  for (const each of templatesOf(who.world)) each.doors = each.doors.filter((other) => other !== door)
  template.doors.push(door)
}

export const calls = area()
  .basePath(apiConfig.app)

  .get('/onsellTemplate/getOrganizationMachineInfo', (c) => {
    const rows = doorsMatching(caller(c), c.req.query())
      .filter(({ cabinet, door }) => cabinet.operaStatus !== 'NOT_ACTIVE' && door.operaStatus !== 'FACTORY')
      .map((shelf) => ({ ...rowOf(shelf), skuCount: shelf.door.shelf.length }))
    return ok<PageResult<TemplateMachine>>(c, paged(rows, c.req.query()))
  })

  .post('/onsellTemplate/applySkuTemplateToMachine', async (c) => {
    const who = caller(c)
    const request = await c.req.json<TemplateApplyRequest>()
    const template = templateAsRead(who, request)
    // Doors are resolved before the loop, so a refusal here stops the request before any door has
    // changed.
    const shelves = request.machineList.map((door) => doorOf(who, door))
    // Without this, an empty list would meet the test after the loop, 0 === 0, and throw
    // undefined.
    if (shelves.length === 0) throw new Refusal(400, '请选择货柜')
    // The job runs at once. It passes over a door that refuses, and is itself refused only if all of them do.
    const refusals: Refusal[] = []
    for (const shelf of shelves) {
      try {
        apply(who, template, shelf, request)
      } catch (error) {
        // Other errors end the job at once; doors already handled keep their new goods.
        if (!(error instanceof Refusal)) throw error
        refusals.push(error)
      }
    }
    // If one of three doors refuses, the call succeeds; if all three do, the caller sees the first
    // refusal.
    if (refusals.length === shelves.length) throw refusals[0]
    return done(c)
  })

  .get('/machineSkuTemplate/getMachineOnsellTemplatePage', (c) => {
    const [who, query] = [caller(c), c.req.query()]
    const { doors } = templateOf(who, query.templateId ?? '')
    // Only doors in cabinets visible to the caller are listed, even if the template holds more.
    const applied = doorsMatching(who, query).filter(({ door }) => doors.includes(door))
    return ok<PageResult<TemplateMachine>>(c, paged(applied.map(rowOf), query))
  })

  .post('/machineSkuTemplate/delMachineOnsellTemplate', async (c) => {
    const who = caller(c)
    const { templateId, machineInfoList } = await c.req.json<{ templateId: string; machineInfoList: ShelfDoor[] }>()
    const template = templateOf(who, templateId)
    const removed = machineInfoList.map((each) => doorOf(who, each).door)
    template.doors = template.doors.filter((door) => !removed.includes(door))
    return done(c)
  })
