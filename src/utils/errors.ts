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

/** For `.catch`, on a read that the action can do without. Whoever has gone back ends the action all the same. */
export function doWithout(error: unknown): undefined {
  if (error instanceof CallDropped) throw error
}

/** A write that was not sent, because an equal one had only just been. */
export class CallRepeated extends CallDropped {}

/** A write that got no answer, and so may or may not have been carried out. The user has been asked to check. */
export class UnknownOutcome extends RequestError {}

/** A code that its call names under `answers`. Nobody has been told yet: that is up to the screen. */
export class Refusal extends Error {
  constructor(
    readonly msg: string,
    readonly code: number,
    readonly data?: unknown,
  ) {
    super(msg)
  }
}

/** For `.catch`: answers those codes. The action ends all the same, so what follows a success doesn't run. */
export const onRefusal =
  (answers: Record<number, (refusal: Refusal) => unknown>) =>
  async (error: unknown): Promise<never> => {
    const answer = error instanceof Refusal && answers[error.code]
    if (!answer) throw error
    await answer(error)
    throw new HandledError(error.msg)
  }
