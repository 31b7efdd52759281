/*
 * Scores the work that matches a filter, either over the whole range and split by kind of work, or
 * week by week. Both requests take the same body and keep the same order: judgePeople first
 * refuses people whom the user may not see, and only then does findWork collect what is scored.
 */
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type Routes } from '#backend';
import { type User } from '#data/users';
import { signedIn } from '#identity';
import { isVisibleTo } from '#people';
import { readJson, reply } from '#reply';
import { findWork, scoreOf, weeklyScores, type WorkFilter } from '#scores';

const ids = z.array(z.string());

/**
 * The lists are required but may be empty. Metric and groupBy accept a single value each, so a
 * request for another one fails validation.
 */
const filterSchema = z.strictObject({
  metric: z.literal('health'),
  groupBy: z.literal('user'),
  startDate: z.iso.date(),
  endDate: z.iso.date(),
  siteIDs: ids,
  departmentIDs: ids,
  questionnaireIDs: ids,
  categories: ids,
  roles: ids,
  userIDs: ids,
});

/** Everybody may compare with the whole organisation, and see the work of those whom they see. */
function judgePeople(backend: Backend, user: User, { userIDs }: WorkFilter) {
  const isVisible = isVisibleTo(backend, user);
  // An empty list passes, which is what permits the comparison with the whole organisation. One
  // person out of sight refuses the whole request; nobody is silently dropped from the filter.
  if (!userIDs.every((userID) => isVisible({ userID }))) {
    throw new HTTPException(403, { message: 'You may not see the work of this person' });
  }
}

/** How much of what was due is done. */
export const statisticRoutes: Routes = (app) => {
  app.post('/v1.0/statistics/dashboard/issue/detail', signedIn, async (c) => {
    const { backend, user } = c.var;
    const filter = await readJson(c, filterSchema);
    judgePeople(backend, user, filter);
    const work = findWork(backend, user, filter);
    // The three scores come from one result of findWork, so they describe the same set of work.
    return reply(c, {
      healthScore: scoreOf(work),
      reportBasedScore: scoreOf(work.filter(({ kind }) => kind === 'audit')),
      issueBasedScore: scoreOf(work.filter(({ kind }) => kind === 'issue')),
      // There are no courses yet.
      lmsBasedScore: 0,
    });
  });

  app.post('/v1.0/statistics/dashboard/issue/weekly-completion-score', signedIn, async (c) => {
    const { backend, user } = c.var;
    const filter = await readJson(c, filterSchema);
    judgePeople(backend, user, filter);
    return reply(c, weeklyScores(findWork(backend, user, filter), filter));
  });
};
