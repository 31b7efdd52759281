import { type ValueOf } from './value-of';

/** A count of the stock on hand, or stock movements in and out. */
export const SKUScheduleType = {
  OPNAME: 'opname',
  MOVEMENT: 'movement',
} as const;
export type SKUScheduleType = ValueOf<typeof SKUScheduleType>;

export const ScheduleFrequency = {
  DAILY: 'daily',
  WEEKLY: 'weekly',
  MONTHLY: 'monthly',
  CUSTOM: 'custom',
} as const;
export type ScheduleFrequency = ValueOf<typeof ScheduleFrequency>;

export const StockAuditType = {
  SCHEDULED: 'scheduled',
  ADHOC: 'adhoc',
} as const;
export type StockAuditType = ValueOf<typeof StockAuditType>;

export const SKUMovementInType = {
  PURCHASE_ORDER: 'po',
  TRANSFER_IN: 'transfer_in',
  OTHER_IN: 'other_in',
} as const;
export type SKUMovementInType = ValueOf<typeof SKUMovementInType>;

export const SKUMovementOutType = {
  SALES: 'sales',
  TRANSFER_OUT: 'transfer_out',
  EXPIRED: 'expired',
  OTHER_OUT: 'other_out',
} as const;
export type SKUMovementOutType = ValueOf<typeof SKUMovementOutType>;
