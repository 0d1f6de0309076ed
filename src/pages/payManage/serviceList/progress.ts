/*
 * Turns the status codes of a row into three steps for Alipay and three for WeChat Pay. Each
 * status is first mapped to a standing, which is one position with its state, text and button. The
 * standing is then spread over the channel's titles, so no status has to describe the steps around
 * it.
 */
import type { PayInfo } from '@/api/onboarding/payManage'
import type { Maybe } from '@/utils/records'

export type StepAction = 'aliReason' | 'aliGuide' | 'register' | 'wxReason' | 'wxSign' | 'wxVerify' | 'payScore'

interface ProgressStep {
  title: string
  stepStatus: 'wait' | 'process' | 'success' | 'fail'
  text?: string
  button?: { text: string; action: StepAction }
}

/** Where a channel stands: at this step, from 0, with those before it done and those after it waiting. */
type Standing = Omit<ProgressStep, 'title'> & { at: number }

/** Each step's title, and what it reads once it is done. */
type Steps = [title: string, doneText: string][]

const ALIPAY_STEPS: Steps = [
  ['资料审核', '审核通过'],
  ['支付宝签约', '已签约'],
  ['支付宝登记', '登记成功'],
]
const WECHAT_STEPS: Steps = [
  ['资料审核', '审核通过'],
  ['微信签约', '已签约'],
  ['开通支付分', '绑定成功'],
]

/**
 * Also the answer for a missing or unknown status, through the default branches.
 */
const IN_REVIEW: Standing = { at: 0, stepStatus: 'process', text: '资料审核中，预计5分钟左右' }
/**
 * Position 3 lies past the last index, 2, so all three steps count as done and this state is never
 * drawn itself.
 */
const FINISHED: Standing = { at: 3, stepStatus: 'success' }

const reason = (action: StepAction) => ({ text: '查看原因', action })
const failed = (at: number, button: Standing['button']): Standing => ({
  at,
  stepStatus: 'fail',
  text: '未通过',
  button,
})
const signing = (text: string, button: string, action: StepAction): Standing => ({
  at: 1,
  stepStatus: 'process',
  text,
  button: { text: button, action },
})

function atAlipay(status: Maybe<string>): Standing {
  switch (status) {
    case 'FAIL':
      return failed(0, reason('aliReason'))
    case 'WAIT_SIGN':
      return signing('待签约', '查看签约方法', 'aliGuide')
    // Signed but not yet registered: the first two steps are done and the third waits without a
    // button.
    case 'SIGNED':
      return { at: 2, stepStatus: 'wait' }
    case 'ALI_AV_FRANCHISEE_SIGN_FAIL':
      return failed(2, { text: '立即重新登记', action: 'register' })
    case 'ALI_AV_FRANCHISEE_SIGNED':
      return FINISHED
    default:
      return IN_REVIEW
  }
}

/**
 * Anything but the three known values, null included, counts as a failed binding with a reason to
 * look up.
 */
function atPayScore(binding: Maybe<string>): Standing {
  if (binding === 'APPROVED') return FINISHED
  if (binding === 'UNAPPROVE' || binding === 'PROCESSING') return { at: 2, stepStatus: 'process', text: '绑定中' }
  // The text comes after the spread, so it replaces the general one from failed().
  return { ...failed(2, reason('payScore')), text: '绑定失败' }
}

function atWeChat({ wxApplymentStatus, wxPayScoreBindStatus }: PayInfo): Standing {
  switch (wxApplymentStatus) {
    case 'FAIL':
      return failed(0, reason('wxReason'))
    case 'WAIT_SIGN':
      return signing('待签约', '立即进行微信签约', 'wxSign')
    case 'NEED_VALID':
      return signing('待验证', '立即进行微信验证', 'wxVerify')
    case 'AUDITING':
      return signing('管理员绑定', '立即进行管理员绑定', 'wxSign')
    case 'SIGNED':
      return atPayScore(wxPayScoreBindStatus)
    case 'WX_BRANCH_APPLY_SUCCESS': {
      // WeChat Pay says that it is done; a binding that says otherwise keeps its mark and its reason.
      const binding = atPayScore(wxPayScoreBindStatus)
      // With REJECTED the third step keeps its fail state and button but reads as bound. With
      // PROCESSING or APPROVED the channel is simply finished.
      return binding.stepStatus === 'fail' ? { ...binding, text: '绑定成功' } : FINISHED
    }
    default:
      return IN_REVIEW
  }
}

/**
 * For WAIT_SIGN the position is 1: step 0 is done with its done text, step 1 takes the standing's
 * state, text and button, and step 2 waits with its title alone.
 */
const stepsOf = (steps: Steps, { at, ...current }: Standing) =>
  steps.map(([title, text], index): ProgressStep => {
    if (index === at) return { title, ...current }
    return index < at ? { title, stepStatus: 'success', text } : { title, stepStatus: 'wait' }
  })

/** Alipay, then WeChat Pay. Once the onboarding has finished they have no steps. */
export function progressOf(row: PayInfo) {
  // The merchant numbers may be a string, a list or missing. Wrapping and flattening brings these
  // to one list, in which an empty list or null yields nothing.
  const enterSuccess = row.emplaceStatus === 'EMPLACE_SUCCESS' || [row.mchIds].flat().some(Boolean)
  return [
    {
      way: 'alipay',
      name: '支付宝',
      merchantId: row.aliAppId,
      steps: enterSuccess ? [] : stepsOf(ALIPAY_STEPS, atAlipay(row.aliApplymentStatus)),
    },
    {
      way: 'wxpay',
      name: '微信支付',
      merchantId: row.wxMchId,
      steps: enterSuccess ? [] : stepsOf(WECHAT_STEPS, atWeChat(row)),
    },
  ]
}
