/*
 * Turns print records into ESC/POS receipts, one for each record, ready to be sent in order. Each
 * has a large centred title, a head in smaller type, and a section for every list of goods or
 * doors that isn't empty. The builder works out columns from the size in force, so sizes are set
 * before the text that they apply to.
 */
import type { PrintedDoor, PrintedGoods, PrintRecord } from '@/api/stock/pickingList'
import { doorSuffix } from '@/utils/cabinetCode'
import { datePart, getCurrentDateTime } from '@/utils/dates'
import { toNumber } from '@/utils/format'
import type { Maybe } from '@/utils/records'
import { EscPosReceiptBuilder } from './EscPosReceiptBuilder'

export interface PrintChoice {
  /** One receipt for all lists, or one for each. */
  printType: 'collectPrinter' | 'alonePrinter'
  /** In columns: 80 mm or 58 mm. */
  printerWidth: 48 | 32
}

/** A line break in a name would break the columns. */
const shown = (text: Maybe<string>) => text?.replace(/[\r\n]+/g, ' ') || '-'

/**
 * A door without a name goes by its code, and by "-" if that is missing too.
 */
const nameOf = (door: PrintedDoor) => shown(door.machineName || door.machineCode) + doorSuffix(door, '-')

const goodsRows = (goods: Maybe<PrintedGoods[]>) =>
  goods?.map(({ skuName, verificationTotal }) => [shown(skuName), `*${toNumber(verificationTotal)}`] as const)

function buildReceiptBuffer(record: PrintRecord, { printType, printerWidth }: PrintChoice, isLast: boolean) {
  const isSummary = printType === 'collectPrinter'
  const time = getCurrentDateTime()
  // The title is magnified three or two times and the rest one less. So the body has 24 columns on
  // 80 mm paper (48 / 2) and 32 on 58 mm (32 / 1).
  const [titleSize, lineSpacing] = printerWidth === 48 ? [3, 68] : [2, 30]
  const title = isSummary ? `${datePart(time)}汇总备货单` : `${nameOf(record)}备货单`
  // The name line doesn't fall back to the code, which has its own line below; only the title
  // does.
  const cabinet = [`货柜名称：${record.machineName ? nameOf(record) : '-'}`, `货柜编码：${shown(record.machineCode)}`]
  const head = [...(isSummary ? [] : cabinet), `打印人：${shown(record.operaUserName)}`, `打印时间：${time}`]

  // The reset has to come first, as it drops whatever the builder holds.
  const receipt = new EscPosReceiptBuilder(printerWidth)
    .reset()
    .setFontSize(titleSize, titleSize)
    .setAlign(1)
    .setLineSpacing(lineSpacing)
    .addText(`${title}\n`)
    .setFontSize(titleSize - 1, titleSize - 1)
    .setAlign(0)
    .addText(`\n${head.join('\n')}\n`)

  function addSection(name: string, headings: [string, string], rows?: (readonly [string, string])[]) {
    // Without rows, neither the divider nor the heading is printed.
    if (!rows?.length) return
    receipt
      .addText('\n')
      .addTitleDivider(isSummary ? `汇总${name}` : name)
      .addTableData('序号', ...headings)
    for (const [index, row] of rows.entries()) receipt.addTableData(index + 1, ...row)
  }
  addSection('补货商品', ['商品名称', '数量'], goodsRows(record.replenishmentSkuList))
  addSection('撤货商品', ['商品名称', '数量'], goodsRows(record.removeSkuList))
  // Doors have no count, so a blank fills the third column that the table expects.
  addSection(
    '货柜',
    ['货柜名称', ' '],
    record.machineList?.map((door) => [nameOf(door), ' ']),
  )
  return receipt.getBuffer(!isLast)
}

/** The receipts of one run hang together: only the last is cut off whole. */
export const buildReceipts = (records: PrintRecord[], choice: PrintChoice) =>
  records.map((record, index) => buildReceiptBuffer(record, choice, index === records.length - 1))
