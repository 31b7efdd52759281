/** The server has judged the request, and says no (4xx). The same one would only meet that again. */
export class RefusalError extends Error {
  override readonly name = 'RefusalError';
  /** An earlier try got no answer. It may have arrived, and this refusal only mean that there is nothing left to change. */
  isOfSecondTry = false;

  /** `isExplained`: whether the message is for people to read. */
  constructor(
    message: string,
    readonly isExplained = true,
    readonly status?: number,
  ) {
    super(message);
  }
}

/** Whether the server has not made the change, and won't. */
export const isFinal = (error: unknown) => error instanceof RefusalError && !error.isOfSecondTry;
