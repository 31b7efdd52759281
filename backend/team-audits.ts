/*
 * Carries an audit that a whole team shares in one report, from check-in to submission. The
 * questions lie in a single list on the report, and each section marks where its stretch begins,
 * who holds it and how its review stands. Members take sections, answer and submit them; the
 * leader, first among the schedule's auditors, approves, rejects or resets them and at last
 * submits the report. Functions that get an ID look the audit up anew, which also checks
 * membership, and changes are made on copies that go to `save`.
 */
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Question } from '@/domain/question';
import { getQuestionnaireProgress } from '@/domain/questionnaire-progress';
import { type Report } from '@/domain/report';

import { type Backend } from './backend';
import { checkInSchema, openReport } from './check-in';
import { type AuditReport, freeSection, newSections, type ReportSection, tally } from './data/reports';
import { type Schedule } from './data/schedules';
import { type User } from './data/users';
import { completeReport, getPayoff, judgeCheckOut, questionsSchema, save, submissionSchema } from './reports';
import { ownSchedules } from './schedules';

export const teamCheckInSchema = checkInSchema.omit({ offlineReport: true, onlyCreateReport: true });

/**
 * `sectionIdx` counts from 0. Its upper end depends on the report, so it is checked only when the
 * section is looked up.
 */
export const sectionAddressSchema = z.strictObject({ reportID: z.string(), sectionIdx: z.int().min(0) });

/**
 * A strict object refuses unknown keys, so `sectionIndex` has to be listed to be let through;
 * `updateSection` reads `sectionIdx` alone. Without `isSubmitted` the answers are a draft.
 */
export const sectionSchema = z.strictObject({
  questions: questionsSchema,
  sectionIndex: z.number().optional(),
  sectionIdx: z.int().min(0),
  isSubmitted: z.boolean().default(false),
});

/**
 * Here `sectionIdx` is a place in the order of review, not the section's own index.
 */
export const reviewSchema = sectionAddressSchema.extend({ approvalStatus: z.enum(['approved', 'rejected']) });

/**
 * `leaderId` goes into the report as it was sent. Who may submit is judged by the schedule
 * instead.
 */
export const teamSubmissionSchema = submissionSchema
  .pick({ signatures: true, checkOutAt: true, submittedAt: true })
  .extend({ emailTargets: submissionSchema.shape.emailTargets.nullable(), leaderId: z.string() });

/** The site's id, "_" and the report's, which has one "_" itself. */
export const teamReportID = ({ site, reportID }: AuditReport) => `${site}_${reportID}`;

/** The app's word for it, in every reply about a team's report that is done. */
const alreadySubmitted = () => new HTTPException(409, { message: 'reportsubmitted' });

/**
 * `sections` stands beside the report because a report may have none; here they are known to
 * exist. After a save, the functions below swap in the new `report` and keep the older `sections`,
 * which is enough for finding a section's questions.
 */
interface TeamAudit {
  report: AuditReport;
  sections: ReportSection[];
  schedule: Schedule;
  leaderID: string;
}

/** A report of another team is answered like one that doesn't exist. */
function findTeamAudit({ data }: Backend, user: User, id: string): TeamAudit {
  // Drops everything up to the first "_": `a_b_c` looks for `b_c`. So the site's ID must not
  // contain "_". An ID without any is looked up whole, but fails the comparison with
  // `teamReportID` below.
  const report = data.reports.get(id.slice(id.indexOf('_') + 1));
  const schedule = data.schedules.get(report?.scheduleKey ?? '');
  const isMember = schedule?.organizationID === user.organizationID && schedule.auditors.includes(user.userID);
  // The whole ID is compared, so the right report under a wrong site isn't found either. Reports
  // without sections, those of single audits, are no team's.
  if (!report?.sections || !schedule || !isMember || id !== teamReportID(report)) {
    throw new HTTPException(404, { message: 'Report not found' });
  }
  // The user is among the auditors by now, so the list isn't empty and the fallback only satisfies
  // the type checker.
  return { report, schedule, sections: report.sections, leaderID: schedule.auditors[0] ?? '' };
}

/**
 * Membership is judged first, so an outsider never learns that a report has been submitted.
 */
export function findOpenAudit(backend: Backend, user: User, id: string): TeamAudit {
  const audit = findTeamAudit(backend, user, id);
  if (audit.report.status === 'complete') throw alreadySubmitted();
  return audit;
}

/** Whoever of the team comes first begins the report, the others join it. */
export function checkInTeam(backend: Backend, user: User, request: z.output<typeof teamCheckInSchema>): AuditReport {
  const schedule = ownSchedules(backend, user).find(({ scheduleID }) => scheduleID === request.scheduleID);
  // A schedule that isn't the user's and one for a single auditor get the same refusal.
  if (schedule?.auditType !== 'team') throw new HTTPException(403, { message: 'Schedule is not defined' });
  const report = openReport(backend, user, schedule, request);
  if (report.status === 'complete') throw alreadySubmitted();
  // Sections are made once. Making them again for each member who joins would wipe out who holds
  // what. Nothing is awaited between opening the report and storing it, so two check-ins can't
  // both make them.
  if (report.sections) return report;
  const shared = { ...report, sections: newSections(report.questions) };
  backend.data.reports.put(shared);
  return shared;
}

/**
 * A section ends where the next one starts, and the last runs to the end of the list. With starts
 * 0, 3 and 5 and eight questions, section 1 has questions 3 and 4, section 2 has 5 to 7. An index
 * past the end would give all questions, so it has to be checked before.
 */
const questionsOf = ({ report, sections }: TeamAudit, index: number): Question[] =>
  report.questions.slice(sections[index]?.startIndex, sections[index + 1]?.startIndex);

function sectionAt({ sections }: TeamAudit, index: number): ReportSection {
  const section = sections[index];
  if (!section) throw new HTTPException(404, { message: 'Section not found' });
  return section;
}

/**
 * Keeps the order of the schedule and leaves out auditors who are no longer among the users.
 * Someone is performing the audit while holding a section that isn't submitted.
 */
export function membersOf(backend: Backend, { schedule, sections }: TeamAudit) {
  return schedule.auditors.flatMap((userID) => {
    const member = backend.data.users.get(userID);
    if (!member) return [];
    const photoUrl = backend.fileAddress(member.photo) || undefined;
    const performingAudit = sections.some(({ doneBy, checkOutAt }) => doneBy === userID && !checkOutAt);
    return [{ displayName: member.displayName, userID, photoUrl, performingAudit }];
  });
}

/** How far each section is, and who has it. */
export function progressOf(backend: Backend, audit: TeamAudit) {
  return audit.sections.map(({ doneBy, checkInAt, checkOutAt, sectionName, required }, sectionIdx) => {
    // A free section has no holder, so name, address and picture below are empty strings.
    const holder = backend.data.users.get(doneBy);
    const questions = questionsOf(audit, sectionIdx);
    const { count } = getQuestionnaireProgress(questions);
    const percentage = Math.round((count / questions.length) * 100);
    return {
      userID: doneBy,
      displayName: holder?.displayName ?? '',
      email: holder?.email ?? '',
      photoUrl: holder ? backend.fileAddress(holder.photo) : '',
      totalAnsweredQuestions: count,
      percentage,
      checkInAt,
      checkOutAt,
      sectionName,
      required,
      // Nobody else can go on with it then.
      sectionWriteLock: !doneBy || checkOutAt !== null,
      sectionID: `${audit.report.reportID}-${sectionIdx}`,
      sectionIdx,
      isSubmitted: Boolean(checkOutAt),
    };
  });
}

/** The report with the questions of the section alone, as the person who answers it has it. */
export function sectionReport(audit: TeamAudit, index: number): Report {
  // What `tally` gives is laid over the report and replaces its full list of questions. The result
  // is for the reply alone: saved, it would cut the report down to one section.
  return { ...audit.report, ...tally(questionsOf(audit, index)) };
}

/**
 * Writes the whole report, not just the section. This keeps the work of others because each caller
 * reads and saves without awaiting anything in between. `with` copies the list and throws for an
 * index out of range, so callers check it first.
 */
const saveSection = (backend: Backend, { report, sections }: TeamAudit, index: number, section: ReportSection) =>
  save(backend, { ...report, sections: sections.with(index, section) });

/** Who has the section already gets it again. */
export function takeSection(backend: Backend, user: User, id: string, index: number): Report {
  const audit = findOpenAudit(backend, user, id);
  const section = sectionAt(audit, index);
  if (section.doneBy && section.doneBy !== user.userID) {
    const name = backend.data.users.get(section.doneBy)?.displayName ?? 'Somebody else';
    throw new HTTPException(409, { message: `${name} is working on this section` });
  }
  // A holder who comes back keeps the time of the first check-in.
  const checkInAt = section.checkInAt ?? backend.now().toISOString();
  const report = saveSection(backend, audit, index, { ...section, doneBy: user.userID, checkInAt });
  return sectionReport({ ...audit, report }, index);
}

/** A submitted section takes only another submission, and the leader then reviews it again. */
export function updateSection(
  backend: Backend,
  user: User,
  id: string,
  { questions, sectionIdx, isSubmitted }: z.output<typeof sectionSchema>,
): Report {
  const audit = findOpenAudit(backend, user, id);
  // A section that doesn't exist has no holder either, so it gets the reply below and not a 404.
  const section = audit.sections[sectionIdx];
  // By this very text, with its last character, the app tells a reset.
  if (section?.doneBy !== user.userID) {
    throw new HTTPException(409, { message: "Section may have been reset by another user'" });
  }
  const { length } = questionsOf(audit, sectionIdx);
  // One question more or less would shift the stretches of all later sections, whose `startIndex`
  // stays as it is.
  if (questions.length !== length) {
    throw new HTTPException(400, { message: `Section ${sectionIdx} has another number of questions` });
  }
  if (section.checkOutAt && !isSubmitted) {
    throw new HTTPException(409, { message: 'This section has been submitted already' });
  }
  // Puts the answers in the place of the old ones: with a start of 3 and a length of 2, questions
  // 3 and 4 are exchanged. The tally below then covers the whole report again.
  const all = audit.report.questions.toSpliced(section.startIndex, length, ...questions);
  const checkOutAt = isSubmitted ? backend.now().toISOString() : null;
  // Any change takes back an earlier approval or rejection, so that a verdict never stands for
  // answers the leader hasn't seen.
  const changed: ReportSection = { ...section, checkOutAt, approvalStatus: 'pending' };
  const report = saveSection(backend, { ...audit, report: { ...audit.report, ...tally(all) } }, sectionIdx, changed);
  return sectionReport({ ...audit, report }, sectionIdx);
}

/** Begins it anew, for anybody. Does nothing to one that is free. What is submitted, only the leader sends back. */
export function resetSection(backend: Backend, user: User, id: string, index: number): void {
  const audit = findOpenAudit(backend, user, id);
  const section = sectionAt(audit, index);
  // Comes before the checks of rights, so any member can ask this of a free section without an
  // error.
  if (!section.doneBy) return;
  if (![section.doneBy, audit.leaderID].includes(user.userID)) {
    throw new HTTPException(403, { message: 'Only its auditor or the leader can reset this section' });
  }
  if (section.checkOutAt && user.userID !== audit.leaderID) {
    throw new HTTPException(409, { message: 'This section has been submitted already' });
  }
  const { startIndex } = section;
  // The blank questions are cut from the questionnaire at the same positions, which relies on the
  // report keeping its order. A section with a start of 3 and two questions gets `blank.slice(3,
  // 5)`.
  const blank = backend.data.questionnaires.get(audit.report.questionnaire ?? '')?.questions ?? [];
  const count = questionsOf(audit, index).length;
  const questions = audit.report.questions.toSpliced(startIndex, count, ...blank.slice(startIndex, startIndex + count));
  const report = { ...audit.report, ...tally(questions) };
  // `freeSection` is spread last, so its values win over those of the holder.
  saveSection(backend, { ...audit, report }, index, { ...section, ...freeSection });
}

/** Required sections are reviewed first: the place there is a section's `approvalIndex`. */
const reviewOrder = ({ sections }: TeamAudit) =>
  sections
    .map(({ required }, sectionIndex) => ({ required, sectionIndex }))
    .sort((a, b) => Number(b.required) - Number(a.required) || a.sectionIndex - b.sectionIndex)
    .map(({ sectionIndex }) => sectionIndex);

/**
 * Throws for everybody but the leader, so it has to run before anything is changed.
 */
const judgeLeader = ({ leaderID }: TeamAudit, { userID }: User) => {
  if (userID !== leaderID) throw new HTTPException(403, { message: 'Only the leader of the team can do this' });
};

export function reviewSection(backend: Backend, user: User, review: z.output<typeof reviewSchema>): void {
  const audit = findOpenAudit(backend, user, review.reportID);
  judgeLeader(audit, user);
  // Turns the place into the section's index. With only section 1 of four not required, the order
  // is 0, 2, 3, 1, and place 1 means section 2. A place past the end becomes -1, which `sectionAt`
  // answers with 404.
  const index = reviewOrder(audit)[review.sectionIdx] ?? -1;
  const section = sectionAt(audit, index);
  if (!section.checkOutAt) throw new HTTPException(409, { message: 'This section has not been submitted' });
  // A rejected section keeps its holder and its check-out time: it can be submitted again, but
  // takes drafts only after a reset by the leader.
  saveSection(backend, audit, index, { ...section, approvalStatus: review.approvalStatus });
}

/** What the leader signs and submits. */
export function summaryOf(backend: Backend, user: User, id: string) {
  const audit = findOpenAudit(backend, user, id);
  const { report, sections } = audit;
  const { flagCount } = getPayoff(backend, report);
  return {
    auditName: report.questionnaireName ?? '',
    reportID: id,
    scheduleID: report.scheduleKey,
    flagCount,
    siteName: report.siteName ?? '',
    siteID: report.site,
    datetimeIn: report.datetimeIn ?? '',
    sections: reviewOrder(audit).map((sectionIndex, approvalIndex) => {
      // The index comes from the sections themselves, so these defaults only satisfy the type
      // checker. `approvalIndex` is the number that `reviewSection` expects back.
      const { sectionName = '', required = true, approvalStatus = 'pending' } = sections[sectionIndex] ?? {};
      return { approvalIndex, sectionIndex, sectionName, isRequired: required, approvalStatus };
    }),
    signatures: report.signatures ?? null,
    emailTargets: report.emailTargets ?? null,
  };
}

/**
 * Takes the section's own index, unlike `reviewSection`. Several answers are joined, as in "a, b";
 * if there are none, the single answer is used, or an empty text.
 */
export function sectionSummaryOf(backend: Backend, user: User, id: string, sectionIndex: number) {
  const audit = findOpenAudit(backend, user, id);
  const { sectionName, required, approvalStatus } = sectionAt(audit, sectionIndex);
  return {
    reportID: id,
    scheduleID: audit.report.scheduleKey,
    approvalStatus,
    sectionIndex: String(sectionIndex),
    sectionName,
    isRequired: required,
    questions: questionsOf(audit, sectionIndex).map(({ answer, answers, content = '', comment = '', uom }) => ({
      answer: answers?.join(', ') || (answer ?? ''),
      content,
      comment,
      uom,
    })),
  };
}

/** A repeated submission has the same answer. */
export function submitTeam(
  backend: Backend,
  user: User,
  id: string,
  submission: z.output<typeof teamSubmissionSchema>,
) {
  // Not `findOpenAudit`, which would throw for a completed report before the repeated submission
  // could get its answer.
  const audit = findTeamAudit(backend, user, id);
  judgeLeader(audit, user);
  if (audit.report.status === 'complete') return getPayoff(backend, audit.report);
  // Sections that aren't required don't count, even when they are untouched or rejected.
  const isReady = audit.sections.every(({ required, approvalStatus }) => !required || approvalStatus === 'approved');
  if (!isReady) throw new HTTPException(409, { message: 'Not every required section has been approved' });
  // The two times are taken out because the report has other names for them. The remaining fields
  // go in as they are.
  const { checkOutAt, submittedAt, ...entered } = submission;
  judgeCheckOut(backend, audit.report, checkOutAt);
  return completeReport(backend, user, {
    ...audit.report,
    ...entered,
    datetimeOut: checkOutAt,
    datetimeSubmitted: submittedAt,
  });
}
