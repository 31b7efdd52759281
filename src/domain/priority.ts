import { type ValueOf } from './value-of';

export const PriorityEnum = {
  P0: 'p0',
  P1: 'p1',
  P2: 'p2',
  P3: 'p3',
  P4: 'p4',
} as const;
export type PriorityEnum = ValueOf<typeof PriorityEnum>;
