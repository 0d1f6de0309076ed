import { checkStrategyNewV2 } from '@/api/strategies/strategy'
import {
  type ApplyScope,
  applyTemplateMachine,
  getTemplateDetail,
  type SkuTemplate,
  saveTemplateGoods,
  type TemplateMachine,
  type TemplateSkuChange,
} from '@/api/templates/goodsTemplate'
import { usePage } from '@/stack'
import { dataOf, withData } from '@/utils/feedback'
import { doorRef } from '../../doors'

export interface ConfigInfo extends Pick<SkuTemplate, 'templateId' | 'version' | 'modelType'> {
  /** Edits to be saved first. Without them the template is applied as it is. */
  submitArr?: TemplateSkuChange[]
}

/** The calls of an application, which may be tried any number of times. */
export function useApplication({ templateId, version, submitArr }: ConfigInfo) {
  const page = usePage('/pages/goodsTemplate/components/addMachine/addMachine')
  let unsaved = submitArr
  let knownVersion = version

  async function save(addSkuList: TemplateSkuChange[]) {
    // Also a save whose reply is lost may have raised it.
    knownVersion = undefined
    const reply = await saveTemplateGoods({ templateId, addSkuList })
    dataOf(reply)
    page.noteChange()
    return reply
  }

  return {
    /** Once only: a second time would undo the repairs made since. */
    async saveEdits() {
      if (!unsaved) return
      await save(unsaved)
      unsaved = undefined
      page.tell('saved')
    },

    saveRepairs: (repairs: TemplateSkuChange[]) => save(repairs).then(withData),

    /** Gives the check's result. Only with a success has the template been applied. */
    async checkAndApply(doors: TemplateMachine[], scope: ApplyScope) {
      knownVersion ??= dataOf(withData(await getTemplateDetail(templateId))).version
      const request = { ...scope, machineList: doors.map(doorRef), templateId, version: knownVersion }
      const result = dataOf(await checkStrategyNewV2({ ...request, changeType: 'TEMPLATE' }))
      if (result.success) dataOf(await applyTemplateMachine(request))
      return result
    },
  }
}
