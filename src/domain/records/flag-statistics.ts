/*
 * Defines the records of flag counts, question trends and single answers, filling gaps with zeros,
 * empty texts or the present time. Fields are filled from top to bottom, and some defaults read
 * those above them, so their order matters: `scoreWeight` of a trend detail falls back to
 * `scoreMax`, so a source with a `scoreMax` of 10 and no weight gets 10. In `QuestionStatistic`,
 * `categoryLowercase` is computed from `category` whatever the source holds, so ' Food Safety '
 * becomes 'food safety', and a source without a category throws.
 */
import { always, asBoolean, or, unchanged } from './fill-rules';
import { extend, record } from './record';
import { SiteMinimal } from './site';
import { now } from './times';
import { UserMinimal } from './user';

/**
 * `total` is taken from the source and not added up: given only `red` 2 and `yellow` 1, it is 0.
 */
export class QuestionFlagDaily extends record({
  red: or(0),
  yellow: or(0),
  green: or(0),
  total: or(0),
  date: or(''),
}) {}

/**
 * Sets the counts of a current period beside those of a previous one. Both totals come from the
 * source, as does everything else here.
 */
export class QuestionFlagOverview extends record({
  currentRed: or(0),
  currentYellow: or(0),
  currentGreen: or(0),
  currentTotal: or(0),
  previousRed: or(0),
  previousYellow: or(0),
  previousGreen: or(0),
  previousTotal: or(0),
}) {}

/**
 * The common base of the two records below, which differ only in the date they count by. It isn't
 * exported, so other modules use one of those two.
 */
class FlagDaily extends record({
  organizationID: or(''),
  departmentID: or(''),
  siteID: or(''),
  red: or(0),
  yellow: or(0),
  green: or(0),
  createdAt: or(now),
  updatedAt: or(now),
}) {}

export class FlagDailyScheduled extends extend(FlagDaily, {
  scheduledDate: or(''),
}) {}

export class FlagDailySubmitted extends extend(FlagDaily, {
  submittedDate: or(''),
}) {}

/** One answer of a question over time. */
export class TrendDetail extends record({
  answer: or(''),
  comment: or(''),
  scoreWeighted: or<number | null>(null),
  scoreMax: or<number | null>(null),
  scoreWeight: or(({ scoreMax }: { scoreMax: number | null }) => scoreMax),
  siteID: or(''),
  siteName: or(''),
  userID: or(''),
  userName: or(''),
  scheduledDate: or(''),
  doneDate: or(''),
}) {}

/**
 * The keys contain hyphens, so they are read with brackets, as in `overview['red-flag']`.
 */
export class TrendFlagOverview extends record({
  'red-flag': or(0),
  'yellow-flag': or(0),
  'green-flag': or(0),
  'not-applicable': or(0),
  totalQuestion: or(0),
}) {}

/**
 * A day without an `average` gets 0, the same as a day whose average is 0; `totalValid` may help
 * to tell them apart.
 */
export class TrendNumberDaily extends record({
  date: or(''),
  average: or(0),
  total: or(0),
  totalValid: or(0),
  totalQuestion: or(0),
}) {}

/**
 * `site` and `auditor` have functions as defaults, so each record without them gets new instances.
 * A plain instance as the default would be copied by `structuredClone`, which drops the class. A
 * given object is kept as it is and isn't turned into a `SiteMinimal` or `UserMinimal`.
 */
export class TrendDetail_Old extends record({
  answer: or(''),
  comment: or(''),
  finalScore: or(0),
  site: or(() => new SiteMinimal({})),
  siteKey: or(''),
  dateTimeIn: or(''),
  dateTimeOut: or(''),
  auditor: or(() => new UserMinimal({})),
  auditorKey: or(''),
}) {}

/** The flags of one site on one date. */
export class IssueSiteDetail extends record({
  siteID: or(''),
  siteName: or(''),
  city: or(''),
  date: or(''),
  userID: or(''),
  userName: or(''),
  redCount: or(0),
  yellowCount: or(0),
}) {}

/** The flags of one question. */
export class IssueFlagStatistic extends record({
  questionnaireIndexID: or(''),
  title: or(''),
  questionText: or(''),
  category: or(''),
  details: or([]),
  totalRed: or(0),
  totalYellow: or(0),
  totalIssues: or(0),
}) {}

/** Where a question stands among the follow-up questions. */
export class QuestionStatisticConditional extends record({
  isConditional: or(false),
  level: or(0),
  isChild: or(false),
  parentAnswer: or(''),
}) {}

/** One answered question. Needs a source with a `category`. */
export class QuestionStatistic extends record({
  hashedID: or(''),
  organizationID: unchanged<string>(),
  siteID: unchanged<string>(),
  departmentID: unchanged<string>(),
  scheduleID: unchanged<string>(),
  reportID: unchanged<string>(),
  userID: unchanged<string>(),
  questionnaireIndexID: unchanged<string>(),
  questionnaireID: unchanged<string>(),
  scheduledDate: unchanged<string>(),
  doneDate: unchanged<string>(),
  questionText: unchanged<string>(),
  questionIdx: unchanged<number>(),
  type: unchanged<string>(),
  category: unchanged<string>(),
  categoryLowercase: always(({ category }: { category: string }) => category.trim().toLowerCase()),
  answer: unchanged<string>(),
  answers: unchanged<unknown[]>(),
  isNumber: unchanged<boolean>(),
  comment: unchanged<string>(),
  isAdhoc: unchanged<boolean>(),
  color: unchanged<string>(),
  scoreRaw: unchanged<number>(),
  scoreMax: unchanged<number>(),
  scoreWeight: unchanged<number>(),
  journeyReportCode: or(''),
  journeyKey: or(''),
  isJourney: asBoolean,
  isChecklist: asBoolean,
  conditional: unchanged<QuestionStatisticConditional>(),
  childQuestionIdx: or<number | null>(null),
  createdAt: or(now),
  customID: unchanged<string>(),
  useImageDetection: or(false),
  imageDetectionScore: unchanged(),
  imageDetectionResult: unchanged(),
  imageDetectiionKeywords: unchanged(),
}) {}
