import { randomBytes } from 'node:crypto';

import { table } from '#store';
import { type Dayjs, dayjs } from '@/domain/dates';
import { getDefaultEmailTarget } from '@/domain/email-target';
import { type Question } from '@/domain/question';
import { type Questionnaire } from '@/domain/questionnaire';
import { getQuestionnaireProgress } from '@/domain/questionnaire-progress';
import { type Report } from '@/domain/report';
import { type ReportRow } from '@/domain/report-summary';
import { type Site } from '@/domain/site';

import { questionnaires } from './questionnaires';
import { type Sampling } from './sampling';
import { type Schedule, schedules } from './schedules';
import { sites } from './sites';

/** A part of a team's audit: the questions from `startIndex` up to the next section. */
export interface ReportSection {
  startIndex: number;
  sectionName: string;
  /** It must be submitted and approved before the whole. */
  required: boolean;
  /** Who answers it; "" for nobody. */
  doneBy: string;
  checkInAt: string | null;
  /** When it was submitted. */
  checkOutAt: string | null;
  /** What the leader says of it. */
  approvalStatus: 'pending' | 'approved' | 'rejected';
}

export const freeSection = { doneBy: '', checkInAt: null, checkOutAt: null, approvalStatus: 'pending' } as const;

/** Each category is one. Nobody has to do one without a required question. */
export function newSections(questions: Question[]): ReportSection[] {
  const starts = questions.flatMap(({ category }, index) =>
    index === 0 || category !== questions[index - 1]?.category ? [index] : [],
  );
  return starts.map((startIndex, index) => {
    const own = questions.slice(startIndex, starts[index + 1]);
    const required = own.some(({ answerRequired }) => answerRequired);
    return { ...freeSection, startIndex, sectionName: own[0]?.category ?? '', required };
  });
}

/** A report as the app knows it, and what every one has here. */
export interface AuditReport extends Report {
  /** The app's `firebaseReportID`. */
  reportID: string;
  organizationID: string;
  site: string;
  scheduleKey: string;
  auditor: string;
  /** An expired one was never submitted. */
  status: 'draft' | 'complete' | 'expired';
  /** The day of the audit at its site, as "YYYY-MM-DD". */
  datetimeScheduled: string;
  /** When the phone checked in, by its own clock. Tells one offline report of a day from the next. */
  deviceTimeIn: string;
  /** Only a team's audit has them. */
  sections?: ReportSection[];
  /** The time of the last submission that corrected an earlier one. */
  correctedAt?: string;
}

/** 24 characters with one "_". The later the report, the later its id comes in the alphabet. */
export const newReportID = (now: Date) =>
  `${now.getTime().toString(36).padStart(11, '0')}_${randomBytes(6).toString('hex')}`;

/** What follows from the answers. */
export function tally(questions: Question[]) {
  const { progress, progressDetail, count, flagCount, flagColors } = getQuestionnaireProgress(questions);
  return {
    questions,
    totalQuestions: questions.length,
    totalAnsweredQuestions: count,
    totalAnswered: count,
    questionnaireProgress: progress,
    questionnaireProgressDetail: progressDetail,
    questionnaireFlags: { flagCount, flagColors },
  } satisfies Partial<Report & ReportRow>;
}

interface CheckIn {
  schedule: Schedule;
  site: Site;
  questionnaire: Questionnaire;
  auditor: string;
  /** "YYYY-MM-DD" */
  date: string;
  /** By the back end's clock. */
  now: Date;
  deviceTimeIn: string;
  coordinates?: Report['coordinates'];
}

/** The report of an audit that has just begun. */
export function newReport({ schedule, site, questionnaire, auditor, date, now, ...phone }: CheckIn): AuditReport {
  const isAdhoc = schedule.isAdhocOnly ?? false;
  return {
    ...tally(questionnaire.questions),
    reportID: newReportID(now),
    organizationID: schedule.organizationID,
    site: site.siteID,
    siteName: site.name,
    scheduleKey: schedule.scheduleID,
    questionnaire: questionnaire.questionnaireID,
    questionnaireName: questionnaire.title,
    categoryAttributes: questionnaire.categoryAttributes,
    auditor,
    status: 'draft',
    type: isAdhoc ? 'adhoc' : 'scheduled',
    isAdhoc,
    datetimeScheduled: date,
    deviceTimeIn: phone.deviceTimeIn,
    datetimeIn: phone.deviceTimeIn,
    datetimeOut: '',
    datetimeSubmitted: '',
    datetimeUpdated: now.toISOString(),
    coordinates: phone.coordinates,
    signatures: Array.from({ length: schedule.signatures ?? 0 }, () => ({
      name: '',
      position: '',
      path: '',
      isSigned: false,
    })),
    selfieSignatures: schedule.selfieSignatures ?? [],
    emailTargets: getDefaultEmailTarget(schedule),
  };
}

type Sample = Pick<AuditReport, 'scheduleKey' | 'status'> & {
  daysAgo: number;
  /** The later ones of a day have lower numbers. */
  minutesEarlier?: number;
  hasRedFlags?: boolean;
};

const done = (daysAgo: number, scheduleKeys: string[]) =>
  scheduleKeys.map((scheduleKey): Sample => ({ scheduleKey, daysAgo, status: 'complete' }));

/** The reports of one shop, where anybody may write an incident report at any time. */
const incidents = (count: number, daysAgo: (index: number) => number) =>
  Array.from({ length: count }, (_, index): Sample => ({
    scheduleKey: 'incident-report-jakarta-kota-tua',
    daysAgo: daysAgo(index),
    minutesEarlier: index,
    status: 'complete',
  }));

const earlierAudits = [
  'store-standards-jakarta-sudirman',
  'store-standards-surabaya-tunjungan',
  'food-safety-bandung-braga',
  'store-standards-jayapura-argapura',
  'coffee-quality-denpasar-renon',
  'closing-check-jakarta-kota-tua',
  'coffee-quality-seoul-yeonnam',
];

const samples: Sample[] = [
  ...Array.from({ length: 52 }, (_, index): Sample => ({
    scheduleKey: earlierAudits[index % earlierAudits.length]!,
    daysAgo: 60 - index,
    status: index % 5 === 3 ? 'expired' : 'complete',
  })),
  ...incidents(40, (index) => 7 - (index % 7)),
  { scheduleKey: 'opening-check-bandung-braga', daysAgo: 3, status: 'complete', hasRedFlags: true },
  ...[7, 6, 5, 4, 3, 2, 1].flatMap((daysAgo) =>
    done(daysAgo, [
      'opening-check-jakarta-sudirman',
      'coffee-quality-jakarta-sudirman',
      'coffee-quality-bandung-braga',
      'opening-check-denpasar-renon',
    ]),
  ),
  { scheduleKey: 'opening-check-bandung-braga', daysAgo: 2, status: 'expired' },
  { scheduleKey: 'store-standards-denpasar-renon', daysAgo: 1, status: 'draft' },
  ...done(0, ['opening-check-jakarta-sudirman']),
  { scheduleKey: 'store-standards-jakarta-sudirman', daysAgo: 0, status: 'draft' },
];

export const reports = table<AuditReport>({
  id: (report) => report.reportID,
  sample: (sampling) => {
    if (sampling.scenario === 'large') return [];
    // All of today, one a minute.
    const chosen = sampling.scenario === 'reports' ? incidents(900, () => 0) : samples;
    const toReport = reportMaker(sampling);
    return chosen.map(toReport);
  },
  inState: (report) => report,
});

function reportMaker(sampling: Sampling) {
  const schedulesByID = new Map(schedules.sample(sampling).map((schedule) => [schedule.scheduleID, schedule]));
  const sitesByID = new Map(sites.sample(sampling).map((site) => [site.siteID, site]));
  const versions = new Map(questionnaires.sample(sampling).map((version) => [version.questionnaireIndexID, version]));
  return (sample: Sample): AuditReport => {
    const schedule = schedulesByID.get(sample.scheduleKey);
    const site = sitesByID.get(schedule?.siteID ?? '');
    const questionnaire = versions.get(schedule?.questionnaireIndexID ?? '');
    if (!schedule || !site || !questionnaire) throw new Error(`There is no schedule ${sample.scheduleKey}`);
    return makeReport(sample, { schedule, site, questionnaire }, sampling.now);
  };
}

type Plan = Pick<CheckIn, 'schedule' | 'site' | 'questionnaire'>;

function makeReport(sample: Sample, { schedule, site, questionnaire }: Plan, now: Date): AuditReport {
  const { status, daysAgo, minutesEarlier = 0, hasRedFlags = false } = sample;
  const start = dayjs(now)
    .subtract(daysAgo, 'day')
    .subtract(40 + minutesEarlier, 'minute');
  const end = start.add(25, 'minute').toISOString();
  const day = dayjs(now)
    .tz(site.timezone ?? undefined)
    .subtract(daysAgo, 'day');
  const answer = hasRedFlags ? answerBadly : answerWell;
  const answered = { complete: questionnaire.questions.length, draft: 4, expired: 2 }[status];
  const report = newReport({
    schedule,
    site,
    questionnaire,
    auditor: schedule.auditors[0] ?? '',
    date: day.format('YYYY-MM-DD'),
    now: start.toDate(),
    deviceTimeIn: start.toISOString(),
    coordinates: site.coordinates,
  });
  return {
    ...report,
    ...tally(report.questions.map((question, index) => (index < answered ? answer(question, day) : question))),
    status,
    datetimeOut: status === 'complete' ? end : '',
    datetimeSubmitted: status === 'complete' ? end : '',
    datetimeUpdated: end,
  };
}

/** As the app writes the answer of an auditor who finds no fault. */
function answerWell(question: Question, day: Dayjs): Question {
  const [choice] = question.multipleChoiceScore ?? [];
  const [item = { label: '' }] = question.checklistsV2 ?? [];
  switch (question.type) {
    case 'binary':
    case 'binary-with-red-flag':
      return { ...question, answer: 'green-flag' };
    case 'score':
      return { ...question, answer: question.score };
    case 'multiple-choice':
      return { ...question, answer: question.multipleChoices?.[0] };
    case 'multiple-choice-score':
      return { ...question, answer: choice?.label, flag: 'green-flag' };
    case 'checklist':
      return { ...question, answer: item.label, answers: [item.label] };
    case 'range-flag':
      return { ...question, answer: question.rangeOptions?.[0]?.rangeFrom };
    case 'number':
      return { ...question, answer: 3, uom: question.uomOptions?.[0] };
    case 'date-time':
      return { ...question, answer: day.subtract(3, 'day').format('DD-MM-YYYY') };
    default:
      return { ...question, answer: 'open-ended', comment: 'All in order.' };
  }
}

const answerBadly = (question: Question, day: Dayjs): Question =>
  question.type.startsWith('binary')
    ? { ...question, answer: 'red-flag', comment: 'This has to be mended today.' }
    : answerWell(question, day);
