/*
 * Defines the entries of the activity log as classes made from a table of fill rules, one rule for
 * each field.
 */
import { type Permission } from '@/domain/permissions';
import { type ActivityType, type Entity } from '@/domain/records/enums/activity-log';

import { or, unchanged } from './fill-rules';
import { extend, record } from './record';
import { now } from './times';
import { User } from './user';

/** One entry of the activity log. */
export class Activity extends record({
  entity: or<Entity>('none'),
  entityID: or(''),
  type: or<ActivityType>('default'),
  organizationID: or(''),
  snapshot: unchanged(),
  timestamp: or(now),
  serverTime: or(now),
  permission: or<Permission>('view'),
  message: or(''),
  userID: or(''),
  device: unchanged(),
}) {}

/**
 * The default is a function: each call builds a new empty User instead of handing out a single
 * one.
 */
export class PopulatedActivity extends extend(Activity, {
  populated: or(() => ({ user: new User({}) })),
}) {}
