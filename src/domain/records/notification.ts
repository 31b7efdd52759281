/*
 * Holds what decides on notifications: a config for each trigger, an organisation's settings, the
 * users' opt-outs and the events themselves. `makeConfigMap` derives the default configs from the
 * trigger enumeration, so a trigger added there gets one without a change here.
 */
import { type NotificationFrequency, NotificationTrigger } from '@/domain/records/enums/notification-rules';

import { or } from './fill-rules';
import { record } from './record';
import { now, nowAsNumber } from './times';

/** Who hears of one trigger, how and how often. */
export class NotificationConfig extends record({
  channels: or({ push: false, email: false, whatsapp: false }),
  recipients: or([]),
  frequency: or<NotificationFrequency>('none'),
  customFrequencyCount: or(0),
  lastExecutionTime: or(0),
}) {}

type ConfigMap = Partial<Record<NotificationTrigger, NotificationConfig>>;

/**
 * The trigger `none` has no entry, so looking it up gives undefined; the `Partial` in `ConfigMap`
 * makes callers allow for that.
 */
const makeConfigMap = (): ConfigMap =>
  Object.fromEntries(
    Object.values(NotificationTrigger)
      .filter((trigger) => trigger !== 'none')
      .map((trigger) => [trigger, new NotificationConfig({})]),
  );

/**
 * Built once, when the module loads, and shared by its importers, so don't change it in place.
 * `NotificationSettings` calls the function instead.
 */
export const defaultNotificationConfigMap = makeConfigMap();

export class NotificationSettings extends record({
  organizationID: or(''),
  configs: or(makeConfigMap),
  disabled: or(false),
  createdAt: or(now),
  createdBy: or(''),
  updatedAt: or<Date | null>(null),
  updatedBy: or(''),
}) {}

export class UnsubscribeNotificationSettings extends record({
  organizationID: or(''),
  userID: or(''),
  hasUnsubscribedEmail: or(false),
  hasUnsubscribedWhatsApp: or(false),
  createdAt: or(now),
  updatedAt: or(now),
}) {}

export class NotificationEvent extends record({
  eventId: or(''),
  userIds: or<string[]>([]),
  organizationID: or(''),
  readBy: or<string[]>([]),
  entity: or(''),
  entityId: or(''),
  timestamp: or(nowAsNumber),
  content: or({ title: '', body: '' }),
}) {}
