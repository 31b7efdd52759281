import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Questionnaire } from '@/domain/questionnaire';

import { type Backend } from './backend';
import { possibleTodays } from './data/sampling';
import { isDueOn, type Schedule } from './data/schedules';
import { ownSchedules } from './schedules';

/** Ids are part of texts that are taken apart at "_". */
const id = z.string().regex(/^[^_]+$/, 'must not be empty or hold "_"');

export const auditSchema = z.strictObject({
  questionnaire: z
    .looseObject({
      questionnaireID: id,
      questionnaireIndexID: id,
      title: z.string(),
      questions: z.array(z.looseObject({ type: z.string() })),
    })
    .transform((questionnaire) => questionnaire as Questionnaire),
  siteID: z.string().optional(),
  userID: z.string().default('ayu'),
  /** With others, it is the audit of a team that this person leads. */
  members: z.array(z.string()).default([]),
});

/**
 * Publishes the questionnaire, and plans an audit with it for today unless the person has one there already. Without a
 * site it is the first one that the person audits.
 */
export function addAudit(
  backend: Backend,
  { questionnaire, siteID, userID, members }: z.output<typeof auditSchema>,
): Schedule {
  const { data } = backend;
  const auditors = [userID, ...members];
  const stranger = auditors.find((auditor) => !data.users.get(auditor));
  const user = data.users.get(userID);
  if (!user || stranger) throw new HTTPException(404, { message: `No user ${stranger}` });
  const auditType = members.length > 0 ? 'team' : 'single';
  const { organizationID } = user;
  const sites = data.sites.all().filter((site) => site.organizationID === organizationID);
  const site = siteID
    ? sites.find((known) => known.siteID === siteID)
    : (sites.find(({ assignedAuditor }) => assignedAuditor === userID) ?? sites[0]);
  if (!site) throw new HTTPException(404, { message: `No site ${siteID ?? ''} for ${userID}` });
  const known = data.questionnaires.get(questionnaire.questionnaireID);
  if (known && known.organizationID !== organizationID) {
    throw new HTTPException(409, { message: `Another organisation has a questionnaire ${known.questionnaireID}` });
  }

  const now = backend.now().toISOString();
  // The last one is in use, also when an older version is published again.
  data.questionnaires.remove(questionnaire.questionnaireID);
  data.questionnaires.put({
    status: 'published',
    dateCreated: now,
    dateUpdated: now,
    ...questionnaire,
    organizationID,
  });

  const { questionnaireIndexID } = questionnaire;
  const todays = possibleTodays(backend.now());
  const planned = ownSchedules(backend, user).find(
    (schedule) =>
      schedule.questionnaireIndexID === questionnaireIndexID &&
      schedule.siteID === site.siteID &&
      schedule.auditType === auditType &&
      todays.every((today) => isDueOn(schedule, today)),
  );
  if (planned) return planned;
  const schedule: Schedule = {
    scheduleID: `${questionnaireIndexID}-${site.siteID}-${auditors.join('-')}`,
    organizationID,
    questionnaireIndexID,
    siteID: site.siteID,
    auditors,
    auditType,
    type: 'custom',
    datesCustom: todays,
  };
  data.schedules.put(schedule);
  return schedule;
}
