// What a reminder by text message says and costs.

const INTERVAL = '同笔未支付订单，每间隔2小时能发一次催缴短信；'
const RETRIES = '针对微信、支付宝未成功扣款的订单(非补扣)，支付宝/微信后台会持续发起扣款，直到扣款成功为止。'

const partner = {
  template:
    '【Kelvara智能柜】您于{时间}消费的智能柜订单尚未支付，为避免影响您后续购物，请尽快完成支付。付款链接{链接}，客服电话{电话}。如已支付请忽略！',
  notes: [
    '短信收费标准: 0.05元/条（按运营商收费规则，70个字数含以内，按1条短信计费；超出70个字为长短信，按照67个字数记为1条短信费用）；',
    '整条短信内容预计收费为两条短信（0.05*2）元；',
    '每笔未支付订单，平台会在3天后免费发送一次短信进行催缴；',
    INTERVAL,
    RETRIES,
  ],
}

const usual = {
  // biome-ignore lint/suspicious/noTemplateCurlyInString: the platform fills it in, and the merchant sees it unfilled
  template: '【Vornix】您的智能柜订单存在进行中订单，请及时处理，您可登录${type}搜索“Tivoro”小程序查看订单。',
  notes: [
    '短信收费标准: 0.05元/条；',
    '不在合约内的未支付订单（需消费者手动支付的订单），平台会免费发送一次短信进行催缴；',
    INTERVAL,
    RETRIES,
  ],
}

export const messageTerms = (isPartner: boolean) => (isPartner ? partner : usual)
