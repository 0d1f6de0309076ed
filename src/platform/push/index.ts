import { isPhone } from '../device'
import type { PushService } from './service'

let queue: Promise<unknown> = Promise.resolve()

/**
 * Does some work with the push service, which is loaded for the first. Pieces of work wait for each other,
 * so that a logout's release can't overtake the next login's binding. The app works without push: a failure only warns.
 */
export function push(work: (service: PushService) => unknown) {
  queue = queue
    .then(async () => work((await (isPhone ? import('./phone') : import('./browser'))).service))
    .catch((error) => console.warn('The push service failed.', error))
}
