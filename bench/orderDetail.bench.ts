/*
 * Measures two costs of an order's page. The first test opens one order repeatedly and compares
 * the time until its buttons appear with that of the same calls sent all at once by a script. The
 * second runs in Node without a page and compares the merging of 1,000 made-up items with that of
 * 100.
 */
import type { OrderItem } from '../src/api/orders/orderDetail'
import { orderLines } from '../src/areas/orders/orderLines'
import { stepEntries } from '../src/areas/orders/stepEntries'
import { startAtOrders } from '../tests/orders/orderWalk'
import { test } from '../tests/walk'
import { median, report } from './figures'

/** A round trip on a mobile network, added to every call of the app and of the script alike. */
const LATENCY = 150
const ROUNDS = 9

test('an order is opened', async ({ app, page }) => {
  const open = await startAtOrders(app)
  await open('complaintsOrder', (order) => order.complaintStatus === 'TODO')
  // The order is opened by hand once to learn its address; the rounds then return to it by setting
  // the hash.
  const address = new URL(page.url()).hash
  const rounds: { ours: number; bare: number; count: number }[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await app.tap('返回')
    await app.tabBar.waitFor()
    rounds.push(
      await page.evaluate(
        async ({ address, latency }) => {
          // Kept aside because `window.fetch` is replaced below: `slowly` would otherwise call
          // itself through the replacement.
          const realFetch = fetch
          const calls: Parameters<typeof fetch>[] = []
          const slowly = async (...call: Parameters<typeof fetch>) => {
            await new Promise((waited) => setTimeout(waited, latency))
            return realFetch(...call)
          }
          // Gives calls of the page just returned to time to go out before recording starts.
          await new Promise((rested) => setTimeout(rested, 500))
          window.fetch = (...call) => {
            calls.push(call)
            return slowly(...call)
          }
          const start = performance.now()
          location.hash = address
          // The buttons are the last thing to come.
          do await new Promise(requestAnimationFrame)
          while (!document.querySelector('.qmv-action-bar'))
          const shown = performance.now()
          window.fetch = realFetch
          // Sent together, the calls share their latency: four of them wait about 150 ms, not 600.
          await Promise.all(calls.map(async (call) => (await slowly(...call)).json()))
          return { ours: shown - start, bare: performance.now() - shown, count: calls.length }
        },
        { address, latency: LATENCY },
      ),
    )
  }
  const [ours, bare] = [median(rounds.map((each) => each.ours)), median(rounds.map((each) => each.bare))]
  const detail = `${ours.toFixed(0)} ms against ${bare.toFixed(0)} ms; ${rounds[0]?.count} calls, ${LATENCY} ms of latency each`
  report('An order complete, against its calls from a bare script', ours / bare, 1.2, '×', detail)
})

/** Twenty goods; every fifth item is a refund of the one before, by turns of the unit and of money alone. */
const itemsOf = (count: number) =>
  Array.from({ length: count }, (_, index): OrderItem => {
    // Items 0 to 4 get skuId 100, items 95 to 99 get 119, and item 100 starts again at 100. A
    // longer list thus has more items but no more goods.
    const unit = { orderItemId: `${index + 1}`, skuId: 100 + (Math.floor(index / 5) % 20), price: 3.5, amount: 3.5 }
    if (index % 5 < 4) return { ...unit, skuNum: 1, createType: 'RECOG', subOrderId: '1' }
    // Item 4 refunds the item with id 4, which is at index 3, and has skuNum 0: money alone. Item
    // 9 has skuNum 1 and returns the unit.
    const refund = { createType: 'REFUND', subOrderId: '2', originalOrderItemId: `${index}` }
    return { ...unit, ...refund, skuNum: index % 2, additionalRefundAmount: 1 }
  })

test('items are merged', () => {
  const merges = { lines: orderLines, entries: (items: OrderItem[]) => stepEntries(items, false) }
  for (const [name, merge] of Object.entries(merges)) {
    // Both sides are timed over 1,000 items, since other programs interrupt a long span and rarely a short one.
    function time(items: OrderItem[]) {
      // 10 merges for 100 items and 1 for 1,000; the division below gives the time of a single
      // merge.
      const times = 1000 / items.length
      const start = performance.now()
      for (let each = 0; each < times; each++) merge(items)
      return (performance.now() - start) / times
    }
    const [few, many] = [itemsOf(100), itemsOf(1000)]
    const rounds = Array.from({ length: 200 }, () => ({ few: time(few), many: time(many) }))
    const [short, long] = [median(rounds.map((each) => each.few)), median(rounds.map((each) => each.many))]
    // Work that grows in step with the items gives about 10, and work that grows with their square
    // about 100, so 15 tells them apart.
    report(`Merging 1,000 items into ${name}, against 100`, long / short, 15, '×', `${long.toFixed(1)} ms`)
  }
})
