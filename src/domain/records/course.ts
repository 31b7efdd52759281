/*
 * Defines the learning material of an organisation: courses with chapters and files, syllabuses
 * that group courses, and the settings, storage figures and notifications around them. Each record
 * is a table of fill rules with defaults. A course contains its chapters and file details
 * directly, while quizzes, users and the courses of a syllabus are referred to by ID and have to
 * be looked up elsewhere.
 */
import { type LMSAccessType } from '@/domain/records/enums/learning';
import { type ReminderPeriod } from '@/domain/records/enums/schedule-repetition';
import { type UnitOfTimeEnum } from '@/domain/records/enums/time-units';
import { type ValueOf } from '@/domain/value-of';

import { ifAbsent, or, unchanged } from './fill-rules';
import { record } from './record';
import { now, nowAsNumber } from './times';

/**
 * A Course that is given no status is active, so a draft has to be marked as one.
 */
export const CourseStatus = {
  INACTIVE: 'inactive',
  DRAFT: 'draft',
  ACTIVE: 'active',
} as const;
/**
 * Has the same name as the object above, so one import serves both as value and as type. The other
 * pairs here work alike.
 */
export type CourseStatus = ValueOf<typeof CourseStatus>;

/**
 * LMSFileDetail falls back on url.
 */
export const LMSFileSource = {
  URL: 'url',
  FILE: 'file',
} as const;
export type LMSFileSource = ValueOf<typeof LMSFileSource>;

export const LMSFileType = {
  VIDEO: 'video',
  AUDIO: 'audio',
  DOCUMENT: 'document',
  IMAGE: 'image',
  LINK: 'link',
  ALL: '',
} as const;
export type LMSFileType = ValueOf<typeof LMSFileType>;

/** A learner spends `timeToSpend` on it, in `unitOfTime`. */
export class LMSFileDetail extends record({
  fileID: or(''),
  fileMetadataID: or(''),
  fileName: or(''),
  customFileName: or(''),
  sourceType: or<LMSFileSource>('url'),
  fileType: or<LMSFileType>('video'),
  value: or(''),
  timeToSpend: or(10),
  unitOfTime: or<UnitOfTimeEnum>('minutes'),
}) {}

/**
 * Contains its files in full but its quizzes only as IDs.
 */
export class Chapter extends record({
  chapterID: or(''),
  chapterName: or(''),
  quizIDs: or<string[]>([]),
  files: or<LMSFileDetail[]>([]),
}) {}

/**
 * Files and quizzes can sit on the course itself as well as in its chapters, so code that gathers
 * them has to look in both places. A duration is read together with durationPeriod: 2 with 'days'
 * is two days. availableFrom defaults to the current time, availableUntil and publishedAt to 0.
 */
export class Course extends record({
  courseID: or(''),
  courseName: or(''),
  courseDescription: or(''),
  organizationID: or(''),
  syllabusIDs: or<string[]>([]),
  status: or<CourseStatus>('active'),
  courseCode: or(''),
  courseImageID: or(''),
  availableFrom: or(nowAsNumber),
  availableUntil: or(0),
  enrolledUserIDs: or<string[]>([]),
  enrolledUserGroupIDs: or<string[]>([]),
  publishedAt: or(0),
  chapters: or<Chapter[]>([]),
  files: or<LMSFileDetail[]>([]),
  instructorName: or(''),
  quizIDs: or<string[]>([]),
  accessType: or<LMSAccessType>('public'),
  duration: or(0),
  durationPeriod: or<ReminderPeriod>('days'),
  createdAt: or(nowAsNumber),
  createdBy: or(''),
  updatedAt: or(nowAsNumber),
  updatedBy: or(''),
}) {}

/**
 * Lists its courses by ID, so a changed Course needs no change here. Unlike a course it has no
 * status and no period of availability.
 */
export class Syllabus extends record({
  syllabusID: or(''),
  syllabusImageID: or(''),
  syllabusName: or(''),
  syllabusCode: or(''),
  syllabusDescription: or(''),
  organizationID: or(''),
  enrolledUserIDs: or<string[]>([]),
  enrolledUserGroupIDs: or<string[]>([]),
  courseIDs: or<string[]>([]),
  quizIDs: or<string[]>([]),
  accessType: or<LMSAccessType>('public'),
  duration: or(0),
  durationPeriod: or<ReminderPeriod>('days'),
  createdAt: or(nowAsNumber),
  createdBy: or(''),
  updatedAt: or(nowAsNumber),
  updatedBy: or(''),
}) {}

/** An uploaded file. */
export class LMSFileMetadata extends record({
  fileMetadataID: or(''),
  isUsed: or(false),
  organizationID: or(''),
  courseIDs: or<string[]>([]),
  createdAt: or(nowAsNumber),
  createdBy: or(''),
  fileName: or(''),
  mimeType: or('image/jpeg'),
  fileType: or('image'),
  size: or(0),
  path: or(''),
  signedUrl: or(''),
  workflow: unchanged(),
}) {}

/**
 * Coarser than LMSFileType, with two kinds, so the values of the one can't stand in for those of
 * the other.
 */
export const LMSMeteringFileType = {
  DOCUMENT: 'document',
  MULTIMEDIA: 'multimedia',
} as const;
export type LMSMeteringFileType = ValueOf<typeof LMSMeteringFileType>;

/** How much storage an organisation's learning files take. */
export class LMSMetering extends record({
  meteringID: or(''),
  organizationID: or(''),
  overallSize: or(0),
  createdBy: or([]),
  course: or([]),
  limit: or(0),
  sizeComposition: or([]),
}) {}

/**
 * Both switches are on unless something else is given, so learners see correct answers and can
 * download content by default.
 */
export class LMSSettings extends record({
  showCorrectQuizAnswer: ifAbsent(true),
  allowDownloadContent: ifAbsent(true),
  organizationID: or(''),
  createdAt: or(nowAsNumber),
  createdBy: or(''),
  updatedAt: or(nowAsNumber),
  updatedBy: or(''),
}) {}

/**
 * Its times come from now, where the other records here use nowAsNumber. Convert them before
 * comparing them with those of a course.
 */
export class LmsNotifications extends record({
  organizationID: or(''),
  userID: or(''),
  notificationContent: or(''),
  createdAt: or(now),
  updatedAt: or(now),
}) {}
