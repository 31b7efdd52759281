import { type MutationMeta } from '@tanstack/react-query';

import { currentLL } from '@/i18n/i18n-context';
import { PickError } from '@/platform/pick-error';
import { failureText } from '@/services/api/envelope';
import { HeldRequestError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';
import { SessionExpiredError } from '@/services/api/session-expired-error';

import { queryClient } from './query-client';

export interface FailureToast {
  title: string;
  message?: string;
}

/** The error of a check: the server's reply has another form than it should. Its message lists the fields. */
const isOfCheck = (error: unknown) => (error as Error | null)?.name === 'ZodError';

const withCause = (error: unknown) => [error, (error as Error | null)?.cause];

/** There are no words of the server for it. Those of the error itself, as a status or a code, are for error reports. */
const isUnexplained = (error: unknown) =>
  withCause(error).some(
    (each) => ((each instanceof ServerError || each instanceof RefusalError) && !each.isExplained) || isOfCheck(each),
  );

/** A fault of the program's own, in words of the engine. */
const isOwnFault = (error: unknown) =>
  [TypeError, RangeError, ReferenceError, SyntaxError].some((kind) => error instanceof kind);

/** Why a change failed, as people may read it. */
export function failureReason(error: unknown): string | undefined {
  if (isUnexplained(error)) return currentLL().errors.serverTrouble();
  if (isOwnFault(error)) return currentLL().schedule.schedule.errors.unexpectedError();
  if (error instanceof PickError) return currentLL().errors.notOpened();
  if (error instanceof HeldRequestError) return currentLL().errors.checkInternetConnection();
  // A request without a session fails with the reply itself.
  return error instanceof Error ? error.message : failureText((error as { data?: unknown } | null)?.data);
}

/**
 * What the person is told when a mutation fails; nothing when its caller or the dialog of an ended session does that.
 * `translateCode` gives the text of an error that has a code, and nothing for all others.
 */
export function failureToast(
  error: unknown,
  meta: MutationMeta | undefined,
  translateCode: (error: unknown) => string | undefined,
): FailureToast | undefined {
  if (meta?.skipGlobalError || withCause(error).some((each) => each instanceof SessionExpiredError)) return undefined;
  const reason = failureReason(error);
  const failed = meta?.errorMessage?.();
  if (isUnexplained(error)) {
    const advice = meta?.errorAdvice?.() ?? currentLL().auth.login.error.tryAgainLater();
    return { title: failed ?? reason!, message: advice };
  }
  const message = failed ? reason : undefined;
  return { title: translateCode(error) ?? failed ?? reason ?? '', message };
}

/** Told of every mutation that fails, besides its own error handler. Gives the operation that ends the subscription. */
export function onMutationFailure(listener: (error: unknown, meta: MutationMeta | undefined) => void): () => void {
  return queryClient.getMutationCache().subscribe((event) => {
    if (event.type === 'updated' && event.action.type === 'error') {
      listener(event.action.error, event.mutation.meta);
    }
  });
}
