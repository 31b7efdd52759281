/*
 * Answers signed-in callers with the lists of departments, sites, current questionnaire versions
 * and question categories. The handlers take the user from the context and narrow the data to that
 * user's organisation, by a filter here or by handing organizationID to the schedule helpers.
 * Nothing is stored, and every handler ends in reply.
 */
import { z } from 'zod';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { flag, list } from '#query-fields';
import { readQuery, reply } from '#reply';
import { currentQuestionnaires, questionCategories } from '#schedules';

const departmentsQuery = z.strictObject({ withDataVisibility: flag.optional() });
const propsQuery = z.strictObject({ props: list });

/** The lists of the organisation that filters and selectors offer. Its people are among the users' routes. */
export const lookUpRoutes: Routes = (app) => {
  /** Everybody sees all of them. */
  app.get('/v1.0/departments', signedIn, (c) => {
    const { backend, user } = c.var;
    // Called for its check alone: a query field that the strict schema doesn't know is refused
    // before anything is listed.
    readQuery(c, departmentsQuery);
    return reply(
      c,
      backend.data.departments
        .all()
        .filter(({ organizationID, status }) => organizationID === user.organizationID && status === 'active'),
    );
  });

  app.get('/v1.0/sites', signedIn, (c) => {
    const { backend, user } = c.var;
    return reply(
      c,
      backend.data.sites
        .all()
        .filter(({ organizationID, disabled }) => organizationID === user.organizationID && !disabled),
    );
  });

  /** The versions in use, with the asked fields alone. */
  app.get('/v1.0/questionnaires/questionnaireIndexes/minified', signedIn, (c) => {
    const { props } = readQuery(c, propsQuery);
    const versions = [...currentQuestionnaires(c.var.backend, c.var.user.organizationID).values()];
    // A name in props that a version doesn't have is passed over without an error. With props of
    // title and foo, a version gives just its title.
    return reply(
      c,
      versions.map((version) => Object.fromEntries(Object.entries(version).filter(([name]) => props.includes(name)))),
    );
  });

  app.get('/v1.0/questionnaires/questioncategories', signedIn, (c) => {
    const categories = questionCategories(c.var.backend, c.var.user.organizationID);
    return reply(
      c,
      Array.from(categories, ([value, label]) => ({ value, label })),
    );
  });
};
