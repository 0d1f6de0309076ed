/** Ends an action about which nothing more has to be said: the user has been told, or has cancelled it. */
export class HandledError extends Error {}

/** A call that failed; `msg` is what the user was shown. */
export class RequestError extends HandledError {
  constructor(
    readonly msg: string,
    /** The reply's `code`; absent where there was no reply. */
    readonly code?: number,
    readonly data?: unknown,
    readonly status?: number,
  ) {
    super(msg)
  }
}

/** A call that was not sent, or whose reply no longer matters. */
export class CallDropped extends HandledError {}
