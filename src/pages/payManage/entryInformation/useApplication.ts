/*
 * Holds one merchant application while it is edited in steps, with a form for each part of the
 * draft, the region lists and two server checks for values used before. Data runs in a ring: the
 * draft feeds the checks and regions, these feed facts, and the rules read facts when the forms
 * are checked. A step is submitted by first running its server check, then its form check. The
 * last loaded or saved draft is kept beside the live one, to tell unsaved edits and to restore
 * from when the merchant type changes.
 */
import { computed } from 'vue'
import {
  getPreCheckAliPayAccount,
  getPreCheckFiled,
  type MerchantType,
  saveApplySubMchInfo,
} from '@/api/onboarding/payManage'
import { settings } from '@/settings'
import { $showModal, dataOf } from '@/utils/feedback'
import { type Form, useForm } from '@/utils/form'
import { deepCopy } from '@/utils/lists'
import { applicationOf, type StepName } from './application'
import { isIdNumber } from './documents'
import { type Draft, draftOf } from './draft'
import { type FormQuery, locksOf } from './locks'
import { isStreetSettled } from './regions'
import { type Facts, rulesFor } from './rules'
import { usePreCheck } from './usePreCheck'
import { useRegions } from './useRegions'

type Forms = { [Part in keyof Draft]: Form<Draft[Part]> }

export type OpenApplication = ReturnType<typeof useApplication>

/**
 * The cast in byPart hides a gap: a part that Draft has but this list lacks would be undefined at
 * run time, without a type error.
 */
const PARTS = ['basic', 'licence', 'identity', 'manager', 'agent', 'settlement'] as const
const byPart = <Whole>(make: <Part extends keyof Draft>(part: Part) => unknown) =>
  Object.fromEntries(PARTS.map((part) => [part, make(part)])) as Whole

/** All that the steps share. It outlives them, so only the current one needs to be drawn. */
export function useApplication(loaded: Draft, query: Partial<FormQuery>) {
  const { payInfoId = '' } = query
  const locks = locksOf(query)
  const isWxRejected = query.wxApplymentStatus === 'FAIL'
  /** As it was last loaded or saved. */
  let saved = loaded

  // The rules get a function because facts is declared further down and depends on the draft built
  // from these forms. Reading facts here already would throw.
  const rules = rulesFor(() => facts.value)
  const forms = byPart<Forms>((part) => useForm(loaded[part], rules[part]))
  const draft = byPart<Draft>((part) => forms[part].values)
  // These are the forms' own value objects, taken once. The checks and facts read through them, so
  // a reset has to fill the same objects, not replace them.
  const { basic, identity, settlement } = draft
  const regions = useRegions(draft)

  const preCheck = (checkFiled: string) =>
    getPreCheckFiled({ payInfoId, subMerchantType: basic.subMerchantType, checkFiled })
  // The number is asked about only for a PERSON whose WeChat part is open and whose number is well
  // formed. In any other case the value is empty, so run() asks nothing and isUsed() is false.
  const numberCheck = usePreCheck(
    () => (!locks.wx && basic.subMerchantType === 'PERSON' && isIdNumber(identity.certNo) ? identity.certNo : ''),
    preCheck,
  )
  const accountCheck = usePreCheck(
    () => (locks.ali ? '' : settlement.aliPayAccount),
    (aliPayAccount) => getPreCheckAliPayAccount({ aliPayAccount, payInfoId }),
  )

  const facts = computed(
    (): Facts => ({
      merchantType: basic.subMerchantType,
      brandWord: settings.brandWord,
      isWxRejected,
      hasAgent: draft.manager.idHolderType === '2',
      // A locked row can't be mended, so a list that has changed since must not hold the form back.
      lacksStoreRegion: !locks.either && regions.store.path.length === 0,
      lacksStreet:
        !locks.either && !!regions.store.streetsOf && !isStreetSettled(regions.streets.data, basic.storeDistrictCode),
      lacksBankArea: !locks.wx && regions.bankPath.length === 0,
      isNumberUsed: numberCheck.isUsed(),
      isAccountUsed: accountCheck.isUsed(),
    }),
  )

  const setFormData = (from: Draft) => byPart((part) => forms[part].reset(from[part]))
  // Serialising is spared while no form reports a change. After that the contents decide, so a
  // field that was edited and put back doesn't count as unsaved.
  const isUnsaved = () => PARTS.some((part) => forms[part].isChanged) && JSON.stringify(draft) !== JSON.stringify(saved)
  const build = () => applicationOf(draft, payInfoId, settings.standingAttachmentIds)

  return {
    payInfoId,
    locks,
    isWxRejected,
    forms,
    draft,
    regions,
    preCheck,
    numberCheck,
    accountCheck,
    build,

    /** Every step starts anew; with the type that was saved, from what was saved. */
    async setSubMerchantType(subMerchantType: MerchantType) {
      if (subMerchantType === basic.subMerchantType) return
      if (isUnsaved())
        await $showModal({
          title: '提示',
          content: '更换开店主体将清空未保存的内容，如需保存请先点击临时保存按钮',
          confirmVal: '确认更换',
        })
      // With PERSON saved, choosing another type gives a draft that holds nothing but that type,
      // and choosing PERSON again brings the saved values back. The saved draft itself stays as it
      // is.
      setFormData(
        subMerchantType === saved.basic.subMerchantType ? saved : draftOf({ subMchInfo: { subMerchantType } }),
      )
    },

    /** True if the step is in order; otherwise it shows what isn't. */
    async submit(step: StepName) {
      // The answer must be in before the forms are checked, since the rules learn of it through
      // facts.
      if (step === 'identity') await numberCheck.run()
      if (step === 'settlement') await accountCheck.run()
      // Both forms are checked before either verdict is looked at. Joined by &&, a faulty manager
      // would keep the agent's faults from being shown.
      const verdicts = [forms[step].check(), step !== 'manager' || forms.agent.check()]
      if (verdicts.every(Boolean)) return true
      // A list that failed to load may be what holds the step back, so it is asked for again. The
      // step still fails at once, without waiting for the list.
      regions.loadFailedAgain()
      return false
    },

    async save() {
      // Copied before the request, so that what is typed while it runs still counts as unsaved. If
      // the saving throws, the older state remains the one to compare with.
      const sent = deepCopy(draft)
      dataOf(await saveApplySubMchInfo(build()))
      saved = sent
    },
  }
}
