import { type ValueOf } from './value-of';

export const Permission = {
  Create: 'create',
  View: 'view',
  Edit: 'edit',
  Delete: 'delete',
} as const;
export type Permission = ValueOf<typeof Permission>;
