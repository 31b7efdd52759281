import { z } from 'zod';

import { type Report } from '@/domain/report';

/** Times are ISO 8601 texts in UTC. */
const time = z.iso.datetime().nullable();

/** What a server leaves out, or sends as null. */
const or = <Type extends z.ZodType>(type: Type, value: z.output<Type>) =>
  type.nullish().transform((sent): z.output<Type> => sent ?? value);

const memberSchema = z.object({
  displayName: or(z.string(), 'N/A'),
  userID: z.string(),
  photoUrl: or(z.string(), ''),
  /** Works on a section now. */
  performingAudit: or(z.boolean(), false),
});

export const memberListSchema = z.object({
  auditors: z.array(memberSchema),
  leaderId: z.string(),
  message: z.string(),
});
export type TeamMembers = z.output<typeof memberListSchema>;

const sectionSchema = z.object({
  /** Who holds it; "" for nobody. The next three are that person's. */
  userID: z.string(),
  displayName: or(z.string(), ''),
  email: or(z.string(), ''),
  photoUrl: or(z.string(), ''),
  totalAnsweredQuestions: or(z.int().min(0), 0),
  percentage: or(z.number().min(0).max(100), 0),
  checkInAt: time,
  checkOutAt: time,
  sectionName: or(z.string(), 'N/A'),
  /** The leader can't submit the whole without it. */
  required: or(z.boolean(), true),
  sectionID: z.string(),
  /** Its place in the report, from 0. */
  sectionIdx: or(z.int().min(0), 0),
  isSubmitted: or(z.boolean(), false),
  /** False only on the phone that took it without a network. */
  sectionWriteLock: or(z.boolean(), true),
});

/** The marks are this phone's alone: the server doesn't know yet that the person took the section. */
export interface TeamSection extends z.output<typeof sectionSchema> {
  _offlineCheckIn?: true;
  _offlineCheckInAt?: string;
  _offlineCheckInBy?: string;
  /** The person has submitted it, and then changed it on this phone: the reply to the submission was lost. */
  _isChangedSince?: boolean;
}

export const sectionListSchema = z.object({ sections: z.array(sectionSchema), full: z.boolean(), message: z.string() });

/** Where the whole report stands, as the server names it. */
export interface StartedTeamReport {
  reportID: string;
  scheduleID: string;
  siteName?: string;
  siteID: string;
}

export type SectionForm = Report;

const signatureSchema = z.object({
  isSigned: z.boolean(),
  name: z.string(),
  position: z.string(),
  path: z.string(),
});

const emailTargetSchema = z.object({
  /** As somebody typed it: a slip must not keep the whole summary away. */
  email: z.string(),
  enabled: z.boolean(),
  setByAdmin: z.boolean(),
  status: z.enum(['unsent', 'sent', 'failed']),
});

const flagCountSchema = z.object({ red: z.number(), green: z.number(), yellow: z.number() });

const summarySectionSchema = z.object({
  /** The place by which the section is approved. */
  approvalIndex: z.number(),
  /** The place by which everything else knows it. */
  sectionIndex: z.number(),
  sectionName: z.string(),
  isRequired: z.boolean(),
  /** "pending", "approved" or "rejected". */
  approvalStatus: z.string(),
});
export type SummarySection = z.output<typeof summarySectionSchema>;

const listOrNothing = <Item extends z.ZodType>(item: Item) =>
  z
    .array(item)
    .nullable()
    .transform((list) => list ?? []);

export const summarySchema = z.object({
  message: z.string(),
  data: z.object({
    auditName: z.string(),
    reportID: z.string(),
    siteName: z.string(),
    siteID: z.string(),
    datetimeIn: z.string(),
    flagCount: flagCountSchema,
    sections: z.array(summarySectionSchema),
    signatures: listOrNothing(signatureSchema),
    emailTargets: listOrNothing(emailTargetSchema),
  }),
});
export type TeamSummary = z.output<typeof summarySchema>['data'];

const asText = z
  .union([z.string(), z.number()])
  .nullable()
  .transform((value) => String(value ?? ''));

const summaryQuestionSchema = z.object({
  answer: asText,
  content: z.string(),
  comment: asText,
  uom: or(z.string(), ''),
});
export type SummaryQuestion = z.output<typeof summaryQuestionSchema>;

export const sectionSummarySchema = z.object({
  message: z.string(),
  data: z.object({
    sectionName: z.string(),
    isRequired: z.boolean(),
    approvalStatus: z.string(),
    sectionIndex: z.string().transform(Number),
    questions: z.array(summaryQuestionSchema),
  }),
});
