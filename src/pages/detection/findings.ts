/*
 * Turns the raw statuses of a cabinet into verdicts and advice for the user. The functions are
 * pure and independent of each other. An empty advice means that there is nothing to suggest.
 */
import type { CameraStatus, LockStatus, NetworkStatus } from '@/api/detection/detection'
import { toNumber } from '@/utils/format'
import type { Tone } from '@/utils/statusTexts'

// What a cabinet's state means, and what to do about it.

const POWER_ADVICE = [
  '1、确认设备后面的 220V 电源线是否插好，插好的情况下确认插座是否正常供电，若都正常进行下一步排查',
  '2、确认设备内部两侧的LED 灯和顶部的电源适配器，确认后联系技术支持根据对应情况做进一步判定处理',
]
const NETWORK_ADVICE =
  '设备正常在线但无网络或网络延迟很大，这种不影响设备正常开关门购物，但会影响订单的结算速度，可以先确认设备顶部的天线是否正常立在设备顶部，需要保证天线正常放置，天线放置无问题的情况下，可以了解点位另外两个运营商哪个信号好，然后联系技术支持寄卡更换'

/**
 * Serves both as the lowest bar step and as the limit below which a signal counts as weak.
 */
const NO_SIGNAL = -120
/** A bar for each of these that the signal is above. */
const BAR_STEPS = [NO_SIGNAL, -110, -105, -97]
/**
 * Indexed by the number of bars, so it needs one entry more than BAR_STEPS.
 */
const BAR_TONES: Tone[] = ['info', 'danger', 'warning', 'primary', 'success']

export function judgeNetwork({ powerStatus, netStatus, signalValue }: NetworkStatus) {
  const [isPowered, isOnline] = [powerStatus === 'POWERED', netStatus === 'ONLINE']
  // 0 is what a cabinet sends that has measured nothing.
  const signal = toNumber(signalValue)
  // A signal of -100 is above -120, -110 and -105 but not -97, which makes 3 bars. Without the
  // check for 0, an unmeasured signal would be above all four steps and show full bars.
  const bars = signal ? BAR_STEPS.filter((step) => signal > step).length : 0
  // At exactly -120 there are no bars, yet a powered cabinet gets no network advice, while one
  // without power does. A signal of 0 is weak only with power.
  const isWeak = isPowered ? !signal || signal < NO_SIGNAL : signal <= NO_SIGNAL
  return {
    isGood: isPowered && isOnline && bars > 0,
    bars,
    barTone: BAR_TONES[bars],
    advice: [...(isPowered ? [] : POWER_ADVICE), ...(!isOnline || isWeak ? [NETWORK_ADVICE] : [])].join('\n'),
  }
}

export function lockAdvice({ doorStatus, lockStatus }: LockStatus) {
  if (doorStatus === 'LOCKED' && lockStatus === 'OPENED')
    return [
      '1、可以通过远程重启设备尝试恢复，重启设备后等 1-2 分钟，恢复到门关锁关则解决，若还是门关锁开，执行下一步',
      '2、设备门关好后，需要确认门锁间距是否过大，间距在一手指宽（1cm），间距过大会影响落锁，若间距过大可拍柜体正面照片，找技术支持确认报修',
      '3、现场确认门体是否关到位，可以先把门关到位看能否正常落锁，正常落锁后可以确认，门体回弹是否正常，回弹有问题联系技术支持处理',
    ].join('\n')
  // From here on the door is open; a shut door with a closed lock and an unknown door both get no
  // advice.
  if (doorStatus !== 'OPENED') return ''
  if (lockStatus === 'LOCKED')
    return '现场确认是门打开锁落下的情况，可以通过远程开门（设备现场有人）尝试先把锁打开，打开后在把门关上'
  return lockStatus === 'OPENED' ? '需要现场确认是否正常关门' : ''
}

export function lockText({ doorStatus, lockStatus }: LockStatus) {
  // One known status is enough for a text; only when neither is known does it say so.
  if ([doorStatus, lockStatus].every((status) => !status || status === 'UN_KNOW')) return '未知'
  return (doorStatus === 'OPENED' ? '门开' : '门关') + (lockStatus === 'OPENED' ? '锁开' : '锁关')
}

export function cameraAdvice({ topCameraStatus, assCameraStatus }: CameraStatus) {
  // The main camera decides first, as its failure stops sales, while a failed second camera alone
  // costs only the extra video.
  if (topCameraStatus === 'ABNORMAL')
    return assCameraStatus === 'ABNORMAL'
      ? '双摄异常，无法正常运营，可以尝试远程重启设备，若不行联系技术支持处理'
      : '设备无法运营，消费者无法开门购物，可以查看下设备顶部的主辅摄像头是不是一样大小的，是一样的了，可以通过插拔或对换主副摄像头的网线和电源线尝试恢复，若不行联系技术支持'
  return assCameraStatus === 'ABNORMAL'
    ? '设备可以正常运营，不影响设备开关门购物，但无法录制辅助视频，可以查看下设备顶部的主辅摄像头是不是一样大小的，是一样的了，可以通过插拔或对换主副摄像头的网线和电源线尝试恢复'
    : ''
}
