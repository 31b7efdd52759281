/*
 * Holds the action names and records for an upgrade that a user can put off: each dismissal with
 * its time and version, and the cooling period, which is 1 day by default.
 */
import { type ReminderPeriod } from '@/domain/records/enums/schedule-repetition';
import { type ValueOf } from '@/domain/value-of';

import { or } from './fill-rules';
import { record, without } from './record';
import { now } from './times';

export const UpdateSoftUpgradeActionEnum = {
  UPDATE: 'update',
  DISMISS: 'dismiss',
} as const;
export type UpdateSoftUpgradeActionEnum = ValueOf<typeof UpdateSoftUpgradeActionEnum>;

/** When a device last put the upgrade off. */
export class SoftUpgradeActions extends record({
  organizationID: or(''),
  deviceId: or(''),
  lastDismissedDate: or(now),
  lastDismissedVersion: or(''),
}) {}

/**
 * The id is spelled `deviceID` here and `deviceId` in the table it starts from. The old key has to
 * be left out by name, or the record would carry both spellings.
 */
export class SoftUpgradeLiteActions extends record({
  ...without(SoftUpgradeActions.fields, 'deviceId'),
  deviceID: or(''),
}) {}

/** How long the upgrade isn't offered again. */
export class SoftUpgradeLiteSettings extends record({
  organizationID: or(''),
  coolingPeriod: or(1),
  coolingPeriodType: or<ReminderPeriod>('days'),
}) {}
