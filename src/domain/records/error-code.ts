/*
 * Defines an error that carries one of a fixed set of codes, so that callers can branch on `code`
 * instead of the wording of the message.
 */
import { type ValueOf } from '@/domain/value-of';

export const errors = Object.freeze({
  INVALID: 'invalid',
  CONFLICT: 'conflict',
  UNAUTHORIZED: 'unauthorized',
  NOT_FOUND: 'not-found',
  EMPTY: 'empty',
  INTERNAL: 'internal',
  EXCEED: 'exceed',
  QUOTA_EXCEEDED: 'quota-exceeded',
  SIZE_TOO_LARGE: 'size-too-large',
} as const);

export class ErrorCode extends Error {
  /**
   * `enumerator` is `unknown`, so a reader must narrow it before use.
   */
  constructor(
    public code: ValueOf<typeof errors>,
    message: string,
    public enumerator?: unknown,
  ) {
    super(message);
  }
}
