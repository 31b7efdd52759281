import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Routes } from '#backend';
import { filterGallery, galleryOf, pageOf, searchedTexts, searchGallery, selectFiles, writeFile } from '#gallery';
import { signedIn } from '#identity';
import { count, list, text } from '#query-fields';
import { readQuery, reply } from '#reply';
import { sendZip } from '#send-zip';
import { findSession } from '#sessions';
import { findFile } from '#stored-files';

const querySchema = z.object({
  groupBy: text,
  page: count(1, Infinity),
  limit: count(30, 100),
  startDate: text,
  endDate: text,
  source: list,
  type: list,
  qnrs: list,
  auditors: list,
  siteID: list,
  deptIDs: list,
  sortDirections: text,
  search: text.transform((words = '') => words.trim()),
});

const selectionSchema = z.object({ ids: list, days: list, sites: list });

const isSearched = (groupBy: string): groupBy is keyof typeof searchedTexts => Object.hasOwn(searchedTexts, groupBy);

/** All pictures and videos of the organisation. */
export const galleryRoutes: Routes = (app) => {
  app.get('/v1.0/gallery/gallery/filter', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { groupBy = 'all', page, limit, search, sortDirections, ...filter } = readQuery(c, querySchema);
    let files = filterGallery(galleryOf(backend, user), filter);
    if (search && isSearched(groupBy)) files = searchGallery(files, search, groupBy);
    if (sortDirections === 'asc') files = files.reverse();

    const { rows, key, totalPages } = pageOf(files, groupBy, page, limit);
    const written = await Promise.all(rows.map((row) => writeFile(backend, user, row)));
    if (!key) return reply(c, { results: written, totalPages });
    const groups = new Map<string, typeof written>();
    rows.forEach((row, index) => groups.set(key(row), [...(groups.get(key(row)) ?? []), written[index]!]));
    return reply(c, { results: Object.fromEntries(groups), totalPages });
  });

  app.get('/v1.0/gallery/gallery/search', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { limit, search, sortDirections, ...filter } = readQuery(c, querySchema);
    const files = search ? filterGallery(galleryOf(backend, user), filter) : [];
    if (sortDirections === 'asc') files.reverse();
    const find = async (where: keyof typeof searchedTexts) => {
      const found = searchGallery(files, search, where);
      return {
        matches: await Promise.all(found.slice(0, limit).map((file) => writeFile(backend, user, file))),
        count: found.length,
      };
    };
    const [questions, categories, issues] = [await find('questions'), await find('categories'), await find('issueID')];
    return reply(c, {
      questionMatches: questions.matches,
      questionMatchCount: questions.count,
      categoryMatches: categories.matches,
      categoryMatchCount: categories.count,
      issueMatches: issues.matches,
      issueMatchCount: issues.count,
    });
  });

  /** One of another organisation is answered like one that doesn't exist. */
  app.get('/v1.0/gallery/gallery/:id', signedIn, async (c) => {
    const { backend, user } = c.var;
    const file = galleryOf(backend, user).find(({ id }) => id === c.req.param('id'));
    if (!file) throw new HTTPException(404, { message: 'Attachment not found' });
    return reply(c, await writeFile(backend, user, file));
  });

  /** The service that makes zip files. It knows people only by the token that the app got for it. */
  app.get('/gallery/download', async (c) => {
    const { backend } = c.var;
    const found = await findSession(backend, c.req.header('authorization') ?? '', { use: 'gallery' });
    if (!found) throw new HTTPException(401, { message: 'Your session has ended. Please log in again.' });
    const files = selectFiles(galleryOf(backend, found.user), readQuery(c, selectionSchema));
    if (files.length === 0) throw new HTTPException(404, { message: 'These attachments are no longer there' });
    return sendZip(
      c,
      files.map(({ siteName, attachmentPath }) => ({
        path: [siteName || 'Issues', attachmentPath.split('/').at(-1)!],
        find: async () => (await findFile(backend, attachmentPath))?.key,
      })),
    );
  });
};
