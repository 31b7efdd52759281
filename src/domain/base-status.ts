/*
 * Gives the two base statuses as runtime constants and as a type.
 */
import { type ValueOf } from './value-of';

export const BaseStatus = {
  ACTIVE: 'active',
  INACTIVE: 'inactive',
} as const;
export type BaseStatus = ValueOf<typeof BaseStatus>;
