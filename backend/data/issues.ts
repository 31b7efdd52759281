/*
 * Defines what is stored of an issue and makes the sample issues. The samples name what is special
 * about them and give times as days; makeIssue turns those into dates and fills the rest with
 * defaults. sampleIssues makes each sample once or, for the two measuring scenarios, a long list
 * that repeats them. Ids and sequence numbers come from the position in the list, and the sample
 * notifications point to issues by such ids, so a sample inserted in the middle shifts those that
 * follow.
 */
import { table } from '#store';
import { AnswerFlag } from '@/domain/answer-flag';
import { type IssueStatusEnum } from '@/domain/issue-status';

import { organizationID } from './organizations';
import { samplePath } from './sample-pictures';
import { daysBefore, type Sampling } from './sampling';

export interface StoredIssue {
  issueID: string;
  organizationID: string;
  /** Counted from 1 in each organisation. */
  sequenceNumber: number;
  /**
   * Goes with other fields: in the samples the two report types carry a questionnaireIndexID,
   * customer-feedback a campaignID and a respondentID, and generic neither a site nor a
   * questionnaire.
   */
  type: 'report-adhoc' | 'report-scheduled' | 'manual-addition' | 'customer-feedback' | 'generic';
  status: IssueStatusEnum;
  severity: 'red' | 'yellow';
  priority: 'p0' | 'p1' | 'p2';
  /** The kind of a generic issue: "expense", "leave", "tasks" or "others". */
  category: string;
  questionText: string;
  questionDescription: string;
  answer: string;
  comment: string;
  questionnaireIndexID: string;
  siteID: string;
  /** The reporter's. */
  department: string;
  /**
   * Department ids; several departments may share an issue.
   */
  assignedDepartments: string[];
  /** "" is nobody. */
  assignedTo: string;
  createdBy: string;
  /** User ids, from the first to the last who joined. */
  members: string[];
  /** Times are ISO 8601 texts in UTC; "" is none. */
  dueDate: string;
  /**
   * In the samples only generic issues have a start and an end; the others keep "" in both.
   */
  startDate: string;
  endDate: string;
  createdAt: string;
  updatedAt: string;
  resolvedAt: string;
  resolvedBy: string;
  /** Only an issue from a customer's feedback has one. */
  campaignID: string;
  respondentID: string;
  /** Paths of stored files. */
  attachments: string[];
  /**
   * User ids. A sample issue starts out as read by its creator alone.
   */
  readBy: string[];
  /** The answer that raised it, as report and place in it. A repeated submission makes no second issue. */
  origin: string;
}

/**
 * makeIssue has no default for these, so the type makes every sample name them.
 */
type Known = 'type' | 'questionText' | 'createdBy';
/**
 * age, dueIn and resolvedAfter exist only here: makeIssue takes them out before the rest is copied
 * into the stored issue.
 */
type Sample = Pick<StoredIssue, Known> & Partial<StoredIssue> & { age: number; dueIn?: number; resolvedAfter?: number };

/**
 * Spread first in a sample, so that a field written after it wins: the incident becomes
 * report-adhoc, and the emergency exits are reported by citra.
 */
const audit = { type: 'report-scheduled', createdBy: 'ayu' } as const;

/** Days: how old an issue is, when it is due from today on, and how long it took to resolve. The newest comes last. */
const samples: Sample[] = [
  {
    ...audit,
    age: 41,
    dueIn: -34,
    resolvedAfter: 3,
    status: 'resolved',
    resolvedBy: 'bram',
    priority: 'p0',
    siteID: 'jakarta-sudirman',
    questionnaireIndexID: 'coffee-quality',
    category: 'Machines',
    questionText: 'Is the group head clean?',
    answer: AnswerFlag.RED_FLAG,
    comment: 'Old coffee behind the screen.',
    assignedTo: 'ayu',
    assignedDepartments: ['coffee-bar'],
    members: ['ayu', 'helena'],
  },
  {
    ...audit,
    age: 33,
    dueIn: -26,
    resolvedAfter: 12,
    status: 'resolved',
    resolvedBy: 'citra',
    siteID: 'bandung-braga',
    questionnaireIndexID: 'food-safety',
    category: 'Cold Storage',
    questionText: 'Is the fridge colder than 5 °C?',
    answer: AnswerFlag.RED_FLAG,
    assignedTo: 'citra',
    assignedDepartments: ['maintenance'],
    members: ['citra', 'ayu', 'dewi'],
  },
  {
    ...audit,
    age: 30,
    dueIn: -23,
    status: 'expired',
    severity: 'yellow',
    priority: 'p2',
    siteID: 'jakarta-kota-tua',
    questionnaireIndexID: 'store-standards',
    category: 'Shop Floor',
    questionText: 'Do the shelf labels show the current prices?',
    attachments: [1, 2].map((number) => samplePath('jakarta-kota-tua', 'issues', number)),
    answer: 'A few are old',
    assignedDepartments: ['shop-floor'],
    members: ['ayu'],
  },
  {
    type: 'customer-feedback',
    createdBy: 'helena',
    campaignID: 'table-cards',
    respondentID: 'guest-2291',
    age: 21,
    severity: 'yellow',
    status: 'in-progress',
    siteID: 'lisboa-baixa',
    questionText: 'Was your coffee served hot?',
    answer: 'No, lukewarm',
    category: 'Service',
    assignedTo: 'rui',
    assignedDepartments: ['coffee-bar'],
    members: ['rui', 'helena'],
  },
  {
    type: 'generic',
    createdBy: 'ayu',
    category: 'leave',
    age: 16,
    priority: 'p2',
    members: ['ayu', 'bram'],
    status: 'in-progress',
    assignedTo: 'bram',
    dueIn: -2,
    questionText: 'Three days off for my sister’s wedding',
  },
  {
    ...audit,
    age: 14,
    dueIn: -7,
    status: 'in-progress',
    priority: 'p0',
    siteID: 'jakarta-cakung',
    questionnaireIndexID: 'warehouse-safety',
    category: 'Loading Dock',
    createdBy: 'citra',
    questionText: 'Are all emergency exits free?',
    attachments: [3, 4].map((number) => samplePath('jakarta-cakung', 'issues', number)),
    answer: AnswerFlag.RED_FLAG,
    comment: 'Pallets stand in front of gate 4, every morning until the night delivery has been put away.',
    assignedTo: 'bram',
    assignedDepartments: ['warehouse'],
    members: ['bram', 'citra', 'yonas', 'dewi'],
  },
  {
    type: 'manual-addition',
    createdBy: 'yonas',
    age: 11,
    dueIn: 3,
    siteID: 'jayapura-argapura',
    severity: 'yellow',
    category: 'Shop Floor',
    status: 'blocked',
    questionText: 'The awning over the entrance is torn',
    attachments: [samplePath('jayapura-argapura', 'issues', 5)],
    assignedDepartments: ['maintenance'],
    members: ['yonas', 'gede'],
  },
  {
    type: 'generic',
    createdBy: 'citra',
    category: 'expense',
    age: 9,
    dueIn: 5,
    members: ['citra', 'eko'],
    questionText: 'New safety shoes, Rp 450.000',
  },
  {
    ...audit,
    type: 'report-adhoc',
    age: 6,
    dueIn: 1,
    siteID: 'denpasar-renon',
    questionnaireIndexID: 'incident-report',
    category: 'Incident',
    status: 'in-review',
    questionText: 'What happened?',
    answer: 'A guest slipped on the wet floor by the counter. Nobody was hurt.',
    assignedTo: 'gede',
    assignedDepartments: ['operations'],
    members: ['ayu', 'gede'],
  },
  {
    type: 'customer-feedback',
    createdBy: 'bram',
    campaignID: 'receipt-survey',
    respondentID: 'guest-3107',
    age: 4,
    siteID: 'jakarta-sudirman',
    category: 'Cleanliness',
    members: ['bram'],
    questionText: 'How clean did you find the toilets?',
    answer: '1 of 5',
  },
  {
    ...audit,
    age: 3,
    dueIn: 4,
    siteID: 'jakarta-kota-tua',
    questionnaireIndexID: 'store-standards',
    priority: 'p0',
    category: 'Shop Floor',
    questionText: 'Are the aisles clear and wide enough for a pushchair?',
    answer: AnswerFlag.RED_FLAG,
    assignedTo: 'ayu',
    assignedDepartments: ['shop-floor', 'operations'],
    members: ['ayu', 'bram'],
  },
  {
    type: 'generic',
    createdBy: 'bram',
    category: 'tasks',
    age: 2,
    dueIn: 12,
    members: ['bram', 'ayu', 'citra'],
    assignedTo: 'ayu',
    priority: 'p2',
    questionText: 'Prepare the boxes for the year-end stock count',
  },
  {
    ...audit,
    age: 1,
    dueIn: 6,
    severity: 'yellow',
    siteID: 'jakarta-sudirman',
    questionnaireIndexID: 'coffee-quality',
    category: 'Drinks',
    questionText: 'Does the espresso run for 25 to 30 seconds?',
    answer: '19',
    assignedDepartments: ['coffee-bar'],
    members: ['ayu'],
  },
];

/** For measurements: the samples again and again, spread over two months. */
const counts: { [scenario in Sampling['scenario']]?: number } = { issues: 10_000, 'few-issues': 100 };

function sampleIssues({ now, scenario }: Sampling): StoredIssue[] {
  // Only the measuring scenarios have a count; any other gives undefined and gets the plain
  // samples.
  const count = counts[scenario];
  if (count) {
    return Array.from({ length: count }, (_, index) => {
      // The remainder starts again after the last of the 13 samples, so index 13 takes the first
      // one. It stays below the length, which is why the ! holds.
      const sample = samples[index % samples.length]!;
      // The sample's own age is replaced, so that the list runs evenly from the oldest to the
      // newest. With a count of 100, index 0 is 60 days old, index 50 is 30 and index 99 is 0.6.
      // dueIn and resolvedAfter stay as the sample has them.
      return makeIssue({ ...sample, age: ((count - index) * 60) / count }, index, now);
    });
  }
  return samples.map((sample, index) => makeIssue(sample, index, now));
}

function makeIssue({ age, dueIn, resolvedAfter, ...sample }: Sample, index: number, now: Date): StoredIssue {
  const createdAt = daysBefore(now, age);
  // Compared with undefined so that 0 would still count as resolved, on the day of creation. With
  // an age of 41 and a resolvedAfter of 3 the issue was resolved 38 days ago.
  const resolvedAt = resolvedAfter === undefined ? '' : daysBefore(now, age - resolvedAfter);
  // Generic issues come from no audit: they get no reporter's department, but a period from their
  // creation until 14 days from now.
  const isGeneric = sample.type === 'generic';
  // The defaults come first and the sample last, so whatever a sample names replaces its default;
  // the other way round every sample would be open, red and p1. dueIn counts forward and
  // daysBefore counts back, hence the minus sign: 3 becomes three days ahead, -34 becomes 34 days
  // ago. For the first sample, 41 days old, that is a week after its creation. updatedAt uses ||
  // because resolvedAt is "" for an unresolved issue.
  return {
    issueID: `sample-issue-${index + 1}`,
    organizationID,
    sequenceNumber: index + 1,
    status: 'open',
    severity: 'red',
    priority: 'p1',
    category: '',
    questionDescription: '',
    answer: '',
    comment: '',
    questionnaireIndexID: '',
    siteID: '',
    department: isGeneric ? '' : 'operations',
    assignedDepartments: [],
    assignedTo: '',
    members: [sample.createdBy],
    dueDate: dueIn === undefined ? '' : daysBefore(now, -dueIn),
    startDate: isGeneric ? createdAt : '',
    endDate: isGeneric ? daysBefore(now, -14) : '',
    createdAt,
    updatedAt: resolvedAt || createdAt,
    resolvedAt,
    resolvedBy: '',
    campaignID: '',
    respondentID: '',
    attachments: [],
    readBy: [sample.createdBy],
    origin: '',
    ...sample,
  };
}

export const issues = table<StoredIssue>({
  id: (issue) => issue.issueID,
  sample: sampleIssues,
  inState: (issue) => issue,
});
