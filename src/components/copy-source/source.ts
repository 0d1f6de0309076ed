import type { ApiResponse, PageQuery, PageResult, Wire } from '@/utils/records'

/** A library or a template, whose goods a new one may start with. */
export type Source = Wire<{ remark: string; createTime: string; skuCount: number }>

export interface SourceList<Row> {
  title: string
  /** Of the search box. */
  placeholder: string
  fields: { id: keyof NoInfer<Row>; name: keyof NoInfer<Row> }
  load(paging: PageQuery, name: string): Promise<ApiResponse<PageResult<Row> | null>>
}
