/*
 * Names the two base states, both as values and as a type.
 */
import { type ValueOf } from '@/domain/value-of';

export const BaseStatus = {
  ACTIVE: 'active',
  INACTIVE: 'inactive',
} as const;
export type BaseStatus = ValueOf<typeof BaseStatus>;
