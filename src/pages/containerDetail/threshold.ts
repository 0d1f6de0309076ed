/** The Alipay admission thresholds, lowest first. */
export const thresholds = [
  { code: 1, mark: '低门槛', name: '低门槛、高准入', estimate: '大于30天待支付订单率：0.1%以内' },
  { code: 2, mark: '中门槛', name: '中门槛', estimate: '相比低门槛资损降幅20%-30%' },
  { code: 3, mark: '高门槛', name: '高门槛、低准入', estimate: '相比低门槛资损降幅40%-50%' },
] as const

export const thresholdOf = (code?: number) => thresholds.find((each) => each.code === code) ?? thresholds[0]

/** Lowering the threshold lets in consumers who are less likely to pay, so the question says so. */
export const thresholdQuestion = (stored: number | undefined, chosen: number) =>
  chosen < thresholdOf(stored).code
    ? `设置为${thresholdOf(chosen).name}，可能会增加资损。确定要操作么？`
    : '确定要操作么？'
