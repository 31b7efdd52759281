/** No network, or it broke off; a refusal; no room or no leave to write; or what came is no archive that can be trusted. */
export type DownloadFailure = 'network' | 'refused' | 'storage' | 'archive';

export class DownloadError extends Error {
  override readonly name = 'DownloadError';

  constructor(
    readonly failure: DownloadFailure,
    message: string,
    { status, reason, ...options }: ErrorOptions & { status?: number; reason?: string } = {},
  ) {
    super(message, options);
    this.status = status;
    this.reason = reason;
  }

  /** The status with which the server refused. */
  readonly status?: number;
  /** What the server says to the person. Phones don't get to know it. */
  readonly reason?: string;
}

/** Whatever goes wrong in this step is this failure, unless it is one already. */
export async function failingAs<Result>(failure: DownloadFailure, step: () => Promise<Result>): Promise<Result> {
  try {
    return await step();
  } catch (error) {
    if (error instanceof DownloadError) throw error;
    throw new DownloadError(failure, String(error), { cause: error });
  }
}
