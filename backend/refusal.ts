import type { ContentfulStatusCode } from 'hono/utils/http-status'

/** Thrown anywhere below a handler, it becomes the reply. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly status: ContentfulStatusCode = 200,
  ) {
    super(message)
  }
}
