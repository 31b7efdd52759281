import { type ValueOf } from '@/domain/value-of';

/** The outcome of an automatic approval. */
export const AutoApprovalAction = {
  APPROVED: 'approved',
  REJECTED: 'rejected',
} as const;
export type AutoApprovalAction = ValueOf<typeof AutoApprovalAction>;
