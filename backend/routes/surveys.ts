/*
 * Hands out the survey's questions, tells the app whether to show the survey, and stores each
 * answer or dismissal. The stored reports feed back into that decision, because isDue looks at the
 * user's last one. Both requests that name a respondent go through checkRespondent before anything
 * is decided or stored.
 */
import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type Routes } from '#backend';
import { englishSurvey, indonesianSurvey } from '#data/survey-questions';
import { signedIn } from '#identity';
import { readJson, readQuery, reply } from '#reply';
import { dayjs } from '@/domain/dates';

const PAUSE_DAYS = 90;

const questionsQuery = z.strictObject({ type: z.literal('nps'), lang: z.literal('bahasa').optional() });

/**
 * Spread into the trigger request and both kinds of report, so a field added here becomes required
 * in all three. Only deviceDetails may carry fields that aren't listed.
 */
const respondent = {
  organizationID: z.string(),
  respondentId: z.string(),
  deviceDetails: z.looseObject({ deviceId: z.string() }),
};
const triggerSchema = z.strictObject(respondent);
/**
 * The actionType picks the shape. Both shapes are strict, so a dismissal that carries answers
 * fails validation.
 */
const reportSchema = z.discriminatedUnion('actionType', [
  z.strictObject({ ...respondent, actionType: z.literal('dismissed') }),
  z.strictObject({
    ...respondent,
    actionType: z.literal('submitted'),
    respondentEmail: z.string(),
    respondentRole: z.string(),
    responseDetails: z.array(
      z.strictObject({ answer: z.array(z.string()), questionId: z.string(), questionText: z.string() }),
    ),
    originatedFrom: z.string(),
    submittedDate: z.iso.datetime(),
    npsReportId: z.uuid(),
    startDate: z.iso.datetime(),
    gtmTracking: z.string(),
    questionnaireId: z.string(),
  }),
]);

export const surveyRoutes: Routes = (app) => {
  app.get('/v1.0/nps/npsQuestionnaire', signedIn, (c) =>
    reply(c, readQuery(c, questionsQuery).lang ? indonesianSurvey : englishSurvey),
  );

  app.post('/v1.0/nps/triggerNps', signedIn, async (c) => {
    const { backend, user } = c.var;
    checkRespondent(user, await readJson(c, triggerSchema));
    return reply(c, { triggerNps: isDue(backend, user.userID) });
  });

  app.post('/v1.0/nps/nps-report', signedIn, async (c) => {
    const { backend, user } = c.var;
    const report = await readJson(c, reportSchema);
    checkRespondent(user, report);
    // Sent again after a lost reply, it is the same report.
    const reportID = report.actionType === 'submitted' ? report.npsReportId : randomUUID();
    const receivedAt = backend.now().toISOString();
    // The fields set here come after the spread, so they win over the report's own. The time of
    // receipt is the server's, which keeps isDue independent of the clock of the phone.
    backend.data.surveyReports.put({ ...report, reportID, userID: user.userID, receivedAt });
    return reply(c, {});
  });
};

function checkRespondent(
  user: { userID: string; organizationID: string },
  { respondentId, organizationID }: { respondentId: string; organizationID: string },
): void {
  if (respondentId !== user.userID || organizationID !== user.organizationID) {
    throw new HTTPException(403, { message: 'You can answer only for yourself' });
  }
}

/** Whoever has answered or dismissed a survey has peace for a while. */
function isDue(backend: Backend, userID: string): boolean {
  const { data } = backend;
  const due = data.dueSurveys.get(userID);
  const last = data.surveyReports.all().findLast((report) => report.userID === userID);
  // Without a due survey the answer is false. With one, it is true if the user has never reported
  // or last did so before it became due. The times are compared as text, which follows the order
  // of time only while both are written in the same ISO form.
  if (!due || !last || last.receivedAt < due.since) return due !== undefined;
  // Reached when the last report came after the survey became due. The difference is cut to whole
  // days, so 89 days and 23 hours still count as 89 and the survey waits.
  return dayjs(backend.now()).diff(last.receivedAt, 'day') >= PAUSE_DAYS;
}
