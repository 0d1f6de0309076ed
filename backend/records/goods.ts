import type { Code } from './dictionaries'

/** Records hold whole cents, so that sums are exact; replies hold yuan. */
export const yuan = (cents: number) => cents / 100

export const cents = (amount: number | string) => Math.round(Number(amount) * 100)

interface Category {
  readonly id: number
  readonly name: string
}

/** One goods of the catalogue, which all worlds share: what a merchant sets belongs to a library or a door. Money is in cents. */
export interface Goods {
  readonly skuId: number
  readonly skuName: string
  readonly skuBrand: string
  readonly barcode: string
  readonly mainCategory: Category
  readonly subCategory: Category
  readonly price: number
  /** What the merchant pays for one. */
  readonly cost: number
  readonly packageType: Code<'sku_package_type'>
  /** The colour of its package, in degrees. */
  readonly hue: number
}

/** The id of the default library with which an organization starts. */
export const firstLibraryId = (organizationId: number) => organizationId * 100 + 1

/** What recognition puts into an order in place of goods that it couldn't name. The app has their pictures. */
export const UNFRIENDLY_GOODS = { skuId: 2, skuName: '非友好商品' }
export const UNKNOWN_GOODS = { skuId: 10, skuName: '未知商品' }

type Row = [brand: string, name: string, price: number, cost: number, packageType: Goods['packageType'], hue: number]

const catalogue: Record<string, Record<string, Row[]>> = {
  饮料: {
    饮用水: [
      ['云涧', '天然矿泉水550ml', 200, 85, 'BOTTLE', 200],
      ['云涧', '无糖苏打水400ml', 400, 190, 'BOTTLE', 180],
      ['雪岭泉', '饮用纯净水1.5L', 350, 160, 'BOTTLE', 215],
    ],
    碳酸饮料: [
      ['泡泡岛', '经典可乐330ml', 300, 170, 'CAN', 355],
      ['泡泡岛', '柠檬汽水330ml', 300, 165, 'CAN', 95],
      ['泡泡岛', '白桃气泡水480ml', 550, 300, 'BOTTLE', 340],
      ['橙街', '橙味汽水330ml', 450, 240, 'CAN', 28],
    ],
    茶饮: [
      ['半山叶', '无糖乌龙茶500ml', 500, 280, 'BOTTLE', 32],
      ['半山叶', '茉莉绿茶500ml', 400, 220, 'BOTTLE', 130],
      ['半山叶', '柠檬冰红茶500ml', 350, 195, 'BOTTLE', 14],
      ['半山叶', '原味奶茶350ml', 600, 330, 'CUP', 26],
    ],
    果汁: [
      ['橙街', '鲜榨橙汁300ml', 890, 520, 'BOTTLE', 36],
      ['橙街', '葡萄汁250ml', 450, 240, 'BOX', 280],
      ['南屿', '椰子水330ml', 790, 450, 'BOX', 160],
    ],
    咖啡与功能饮料: [
      ['醒晨', '拿铁咖啡268ml', 650, 370, 'BOTTLE', 24],
      ['醒晨', '冷萃黑咖啡240ml', 800, 430, 'CAN', 230],
      ['劲浪', '电解质水500ml', 550, 290, 'BOTTLE', 190],
      ['劲浪', '维生素能量饮料250ml', 600, 360, 'CAN', 44],
    ],
  },
  零食: {
    膨化食品: [
      ['脆脆谷', '原味薯片70g', 650, 380, 'BAG', 46],
      ['脆脆谷', '番茄味薯条60g', 550, 300, 'BAG', 6],
      ['脆脆谷', '海苔米饼56g', 450, 230, 'BAG', 145],
    ],
    饼干糖巧: [
      ['麦小满', '夹心饼干97g', 650, 390, 'BOX', 220],
      ['麦小满', '香葱苏打饼干100g', 480, 250, 'BAG', 105],
      ['可可町', '榛仁牛奶巧克力43g', 850, 510, 'BOX', 18],
      ['可可町', '果汁软糖60g', 500, 260, 'BAG', 320],
    ],
    坚果肉脯: [
      ['松间集', '每日坚果25g', 590, 330, 'BAG', 30],
      ['松间集', '蜜汁猪肉脯50g', 990, 600, 'BAG', 350],
      ['松间集', '五香卤蛋35g', 250, 120, 'BAG', 20],
    ],
    方便速食: [
      ['一碗香', '红烧牛肉面105g', 550, 340, 'CUP', 2],
      ['一碗香', '酸辣粉120g', 790, 450, 'CUP', 290],
      ['一碗香', '桂圆莲子八宝粥360g', 500, 290, 'CAN', 40],
    ],
  },
  鲜食: {
    乳品: [
      ['青坡牧场', '纯牛奶250ml', 380, 240, 'BOX', 208],
      ['青坡牧场', '原味酸奶200g', 600, 360, 'CUP', 195],
      ['青坡牧场', '草莓牛奶250ml', 450, 270, 'BOX', 345],
    ],
    面包: [
      ['麦小满', '手撕面包80g', 500, 270, 'BAG', 38],
      ['麦小满', '红豆吐司110g', 680, 380, 'BAG', 358],
    ],
    轻食: [
      ['鲜刻', '火腿鸡蛋三明治140g', 980, 590, 'BOX', 50],
      ['鲜刻', '金枪鱼饭团110g', 650, 390, 'BAG', 170],
      ['鲜刻', '鲜切水果杯200g', 1280, 780, 'CUP', 80],
      ['鲜刻', '低脂香煎鸡胸肉藜麦时蔬沙拉配焙煎芝麻酱260g', 1880, 1150, 'BOX', 120],
    ],
  },
}

function barcodeOf(skuId: number) {
  const digits = `69900420${skuId}`
  const sum = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0)
  return `${digits}${(10 - (sum % 10)) % 10}`
}

/** No cast and no `Object.assign` gets past this. */
function frozen<T extends object>(value: T): T {
  for (const part of Object.values(value)) if (typeof part === 'object') frozen(part)
  return Object.freeze(value)
}

export const categories: (Category & { children: Category[] })[] = Object.entries(catalogue).map(
  ([name, below], main) => ({
    id: main + 1,
    name,
    children: Object.keys(below).map((name, sub) => ({ id: (main + 1) * 100 + sub + 1, name, children: [] })),
  }),
)

export const allGoods: readonly Goods[] = frozen(
  categories
    .flatMap(({ children, ...mainCategory }) =>
      children.flatMap((subCategory) =>
        (catalogue[mainCategory.name]?.[subCategory.name] ?? []).map((row) => ({ mainCategory, subCategory, row })),
      ),
    )
    .map(({ row: [skuBrand, name, price, cost, packageType, hue], ...category }, index) => {
      const skuId = 1001 + index
      return {
        skuId,
        skuName: skuBrand + name,
        skuBrand,
        barcode: barcodeOf(skuId),
        ...category,
        price,
        cost,
        packageType,
        hue,
      }
    }),
)

/** The colours of the festive packages that two goods have. */
const festiveHues: Record<number, number[]> = { 1004: [45, 210], 1008: [150] }

/** Each has an id and a barcode of its own, and is sold as the goods that it is a look of. */
export const otherLooks = allGoods
  .flatMap((goods) => (festiveHues[goods.skuId] ?? []).map((hue) => ({ ...goods, hue })))
  .map((look, index) => ({ ...look, lookOf: look.skuId, skuId: 5001 + index, barcode: barcodeOf(5001 + index) }))
