/*
 * Tells a phone which questionnaires of its planned audits it lacks or holds in an old version,
 * and delivers versions by their IDs. The first handler compares the phone's own map with the
 * current versions of the organisation; the second reads the stored questionnaires directly, so it
 * also finds versions that are no longer current.
 */
import { z } from 'zod';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { list } from '#query-fields';
import { readJson, readQuery, reply } from '#reply';
import { currentQuestionnaires, ownAudits } from '#schedules';

const checkSchema = z.strictObject({
  query: z.strictObject({ startDate: z.iso.date(), endDate: z.iso.date() }),
  /** The versions that the phone holds, by `questionnaireIndexID`. */
  questionnaireMap: z.record(z.string(), z.string()),
  /** Also the number of questionnaires on the phone. Only who sends 0 or false gets whole ones. */
  shouldReturnIDOnly: z.union([z.boolean(), z.number()]).default(true),
});
const idsSchema = z.strictObject({ questionnaireIDs: list });

/** What a phone needs to go on without a network. */
export const questionnaireRoutes: Routes = (app) => {
  app.post('/v1.0/schedules/lite/check-questionnaire', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { query, questionnaireMap, shouldReturnIDOnly } = await readJson(c, checkSchema);
    const versions = currentQuestionnaires(backend, user.organizationID);
    // The questionnaireID of an audit row is matched with the questionnaireIndexID of a version
    // below: it names the questionnaire, not one version of it.
    const planned = new Set(ownAudits(backend, user, [])(query.startDate).map((row) => row.questionnaireID));
    const ofDay = [...versions.values()].filter(({ questionnaireIndexID }) => planned.has(questionnaireIndexID));
    // If the phone sends { q1: "v1" } and the current version of q1 is "v2", q1 is missing. One
    // that the phone doesn't hold at all gives undefined, which differs as well.
    const missing = ofDay.filter(
      ({ questionnaireIndexID, questionnaireID }) => questionnaireMap[questionnaireIndexID] !== questionnaireID,
    );
    // What the phone holds but nobody plans for this day still gets its current version into the
    // map. IDs without a current version drop out.
    const asked = Object.keys(questionnaireMap).flatMap((id) => versions.get(id) ?? []);
    return reply(c, {
      newQuestionnaires: shouldReturnIDOnly ? undefined : missing,
      newQuestionnaireOptions: missing.map(({ questionnaireID, questionnaireIndexID, title }) => ({
        questionnaireID,
        questionnaireIndexID,
        title,
      })),
      questionnaireMap: Object.fromEntries(
        [...ofDay, ...asked].map(({ questionnaireIndexID, questionnaireID }) => [
          questionnaireIndexID,
          questionnaireID,
        ]),
      ),
    });
  });

  app.get('/v1.0/schedules/lite/questionnaire-id', signedIn, (c) => {
    const { backend, user } = c.var;
    const { questionnaireIDs } = readQuery(c, idsSchema);
    const found = questionnaireIDs.flatMap((id) => backend.data.questionnaires.get(id) ?? []);
    // The lookup by ID goes across organisations, so this filter is what keeps the versions of
    // others out of the reply.
    return reply(
      c,
      found.filter(({ organizationID }) => organizationID === user.organizationID),
    );
  });
};
