import type { OrderRow } from '@/api/orders/order'
import type { PagedList } from '@/utils/pagedList'

/** The listed orders whose detail was opened: they may have changed there, so their rows are read again. */
export function openedOrders(orders: PagedList<OrderRow>) {
  /** Each with its last opening, until its row is fresh. */
  const opened = new Map<string, symbol>()
  const rowsOf = (orderId: string) => orders.rows.filter((row) => row.orderId === orderId)

  return {
    note(orderId: string) {
      if (rowsOf(orderId).length > 0) opened.set(orderId, Symbol())
    },

    /** For a new list. */
    forget: () => opened.clear(),

    /** `read` gives an order's row, or nothing if the list no longer holds it. */
    async readAgain(read: (orderId: string) => Promise<OrderRow | undefined>) {
      // Nothing tells which of an order's rows is which.
      if ([...opened.keys()].some((orderId) => rowsOf(orderId).length > 1)) return orders.refresh()
      await Promise.all(
        [...opened].map(async ([orderId, opening]) => {
          const row = await read(orderId)
          // It has been opened once more, or the list is another.
          if (opened.get(orderId) !== opening) return
          opened.delete(orderId)
          orders.update(orderId, () => row)
        }),
      )
    },
  }
}
