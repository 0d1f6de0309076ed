/*
 * Builds the form's validation rules, grouped like the parts of the draft. A rule gets its field's
 * value and the values of its own part; anything from elsewhere comes through `facts`. A rule
 * answers with a text to show or with something falsy, and a field's rules stand in the order in
 * which their complaints matter.
 */
import type { MerchantType } from '@/api/onboarding/payManage'
import { phoneReg } from '@/utils/patterns'
import { matches, type Rules, required, when } from '@/utils/rules'
import { isIdCard, isIdNumber, kindWord, LONG_TERM } from './documents'
import type { Draft, Paper } from './draft'

/** What the rules of one step need to know beyond its own values. */
export interface Facts {
  merchantType: MerchantType | ''
  /**
   * May be empty, and then no alias is refused for it.
   */
  brandWord: string
  /**
   * Makes the supplementary statement on the licence step compulsory.
   */
  isWxRejected: boolean
  /**
   * While this is false, the agent's fields and the letter raise no complaint, even when empty.
   */
  hasAgent: boolean
  lacksStoreRegion: boolean
  lacksStreet: boolean
  lacksBankArea: boolean
  /** The back end has said so of the number, of the account, that stands in the field. */
  isNumberUsed: boolean
  isAccountUsed: boolean
}

/**
 * The reverse side is mentioned only once the front is there, so one complaint shows at a time.
 */
const photosRule = (kind: string, { front, reverse }: Paper['photos']) =>
  required(`请上传${kind}正面照片`)(front) || required(`请上传${kind}反面照片`)(reverse)

/**
 * The legal person's rule passes the merchant type, so a person's number is checked as an identity
 * card's whatever `certType` says. The agent's rule leaves it out and goes by `certType` alone.
 */
const numberRule = ({ certType, certNo }: Paper, type?: MerchantType | '') =>
  isIdCard(certType, type) && !isIdNumber(certNo) && '请输入正确的身份证号码'

/**
 * Takes a function rather than the facts themselves: the rules are built once, yet call it at each
 * check and so see the current state.
 */
export function rulesFor(facts: () => Facts): { [Part in keyof Draft]: Rules<Draft[Part]> } {
  const isPerson = () => facts().merchantType === 'PERSON'
  const hasAgent = () => facts().hasAgent
  const legalKind = ({ certType }: Paper) => kindWord(certType, facts().merchantType)
  // The first test is needed because every text includes the empty text, so an empty brand word
  // would refuse every alias.
  const hasBrandWord = (alias: string) => !!facts().brandWord && alias.includes(facts().brandWord)

  return {
    basic: {
      subMerchantType: [required('请选择开店主体')],
      contactMobile: [required('请输入手机号码'), matches(phoneReg, '手机号码不正确')],
      adminEmail: [when(() => !isPerson(), required('请输入邮箱'))],
      mchNameAlias: [
        required('请输入店铺简称'),
        (alias) => hasBrandWord(alias) && `不允许输入“${facts().brandWord}”描述`,
        (alias) =>
          facts().merchantType !== 'COMPANY' && /公司|企业/.test(alias) && '不允许输入“有限公司”“公司”“企业”等描述',
      ],
      storeCityCode: [() => facts().lacksStoreRegion && '请选择省市区'],
      storeDistrictCode: [() => facts().lacksStreet && '请选择乡镇/街道'],
      storeAddress: [required('请输入详细地址')],
    },
    licence: {
      photo: [required('请上传营业执照照片')],
      bussCertNo: [required('请输入营业执照注册号/统一社会信用代码')],
      mchName: [required('请输入营业执照上的商户名称')],
      bussCertValid: [required('请输入营业执照上的经营者/法人代表姓名')],
      businessAdditionDesc: [when(() => facts().isWxRejected, required('请填写补充声明'))],
    },
    identity: {
      photos: [(photos, paper) => photosRule(legalKind(paper), photos)],
      name: [when(isPerson, required('请输入身份证姓名'))],
      certNo: [
        required('请输入身份证号码'),
        (_, paper) => numberRule(paper, facts().merchantType),
        () => isPerson() && facts().isNumberUsed && '此身份信息已使用，请勿重复提交',
      ],
      validBegin: [required('请选择有效期开始时间')],
      validEnd: [required('请选择有效期结束时间')],
    },
    manager: { letter: [when(hasAgent, required('请上传说明函'))] },
    agent: {
      photos: [(photos, { certType }) => hasAgent() && photosRule(kindWord(certType), photos)],
      name: [(name, { certType }) => hasAgent() && required(`请输入${kindWord(certType)}姓名`)(name)],
      certNo: [
        (certNo, { certType }) => hasAgent() && required(`${kindWord(certType)}号码不能为空`)(certNo),
        (_, paper) => hasAgent() && numberRule(paper),
      ],
      validBegin: [when(({ validEnd }) => hasAgent() && validEnd !== LONG_TERM, required('请选择有效期开始时间'))],
      validEnd: [when(hasAgent, required('请选择有效期结束时间'))],
    },
    settlement: {
      aliPayAccount: [required('请输入支付宝账户'), () => facts().isAccountUsed && '此支付宝账户已使用，请勿重复提交'],
      bankAliasName: [required('请选择开户银行')],
      bankBranchName: [when(({ needsBranch }) => needsBranch, required('请输入开户银行支行'))],
      bankCode: [() => facts().lacksBankArea && '请选择开户银行所在地区'],
      accountNo: [required('请输入银行账号')],
    },
  }
}
