/** The server has judged the request, and says no (4xx). The same one would only meet that again. */
export class RefusalError extends Error {
  override readonly name: string = 'RefusalError';

  /** `isExplained`: whether the message is for people to read. */
  constructor(
    message: string,
    readonly isExplained = true,
    readonly status?: number,
  ) {
    super(message);
  }
}
