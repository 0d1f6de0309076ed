/*
 * Runs a door's checks against the cabinet and keeps their findings in one reactive run, from
 * which results and reports are derived. Door events, replies to openings and timers all pass
 * through tellDoorTest, which replaces run.doorTest with what advance returns. The caller must
 * pass on the connection's events, since a lock test is refused until "connected" has been told.
 * Lamp settings are kept before the first change, so that they can be restored.
 */
import { computed, reactive, ref, watch } from 'vue'
import { getLightBrightness, getMaterialFunConfig, type LightingSettings } from '@/api/cabinets/lighting'
import {
  type DoorCheckStatus,
  getLightBoxBrightness,
  getMachineDeviceStatusInfo,
  openDoorAndVideo,
  setLightBoxBrightness,
  setLightBrightness,
} from '@/api/detection/detection'
import { getMachineCurrentTemperature, getTempInfoData } from '@/api/temperatures/temperature'
import { getCurrentDateTime } from '@/utils/dates'
import { doWithout, HandledError, UnknownOutcome } from '@/utils/errors'
import { confirmWrite, dataOf, dataOrNone, toast, toastSuccess } from '@/utils/feedback'
import { numberOrNone, toNumber } from '@/utils/format'
import { answered } from '@/utils/records'
import { type CheckChoice, type CheckKind, detectionListOf } from './checks'
import { advance, type DoorEvent, type OpeningCheck } from './doorTest'
import { isUnderWay, type Lamp, lampUseAfter, newRun } from './report'

const LAMPS = {
  brightness: { get: getLightBrightness, set: setLightBrightness },
  boxBrightness: { get: getLightBoxBrightness, set: setLightBoxBrightness },
}

/** A failed call has been told, and leaves its check without a pass. */
const orNothing = <T>(call: Promise<{ data?: T }>) => call.then(({ data }) => data, doWithout)

/** A line can die without a word. So this long before a door test's time is up, the cabinet is asked how its door stands. */
const LAST_LOOK = 5000

/** Runs the checks of one door, and gathers what they find. */
export function useSelfTest(door: DoorCheckStatus) {
  const target = { machineId: door.machineId, doorNum: door.doorNum }
  const detectionList = detectionListOf(door)
  const lamps: Lamp[] = door.lampLogoModeCode ? ['brightness', 'boxBrightness'] : ['brightness']
  const run = reactive(newRun())
  /** As they were before the test changed them. */
  const lampSettings = reactive<Partial<Record<Lamp, LightingSettings>>>({})
  /** The lamps that have been set, or may have been, and not restored since. */
  const changedLamps = reactive(new Set<Lamp>())
  const hasSchedule = (lamp: Lamp) => !!lampSettings[lamp]?.timeLampConfigList?.length
  /** Then this page holds the only copy of it. */
  const isScheduleOff = computed(() => [...changedLamps].some(hasSchedule))
  const hasLightingFailed = ref(false)
  // Assumed until the configuration says otherwise, so a lamp set before that still has its
  // settings read first.
  let mayHaveSchedules = true

  function tellDoorTest(event: DoorEvent, time = Date.now()) {
    run.doorTest = advance(run.doorTest, event, time)
  }

  /** Whether the door stands as its events say. */
  async function hasHeardAll() {
    const status = await orNothing(getMachineDeviceStatusInfo(target, true))
    // Read after the reply has come, so events that arrived during the request are included in the
    // comparison.
    const { doorStatus, lockStatus } = run.doorTest
    return status?.doorStatus === doorStatus && status?.lockStatus === lockStatus
  }

  // Runs again only when the deadline itself changes, such as when the door opens; other events
  // leave the timers running.
  watch(
    () => run.doorTest.deadline,
    (deadline, _, onCleanup) => {
      if (!deadline) return
      let isSure = false
      // With 31 s of patience this asks after 26 s, which leaves the reply 5 s to arrive before
      // the verdict.
      const look = setTimeout(async () => (isSure = await hasHeardAll()), deadline - LAST_LOOK - Date.now())
      const end = setTimeout(() => {
        // Dated just before the deadline so that advance notes the gap first. At the deadline
        // itself the test would already have expired as a failure of the door or lock; with the
        // gap it ends as interrupted.
        if (!isSure) tellDoorTest('missed', deadline - 1)
        // A timer may fire a little early, and a tick before the deadline would change nothing and
        // not be repeated. A late one keeps its real time, from which advance can tell that the
        // phone slept.
        tellDoorTest('tick', Math.max(deadline, Date.now()))
      }, deadline - Date.now())
      // Also runs when the test ends and the deadline is cleared, so no timer of an earlier
      // deadline can report into a later test.
      onCleanup(() => [look, end].forEach(clearTimeout))
    },
  )

  // One request serves network, lock and cameras, but only the kinds asked for are stored.
  async function checkDevices(kinds: CheckKind[]) {
    const status = dataOf(await getMachineDeviceStatusInfo(target))
    const obtainTime = getCurrentDateTime()
    if (kinds.includes('wifi')) {
      const { powerStatus, netStatus, signalValue, netSpeed, netWorkType, operator } = status
      const cards = { imsiList: status.imsiList ?? [], iccidList: status.iccidList ?? [] }
      run.network = { powerStatus, netStatus, signalValue, netSpeed, netWorkType, operator, ...cards, obtainTime }
    }
    if (kinds.includes('lock')) {
      run.lock = { doorStatus: status.doorStatus, lockStatus: status.lockStatus, obtainTime }
      tellDoorTest({ status })
    }
    if (kinds.includes('camera'))
      run.camera = { topCameraStatus: status.topCameraStatus, assCameraStatus: status.assCameraStatus, obtainTime }
  }

  async function checkTemperature() {
    const reply = await getTempInfoData(target).catch(doWithout)
    // Asked only if the first call brought data, so otherwise the status below stays false.
    const reading = reply?.data && (await orNothing(getMachineCurrentTemperature(target)))
    // The order of the spreads matters: status and the current reading must come after the reply's
    // data to override fields of the same name.
    run.temperature = {
      obtainTime: reply && getCurrentDateTime(),
      ...reply?.data,
      status: numberOrNone(reading?.currentTemp) !== undefined,
      ...(reading && { currentTemp: reading.currentTemp, recordTime: reading.recordTime }),
    }
  }

  async function keepLampSettings(lamp: Lamp) {
    // Setting a lamp switches its schedule off, so a second reading would find none to restore.
    lampSettings[lamp] ??= dataOrNone(await LAMPS[lamp].get(door.machineId)) ?? undefined
  }

  async function checkLighting() {
    const reply = await getMaterialFunConfig(door.machineId).catch(doWithout)
    const functions = reply?.data?.lampFunConfig
    // A reply without any data is not a failure here, but data without lampFunConfig is.
    hasLightingFailed.value = !reply || (!!reply.data && !functions)
    if (hasLightingFailed.value || reply?.code !== 200) {
      // Clears the time of an earlier success, so the started check is reported as NO.
      run.lighting.obtainTime = undefined
      return
    }
    const brightnessType = functions?.lightBrightness ? 'lightBrightness' : 'openOrClose'
    run.lighting = { brightnessType, obtainTime: getCurrentDateTime() }
    if (functions) mayHaveSchedules = !!functions.time
    if (functions?.time) await Promise.all(lamps.map(keepLampSettings))
  }

  async function start(choice: CheckChoice) {
    // A single lock or camera check isn't repeated once it has findings, whereas "all" reads
    // everything again.
    if ((choice === 'lock' || choice === 'camera') && isUnderWay(run, choice)) return
    const kinds = detectionList.filter((kind) => choice === 'all' || kind === choice)
    // Noted before any request, because temperature and lighting count as under way by this alone,
    // even if their calls fail.
    run.started = [...new Set([...run.started, ...kinds])]
    await Promise.all([
      kinds.some((kind) => ['wifi', 'lock', 'camera'].includes(kind)) && checkDevices(kinds),
      kinds.includes('temperature') && checkTemperature(),
      kinds.includes('brightness') && checkLighting(),
    ])
  }

  async function openDoor(check: OpeningCheck) {
    const question = { content: '远程开门有货损风险！请问要操作吗？', success: '开门成功' }
    const recordId = await confirmWrite(question, async () => {
      if (check === 'lock' && !run.doorTest.isConnected) {
        toast('正在重新连接货柜，请稍后再试')
        throw new HandledError('not connected')
      }
      if (check === 'camera') {
        // Without its state no picture would be awaited: the door would be opened in vain.
        await start(check)
        if (run.camera.topCameraStatus === 'ABNORMAL') {
          toast('未获取到摄像头画面')
          throw new HandledError('no picture to expect')
        }
      }
      // Must come before the request: the cabinet may report the unlocking before the reply
      // arrives. From here its events are queued with their times, and would otherwise be lost
      // when the new test starts with a fresh log.
      tellDoorTest({ opening: check })
      try {
        return answered(dataOf(await openDoorAndVideo(target)))
      } catch (error) {
        // Ends the queueing and replays what was heard onto the state before the opening, so an
        // earlier test goes on as if nobody had asked.
        tellDoorTest('notOpened')
        throw error
      }
    })
    run.openDoorRecordIds.push(recordId)
    // Starts the test or marks the opening as one for the cameras. The time allowed runs from this
    // moment, although the first log entry bears the time of the request.
    tellDoorTest('opened')
  }

  async function setLamp(lamp: Lamp, wish: number | 'restore') {
    // A schedule that can't be read couldn't be restored either, so the lamp is left as it is.
    if (mayHaveSchedules && !changedLamps.has(lamp)) await keepLampSettings(lamp)
    const saved = lampSettings[lamp]
    // Any brightness is sent with an empty timeList, which switches the schedule off; only a
    // restore sends the saved one back.
    const change =
      wish === 'restore'
        ? { brightness: toNumber(saved?.lampValue), timeList: saved?.timeLampConfigList ?? [] }
        : { brightness: wish, timeList: [] }
    try {
      dataOf(await LAMPS[lamp].set({ ...target, ...change }))
    } catch (error) {
      // Without a known outcome the lamp may have changed, so it is marked as needing a restore. A
      // failed restore keeps the mark it had, as the deletion below isn't reached.
      if (error instanceof UnknownOutcome && wish !== 'restore') changedLamps.add(lamp)
      throw error
    }
    if (wish === 'restore') changedLamps.delete(lamp)
    else changedLamps.add(lamp)
    // A restore counts as use too: going back to a brightness of 0 records that the lamp was off.
    run.lamps[lamp] = lampUseAfter(run.lamps[lamp], change.brightness)
    toastSuccess('设置成功')
  }

  // Being reactive, this unwraps the refs, so hasFailed and isScheduleOff read as plain booleans;
  // destructuring them would lose their updates.
  const lights = reactive({ lamps, hasFailed: hasLightingFailed, hasSchedule, isScheduleOff, set: setLamp })
  return { run, target, detectionList, lights, start, openDoor, tellDoorTest }
}
