import { type ValueOf } from '@/domain/value-of';

/** Whose records a user may see. */
export const DataVisibility = {
  ALL: 'all',
  SPECIFIC_SITE: 'specific_site',
  SPECIFIC_DEPT: 'specific_dept',
  SPECIFIC_DEPT_SITE: 'specific_dept_site',
} as const;
export type DataVisibility = ValueOf<typeof DataVisibility>;
