/*
 * Lists, searches, shows and packs the media files of the user's organisation. Each route starts
 * from galleryOf, which sets what the user may see, and narrows that list before writeFile or
 * sendZip does the costlier work. The listing filters, searches, orders and pages in that
 * sequence, so the pages are cut from the final list. The download has no signedIn step and finds
 * its user through a session of its own kind.
 */
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Routes } from '#backend';
import { filterGallery, galleryOf, pageOf, searchedTexts, searchGallery, selectFiles, writeFile } from '#gallery';
import { signedIn } from '#identity';
import { count, day, list, text } from '#query-fields';
import { readQuery, reply } from '#reply';
import { sendZip } from '#send-zip';
import { findSession } from '#sessions';
import { findFile } from '#stored-files';

const searchSchema = z.strictObject({
  groupBy: z.enum(['all', 'days', 'months', 'years', 'sites', 'questions', 'categories', 'issueID']).default('all'),
  startDate: day.optional(),
  endDate: day.optional(),
  source: list,
  type: list,
  qnrs: list,
  auditors: list,
  siteID: list,
  deptIDs: list,
  sortDirections: z.enum(['asc', 'desc']).default('desc'),
  search: text.transform((words = '') => words.trim()),
});
const pageSchema = searchSchema.extend({ page: count(1), limit: count(30, 100) });
/** Of each group that a search finds. */
const searchLimit = 30;

const selectionSchema = z.strictObject({ ids: list, days: list, sites: list });

/**
 * Tells whether searchedTexts has an entry for this grouping. It also narrows the type, so that
 * searchGallery accepts the name.
 */
const isSearched = (groupBy: string): groupBy is keyof typeof searchedTexts => Object.hasOwn(searchedTexts, groupBy);

/** All pictures and videos of the organisation. */
export const galleryRoutes: Routes = (app) => {
  app.get('/v1.0/gallery/gallery/filter', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { groupBy, page, limit, search, sortDirections, ...filter } = readQuery(c, pageSchema, '[0]');
    let files = filterGallery(galleryOf(backend, user), filter);
    // With a grouping that has no searchable text, the search words are ignored and the filtered
    // list stays whole.
    if (search && isSearched(groupBy)) files = searchGallery(files, search, groupBy);
    // "desc" leaves the order as galleryOf gave it. The whole list is turned before paging, so
    // page 1 starts at the other end; turning it afterwards would only reorder the rows within a
    // page.
    if (sortDirections === 'asc') files = files.reverse();

    const { rows, key, totalPages } = pageOf(files, groupBy, page, limit);
    const written = await Promise.all(rows.map((row) => writeFile(backend, user, row)));
    // Without a key there is nothing to group by, and the rows go out as a flat list.
    if (!key) return reply(c, { results: written, totalPages });
    const groups = new Map<string, typeof written>();
    // Promise.all keeps the order, so written[index] belongs to rows[index]. Rows a, b, c with the
    // keys X, Y, X become X: [a, c] and Y: [b].
    rows.forEach((row, index) => groups.set(key(row), [...(groups.get(key(row)) ?? []), written[index]!]));
    return reply(c, { results: Object.fromEntries(groups), totalPages });
  });

  app.get('/v1.0/gallery/gallery/search', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { search, sortDirections, ...filter } = readQuery(c, searchSchema, '[0]');
    // Without search words the three searches get an empty list, not the whole gallery.
    const files = search ? filterGallery(galleryOf(backend, user), filter) : [];
    if (sortDirections === 'asc') files.reverse();
    const find = async (where: keyof typeof searchedTexts) => {
      // The count is taken before the cut: of 45 files found, 30 are written out and the count
      // says 45.
      const found = searchGallery(files, search, where);
      return {
        matches: await Promise.all(found.slice(0, searchLimit).map((file) => writeFile(backend, user, file))),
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
    const files = selectFiles(galleryOf(backend, found.user), readQuery(c, selectionSchema, '[0]'));
    if (files.length === 0) throw new HTTPException(404, { message: 'These attachments are no longer there' });
    // A file kept at a/b/c.jpg for the site North gets the path North, c.jpg; one without a site
    // name goes under Issues.
    return sendZip(
      c,
      files.map(({ siteName, attachmentPath }) => ({
        path: [siteName || 'Issues', attachmentPath.split('/').at(-1)!],
        // A function, so that the stored file is looked up only when sendZip asks for it. It gives
        // undefined if the file is gone.
        find: async () => (await findFile(backend, attachmentPath))?.key,
      })),
    );
  });
};
