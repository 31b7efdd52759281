/*
 * Defines the value sets of the learning module and two records that use some of them: a learner's
 * enrolment and a log entry. Each set is an object with a type of the same name, so one import
 * serves for values and annotations alike. The records write their defaults as plain texts, and
 * the type argument of `or` makes the compiler refuse a text outside the set.
 */
import { type ValueOf } from '@/domain/value-of';

import { or, unchanged } from './fill-rules';
import { record } from './record';
import { now, nowAsNumber } from './times';

export const EnrollmentType = {
  ASSIGNED: 'assigned',
  ENROLLED: 'enrolled',
} as const;
export type EnrollmentType = ValueOf<typeof EnrollmentType>;

/**
 * `course` is the fallback of `type` in `LearnerActivity`, so a syllabus enrolment has to state
 * its type.
 */
export const LearnerActivityType = {
  COURSE: 'course',
  SYLLABUS: 'syllabus',
} as const;
export type LearnerActivityType = ValueOf<typeof LearnerActivityType>;

/**
 * Has no `missed`, so a `CourseSyllabusProgressStatus` can't simply be assigned to this type.
 */
export const LearnerActivityDetailStatus = {
  NOT_STARTED: 'not_started',
  COMPLETED: 'completed',
  IN_PROGRESS: 'in_progress',
} as const;
export type LearnerActivityDetailStatus = ValueOf<typeof LearnerActivityDetailStatus>;

/** What one learner is enrolled in. */
export class LearnerActivity extends record({
  learnerActivityID: or(''),
  organizationID: or(''),
  userID: or(''),
  typeOfEnrollment: or<EnrollmentType>('assigned'),
  assignedBy: or(''),
  type: or<LearnerActivityType>('course'),
  syllabuses: unchanged(),
  courses: unchanged(),
  expiredAt: or(0),
  updatedAt: or(nowAsNumber),
  updatedBy: or(''),
}) {}

/** Who did it. The activity log has an enumeration of the same name for what was done. */
export const ActivityType = {
  USER: 'user',
  SYSTEM: 'system',
} as const;
export type ActivityType = ValueOf<typeof ActivityType>;

/**
 * A log entry without an operation reads as `view`, so one for a change must name it.
 */
export const Operation = {
  VIEW: 'view',
  INSERT: 'insert',
  UPDATE: 'update',
  DELETE: 'delete',
} as const;
export type Operation = ValueOf<typeof Operation>;

/**
 * `userGroup` has a capital inside, so a lower-cased text won't match it.
 */
export const EntityType = {
  USER: 'user',
  USERGROUP: 'userGroup',
  COURSE: 'course',
  SYLLABUS: 'syllabus',
} as const;
export type EntityType = ValueOf<typeof EntityType>;

/** One entry of the learning module's own log. */
export class LmsActivity extends record({
  activityID: or(''),
  organizationID: or(''),
  userID: or(''),
  type: or<ActivityType>('user'),
  operation: or<Operation>('view'),
  entityType: or<EntityType>('course'),
  entityID: or(''),
  prevValue: or(null),
  newValue: or(null),
  timestamp: or(now),
  deviceInfo: unchanged(),
}) {}

export const CourseSyllabusProgressStatus = {
  NOT_STARTED: 'not_started',
  IN_PROGRESS: 'in_progress',
  COMPLETED: 'completed',
  MISSED: 'missed',
} as const;
export type CourseSyllabusProgressStatus = ValueOf<typeof CourseSyllabusProgressStatus>;

export const CourseLessonCompletionStatus = {
  ON_TIME_COMPLETION: 'on_time_completion',
  LATE_COMPLETION: 'late_completion',
} as const;
export type CourseLessonCompletionStatus = ValueOf<typeof CourseLessonCompletionStatus>;

/**
 * Adds a third value for when neither on time nor late applies. Its key is `NA` but its text
 * `N/A`, so a stored value can't be used as a key.
 */
export const LMSEntityCompletionStatus = {
  ON_TIME_COMPLETION: 'on_time_completion',
  LATE_COMPLETION: 'late_completion',
  NA: 'N/A',
} as const;
export type LMSEntityCompletionStatus = ValueOf<typeof LMSEntityCompletionStatus>;
