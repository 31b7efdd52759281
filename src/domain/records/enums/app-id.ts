/*
 * Holds the identifier of the app, as a constant and as a type.
 */
import { type ValueOf } from '@/domain/value-of';

export const AppIDEnum = {
  TAVELO_APP: 'tavelo-app',
} as const;
export type AppIDEnum = ValueOf<typeof AppIDEnum>;
