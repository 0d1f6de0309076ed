// Money is in cents, times are in milliseconds.

export interface StoredFile {
  /** Below `/local`. */
  path: string
  fileType: string
  size?: number
}

interface Shipment {
  expressCompany: number
  trackingNumber: string
  addressee: string
  comment: string
  time: number
  files: StoredFile[]
}

export interface Step {
  time: number
  /** Missing where after-sales took it. */
  by?: { nickName: string; mobile: string }
  kind: string
  comment?: string
}

/** What the merchant fills in, with the cabinet that it names. */
export interface Report {
  /** Who runs the cabinet. */
  organizationId: number
  errorMerchantName: string
  machineId: number
  machineCode: string
  /** Empty for the whole cabinet. */
  doorNum: number | ''
  faultType: number[]
  faultDesc: string
  contactName: string
  contactPhone: string
  regionCode: number[]
  machineAddress: string
  comment?: string
  files: StoredFile[]
}

/** A request to after-sales to mend a cabinet. Its codes are explained in the app's `api/workOrders/`. */
export interface WorkOrder extends Report {
  id: number
  subWorkOrderCode: string
  merchantName: string
  reportUser: string
  reportTime: number
  statusToMerchant: 0 | 1 | 2 | 3 | 4 | 5 | 9 | 10
  faultPartsStatus: 0 | 1
  payStatus: 0 | 1 | 2 | 3 | 4
  settlementType: 0 | 1
  cost: number
  costDesc?: string
  completeTime?: number
  suspendTime?: number
  resolvent?: string
  satisfaction?: number
  suggestion?: string
  payments: { amount: number; time: number }[]
  shipments: Shipment[]
  /** Newest first. */
  steps: Step[]
}
