/*
 * Keeps the shared files and folders of an organisation: listing, creating, changing, uploading in
 * pieces, downloading and measuring the storage used. An upload first gets a record and an address
 * with a token, then its pieces fill the ranges of that record, and a last request turns the
 * complete record into an entry. RepositoryView decides what a person may see. The addresses for
 * content and pieces need no sign-in, as their tokens say what they are for.
 */
import { randomUUID } from 'node:crypto';

import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type BackendEnv, type Routes } from '#backend';
import { type RepositoryEntry } from '#data/repository-entries';
import { type RepositoryUpload } from '#data/repository-uploads';
import { signedIn } from '#identity';
import { count, list, text } from '#query-fields';
import { nothing, readBody, readJson, readQuery, reply } from '#reply';
import { changeEntries, emptyOldTrash, groupTime, judgeTarget, RepositoryView, sortEntries } from '#repository';
import { findContent } from '#repository-contents';
import { sendFile } from '#send-file';
import { sendZip } from '#send-zip';
import { storageUse } from '#storage-use';
import { takePage } from '#take-page';
import { dayjs } from '@/domain/dates';
import {
  Kind,
  RepositoryItemOperations,
  RepositoryListEnum,
  RepositorySortByOptionsEnum,
} from '@/domain/file-repository';
import { groupBy } from '@/domain/lists';
import { roundInTwoDecimalPlaces } from '@/domain/rounding';

/**
 * One hour, for the address of a single file as well as for that of a zip.
 */
const addressSeconds = 3600;
/**
 * Limits both the size announced for a file and the body of a single piece.
 */
const maxFileBytes = 100_000_000;

const listSchema = z.strictObject({
  list: z.enum(RepositoryListEnum),
  page: count(1),
  limit: count(50, 100),
  sortBy: z.enum(RepositorySortByOptionsEnum),
  sortType: z.enum(['asc', 'desc']),
  parentID: text,
  qSearch: text,
  qFileType: list,
  qUser: list,
  /** Days, "YYYY-MM-DD". */
  qStartDate: text,
  qEndDate: text,
});

/** Its content has come before. */
const fileSchema = z.strictObject({
  isFile: z.literal(true),
  isUploaded: z.literal(true),
  mimeType: z.string(),
  size: z.number(),
  storageReferenceID: z.string(),
});

/**
 * Object.entries turns { "a.pdf": {...} } into [["a.pdf", {...}]], and a missing or null value
 * into an empty list, which the length check refuses. A value that fits fileSchema makes a file,
 * one that fits "nothing" a folder.
 */
const newEntrySchema = z.strictObject({
  /** By name. As a record it would lose one that is called "__proto__". */
  entityInfo: z.preprocess(
    (info) => Object.entries(info ?? {}),
    z.array(z.tuple([z.string().trim().min(1), z.union([fileSchema, nothing])])).length(1, 'Name one file or folder'),
  ),
  parentID: z.string(),
});

/**
 * Takes out the operations that need more than IDs. What remains forms the last variant below, so
 * an operation added to the enum is accepted there with entityIDs alone unless it is taken out
 * here too.
 */
const { RENAME, SHARE, MOVE_TO, ...otherOperations } = RepositoryItemOperations;
const downloadSchema = z.strictObject({ entityIDs: z.array(z.string()).min(1) });
const entityIDs = z.array(z.string());
const changeSchema = z.discriminatedUnion('operation', [
  z.strictObject({ operation: z.literal(RENAME), entityIDs, name: z.string() }),
  z.strictObject({ operation: z.literal(SHARE), entityIDs, sharedUserIDs: z.array(z.string()) }),
  z.strictObject({ operation: z.literal(MOVE_TO), entityIDs, parentID: z.string() }),
  z.strictObject({ operation: z.enum(otherOperations), entityIDs }),
]);

/**
 * A query holds text, so the digits are checked before Number sees them: "1e3" and "-5" are
 * refused, "0" is allowed.
 */
const uploadSchema = z.strictObject({
  fileName: z.string().min(1),
  fileType: z.string().min(1),
  fileSize: z.string().regex(/^\d+$/).transform(Number).pipe(z.number().max(maxFileBytes)),
  storageReferenceID: z.uuid(),
});

const usageSchema = z.strictObject({
  page: count(1),
  limit: count(100, 100),
  sortBy: z.literal('usedStorage'),
  sortType: z.enum(['asc', 'desc']),
});

/** A Mac takes the letters of a file's name apart: "é" into two signs, a Korean syllable into up to three. */
const searched = (text: string) => text.normalize('NFC').toLowerCase();

/**
 * "image/png" gives "image" and "application/pdf" gives "document". Whatever isn't an image or
 * video counts as a document, which is why the filter by type has to check for Kind.FILE first.
 */
const fileTypeOf = ({ mimeType }: RepositoryEntry) => /^(image|video)\//.exec(mimeType)?.[1] ?? 'document';

/** Gives an entry as the person's app has it. The address of a file ends after some time. */
function entryWriter(backend: Backend, view: RepositoryView) {
  const nameOf = (userID: string) => backend.data.users.get(userID)?.displayName ?? '';
  return async (entry: RepositoryEntry) => {
    const { entityID, name, kind, mimeType, updatedAt, sharedWith, starredBy } = entry;
    // A folder gets no token and so no address. The token names the entry; the name in the address
    // is not read when the file is fetched.
    const token = kind === Kind.FILE && (await backend.tokens.issue('repository', entityID, addressSeconds));
    return {
      entityID,
      name,
      kind,
      mimeType,
      updatedAt,
      fileType: mimeType,
      extension: kind === Kind.FILE ? name.split('.').at(-1) : '',
      size: view.sizeOf(entry),
      signedURL: token ? `${backend.address}/repository-files/${encodeURIComponent(name)}?token=${token}` : '',
      owner: nameOf(entry.owner),
      isStarred: starredBy.includes(view.user.userID),
      isSharedWithMe: !view.isOwn(entry),
      sharedUsers: Object.keys(sharedWith),
      lastModified: updatedAt,
    };
  };
}

/** The organisation's files, as its people keep them for each other. */
export const repositoryRoutes: Routes = (app) => {
  app.get('/v1.0/file-repo', signedIn, async (c) => {
    const { backend, user } = c.var;
    // Runs before the view is made and anything is listed, so that entries which it removes don't
    // show up in this reply.
    await emptyOldTrash(backend, user);
    const query = readQuery(c, listSchema);
    const view = new RepositoryView(backend, user);
    const write = entryWriter(backend, view);
    const folder = query.list === RepositoryListEnum.FOLDER ? view.get(query.parentID ?? '') : undefined;
    // A folder that is unknown, closed to this person or in the trash gives the same 404.
    if (query.list === RepositoryListEnum.FOLDER && (!folder || !view.mayOpen(folder) || view.isInTrash(folder))) {
      throw new HTTPException(404, { message: 'This folder is no longer there' });
    }

    const timeZone = backend.data.organizations.get(user.organizationID)?.schedule?.timezone;
    const dayOf = dayReader(timeZone);
    const search = searched(query.qSearch?.trim() ?? '');
    // A filter that wasn't sent lets everything pass. Days are compared as text, which works
    // because "YYYY-MM-DD" sorts by time, and both ends are included: the same start and end day
    // finds the entries of that day. A filter by type leaves out folders.
    const matches = (entry: RepositoryEntry) =>
      searched(entry.name).includes(search) &&
      (!query.qFileType.length || (entry.kind === Kind.FILE && query.qFileType.includes(fileTypeOf(entry)))) &&
      (!query.qUser.length || query.qUser.includes(entry.owner)) &&
      (!query.qStartDate || dayOf(entry.updatedAt) >= query.qStartDate) &&
      (!query.qEndDate || dayOf(entry.updatedAt) <= query.qEndDate);
    const found = view.list(query.list, query.parentID ?? '', search).filter(matches);
    const sorted = sortEntries(view, found, query.sortBy, query.sortType === 'asc');

    const isGrouped =
      query.sortBy !== RepositorySortByOptionsEnum.NAME &&
      (['sharedWithMe', 'recent', 'trash'] as RepositoryListEnum[]).includes(query.list);
    const timeOf = groupTime(view, query.list);
    // Grouped lists run from the newest day to the oldest whatever sortType says; the chosen order
    // holds within a day. Two groups never have the same day, so the comparison needs no case for
    // equals. Otherwise folders come before files, each in the chosen order.
    const ordered = isGrouped
      ? [...groupBy(sorted, (entry) => dayOf(timeOf(entry)))]
          .sort(([a], [b]) => (a < b ? 1 : -1))
          .flatMap(([, day]) => day)
      : [...sorted.filter(({ kind }) => kind === Kind.FOLDER), ...sorted.filter(({ kind }) => kind === Kind.FILE)];
    const { items, totalPages } = takePage(ordered, query.page, query.limit);
    const common = { page: query.page, totalPages, folderInfo: folder && { name: folder.name } };
    if (!isGrouped) {
      const written = await Promise.all(items.map(write));
      return reply(c, {
        ...common,
        folders: written.filter(({ kind }) => kind === Kind.FOLDER),
        docs: written.filter(({ kind }) => kind === Kind.FILE),
      });
    }
    // Groups again, now the entries of this page alone. A day that the page limit cuts in two
    // appears under the same date on both pages.
    const days = [...groupBy(items, (entry) => dayOf(timeOf(entry)))];
    const docs = days.map(async ([date, entries]) => ({ date, entities: await Promise.all(entries.map(write)) }));
    return reply(c, { ...common, folders: [], docs: await Promise.all(docs) });
  });

  app.post('/v1.0/file-repo', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { entityInfo, parentID } = await readJson(c, newEntrySchema);
    const [name, file] = entityInfo[0]!;
    const isFile = 'isFile' in file;
    const { mimeType, storageReferenceID } = isFile ? file : { mimeType: '', storageReferenceID: '' };
    const view = new RepositoryView(backend, user);
    const write = entryWriter(backend, view);
    // The reply to the first request may have been lost.
    const known = isFile ? view.get(storageReferenceID) : undefined;
    // Has to come before the checks below: the first request has removed the upload, so a repeated
    // one would fail with 409 although its file is there.
    if (known && view.isOwn(known)) return reply(c, [await write(known)]);
    judgeTarget(view, parentID);

    const upload = isFile ? backend.data.repositoryUploads.get(storageReferenceID) : undefined;
    // A missing upload has no userID and fails the first comparison, so isComplete is asked only
    // about an upload of this person.
    if (isFile && (upload?.userID !== user.userID || !isComplete(upload))) {
      throw new HTTPException(409, { message: 'Not all of this file has arrived' });
    }
    const now = backend.now().toISOString();
    // A file takes over the ID of its upload, by which a repeated request and a taken ID are
    // recognised. Its size and key come from the upload record, not from what this request claims.
    const entry: RepositoryEntry = {
      entityID: isFile ? storageReferenceID : randomUUID(),
      organizationID: user.organizationID,
      owner: user.userID,
      name,
      parentID,
      mimeType,
      kind: isFile ? Kind.FILE : Kind.FOLDER,
      size: upload?.size ?? 0,
      key: upload?.key ?? '',
      sharedWith: {},
      starredBy: [],
      openedBy: {},
      changedBy: { [user.userID]: now },
      createdAt: now,
      updatedAt: now,
      trashedAt: '',
    };
    backend.data.repositoryEntries.put(entry);
    // The content now belongs to the entry. If the record stayed, forgetOldUploads would delete
    // that content after a day.
    backend.data.repositoryUploads.remove(storageReferenceID);
    return reply(c, [await write(entry)]);
  });

  app.put('/v1.0/file-repo', signedIn, async (c) => {
    await changeEntries(c.var.backend, c.var.user, await readJson(c, changeSchema));
    return reply(c, {});
  });

  /** The person's own, as targets of a move. */
  app.get('/v1.0/file-repo/folders', signedIn, (c) => {
    const view = new RepositoryView(c.var.backend, c.var.user);
    const folders = view
      .list(RepositoryListEnum.SEARCH, '', '')
      .filter((entry) => entry.kind === Kind.FOLDER && view.isOwn(entry));
    return reply(
      c,
      sortEntries(view, folders, RepositorySortByOptionsEnum.NAME, true).map(({ entityID, name, kind }) => ({
        entityID,
        name,
        kind,
      })),
    );
  });

  app.get('/v1.0/file-repo/resumableSignedUploadURL', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { fileName, fileType, fileSize, storageReferenceID } = readQuery(c, uploadSchema);
    const { storageSize = 0 } = backend.data.organizations.get(user.organizationID) ?? {};
    // The allowance counts in GB of 1e9 bytes. With 5 allowed and 4,950,000,000 bytes used, a file
    // of 60,000,000 makes 5,010,000,000 and is refused; one of 50,000,000 just fits. Without a
    // known organisation the allowance is 0.
    if (storageUse(backend, user.organizationID).total + fileSize > storageSize * 1e9) {
      throw new HTTPException(409, { message: 'Your organisation has no room left for this file' });
    }
    // Has to run before the record is read. Otherwise the key of an old upload could be taken over
    // just as its content is being deleted.
    await forgetOldUploads(backend);
    const { repositoryUploads, repositoryEntries } = backend.data;
    // The app asks again when the answer was lost. Nobody else may put a file in the place of this one.
    const known = repositoryUploads.get(storageReferenceID);
    if ((known && known.userID !== user.userID) || repositoryEntries.get(storageReferenceID)) {
      throw new HTTPException(409, { message: 'This upload is taken' });
    }
    // Asking again keeps the key but empties the ranges and restarts the time: pieces that arrived
    // before no longer count and must be sent again.
    repositoryUploads.put({
      storageReferenceID,
      userID: user.userID,
      mimeType: fileType,
      size: fileSize,
      ranges: [],
      key: known?.key ?? randomUUID(),
      startedAt: backend.now().toISOString(),
    });
    // A day in seconds, the same span after which forgetOldUploads drops the record.
    const token = await backend.tokens.issue('upload', storageReferenceID, 86_400);
    return reply(c, { [fileName]: `${backend.address}/repository-uploads?token=${token}` });
  });

  /** A piece of a file. 308 says that others are missing. */
  app.put('/repository-uploads', async (c) => {
    const upload = await findUpload(c);
    const { start, end, size } = readPieceRange(c.req.header('content-range'));
    const piece = await readBody(c, maxFileBytes);
    // An unreadable header gives NaN as size, which equals nothing, so it ends here too. Checked
    // before writing, so that a wrong piece can't overwrite bytes of the file.
    if (size !== upload.size || end > upload.size || piece.length !== end - start) {
      throw new HTTPException(400, { message: 'The range does not fit the file or the piece' });
    }
    await c.var.backend.files.writeAt(upload.key, start, piece);
    // Other pieces have arrived while this one was written.
    const present = await findUpload(c);
    // With [0, 5] present and a piece from 5 to 8, the ranges become [[0, 8]]. A file of 8 bytes
    // is then complete and answered with 200.
    const received = { ...present, ranges: joinRanges([...present.ranges, [start, end]]) };
    c.var.backend.data.repositoryUploads.put(received);
    // The cast concerns the type alone: the status sent is still 308.
    return c.body(null, isComplete(received) ? 200 : (308 as 200));
  });

  app.get('/repository-files/:name', async (c) => {
    const claims = await c.var.backend.tokens.read('repository', c.req.query('token') ?? '');
    // Tokens for zips are of the same kind, but their subject is a JSON text, which is no ID of an
    // entry and leads to the 403.
    const entry = claims && c.var.backend.data.repositoryEntries.get(claims.subject);
    if (!entry) throw new HTTPException(403, { message: 'This address is no longer valid' });
    return sendFile(c, { key: await findContent(c.var.backend, entry), type: entry.mimeType });
  });

  app.post('/v1.0/file-repo/download', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { entityIDs } = await readJson(c, downloadSchema);
    const view = new RepositoryView(backend, user);
    // The methods get and mayOpen are handed over without their view, here and in the zip route,
    // so they must keep working when called that way.
    const entries = entityIDs.map(view.get);
    // One entry that is gone, closed or in the trash refuses the whole request, instead of giving
    // a zip that silently lacks it.
    if (!entries.every((entry) => entry && view.mayOpen(entry) && !view.isInTrash(entry))) {
      throw new HTTPException(404, { message: 'This file or folder is no longer there' });
    }
    // The request for the zip comes without a signed-in user, so the token has to carry who asked
    // and for what.
    const subject = JSON.stringify({ userID: user.userID, entityIDs });
    const token = await backend.tokens.issue('repository', subject, addressSeconds);
    return reply(c, { downloadURL: `${backend.address}/repository-downloads/files.zip?token=${token}` });
  });

  app.get('/repository-downloads/files.zip', async (c) => {
    const { backend } = c.var;
    const claims = await backend.tokens.read('repository', c.req.query('token') ?? '');
    // The token of a single file has a bare ID as its subject, on which JSON.parse could throw.
    // The brace tells the two apart.
    const { userID, entityIDs } = claims?.subject.startsWith('{')
      ? (JSON.parse(claims.subject) as { userID: string; entityIDs: string[] })
      : { userID: '', entityIDs: [] };
    const user = backend.data.users.get(userID);
    if (!user) throw new HTTPException(403, { message: 'This address is no longer valid' });
    const view = new RepositoryView(backend, user);
    // Walks down a folder and collects its files with their paths: "c.pdf" in "B" in "A" becomes
    // ["A", "B", "c.pdf"]. What lies in the trash is skipped with all below it, and an empty
    // folder leaves no trace in the zip.
    const filesBelow = (entry: RepositoryEntry, folders: string[]): { path: string[]; entry: RepositoryEntry }[] => {
      const path = [...folders, entry.name];
      if (entry.kind === Kind.FILE) return [{ path, entry }];
      return view
        .contentOf(entry.entityID)
        .filter(({ trashedAt }) => !trashedAt)
        .flatMap((one) => filesBelow(one, path));
    };
    // Rights are judged again when the zip is fetched. What has vanished or been closed since the
    // address was issued is left out without an error.
    const entries = entityIDs.flatMap((entityID) => view.get(entityID) ?? []).filter(view.mayOpen);
    // Each find is a function, so that the content of a file is looked up when sendZip calls for
    // it and not for all files in advance.
    return sendZip(
      c,
      entries
        .flatMap((entry) => filesBelow(entry, []))
        .map(({ path, entry }) => ({ path, find: () => findContent(backend, entry) })),
    );
  });

  /** Everybody who can sign in has an account. */
  app.post('/v1.0/file-repo/user', signedIn, async (c) => reply(c, await readJson(c, nothing)));

  app.get('/v1.0/file-repo/user/all', signedIn, (c) => {
    const { backend, user } = c.var;
    const { page, limit, sortType } = readQuery(c, usageSchema);
    const used = new Map<string, number>();
    for (const { owner, size, organizationID } of backend.data.repositoryEntries.all()) {
      if (organizationID === user.organizationID) used.set(owner, (used.get(owner) ?? 0) + size);
    }
    // Starts from the users and not from the sums, so that people without any file appear with 0.
    // The comparison puts the largest first, and "asc" turns it round.
    const people = backend.data.users
      .all()
      .filter(({ organizationID }) => organizationID === user.organizationID)
      .map(({ userID, displayName }) => ({ displayName, usedStorageGB: (used.get(userID) ?? 0) / 1e9 }))
      .sort((a, b) => (b.usedStorageGB - a.usedStorageGB) * (sortType === 'asc' ? -1 : 1));
    const { items: docs, totalPages } = takePage(people, page, limit);
    return reply(c, { docs, page, totalPages });
  });

  app.get('/v1.0/file-repo/tracker/:organizationID', signedIn, (c) => {
    const { backend, user } = c.var;
    if (c.req.param('organizationID') !== user.organizationID) throw new HTTPException(404, { message: 'Not found' });
    const { total, byKind } = storageUse(backend, user.organizationID);
    // The total and the kinds differ in scale: 500,000,000 bytes are 0.5 in the total, but 512
    // under their kind.
    return reply(c, {
      totalUsedStorageGB: roundInTwoDecimalPlaces(total / 1e9),
      totalAllowedStorageGB: backend.data.organizations.get(user.organizationID)?.storageSize ?? 0,
      // The app takes 1,024 of them for a GB.
      allocationPerEntity: Object.fromEntries(
        Object.entries(byKind).map(([kind, size]) => [kind, (size / 1e9) * 1024]),
      ),
    });
  });
};

/**
 * Gives the day of a time in a time zone. To ask for the zone is slow, and the entries of a day mostly follow each
 * other: only the first one asks.
 */
function dayReader(timeZone: string | undefined) {
  let known = { day: '', start: '', end: '' };
  return (time: string): string => {
    // Times are compared as text, so they must have the form of toISOString. For Berlin in winter,
    // "2024-01-10T23:30:00.000Z" belongs to 2024-01-11, known from 23:00 on the 10th up to but not
    // including 23:00 on the 11th; further times in that span need no time zone.
    if (time < known.start || time >= known.end) {
      const start = dayjs(time).tz(timeZone).startOf('day');
      known = {
        day: start.format('YYYY-MM-DD'),
        start: start.toISOString(),
        end: start.add(1, 'day').toISOString(),
      };
    }
    return known.day;
  };
}

/** Where a piece lies: from its first byte to the one after its last. An empty file has no first byte to name. */
function readPieceRange(header = '') {
  if (header === 'bytes */0') return { start: 0, end: 0, size: 0 };
  // The header names the last byte itself, hence the 1 added: "bytes 0-4/10" gives start 0, end 5
  // and size 10. Without a match all three become NaN, which the caller refuses.
  const [, first, last, size] = /^bytes (\d+)-(\d+)\/(\d+)$/.exec(header) ?? [];
  return { start: Number(first), end: Number(last) + 1, size: Number(size) };
}

/**
 * Relies on joinRanges having merged what touches: a gap leaves two ranges. Without any piece
 * there is no range, so even an empty file is complete only after its one request, which adds [0,
 * 0].
 */
const isComplete = ({ ranges, size }: RepositoryUpload) =>
  ranges.length === 1 && ranges[0]![0] === 0 && ranges[0]![1] === size;

/** In order, and without gaps of nothing between them. */
function joinRanges(ranges: readonly (readonly [number, number])[]): [number, number][] {
  const joined: [number, number][] = [];
  // Sorts a copy, so that each range needs comparing with the last joined one alone. [0, 5], [8,
  // 10] and [5, 8] become [0, 10], as a range may begin right where the one before ends. Pieces
  // sent twice vanish in the same way. The pairs in the result are new, so extending one doesn't
  // change a stored range.
  for (const [start, end] of [...ranges].sort(([a], [b]) => a - b)) {
    const before = joined.at(-1);
    if (before && start <= before[1]) before[1] = Math.max(before[1], end);
    else joined.push([start, end]);
  }
  return joined;
}

/**
 * Finds the record by the token in the address. It also refuses a token that is still valid once
 * the upload has become an entry or has been forgotten.
 */
async function findUpload(c: Context<BackendEnv>): Promise<RepositoryUpload> {
  const claims = await c.var.backend.tokens.read('upload', c.req.query('token') ?? '');
  const upload = claims && c.var.backend.data.repositoryUploads.get(claims.subject);
  if (!upload) throw new HTTPException(403, { message: 'This upload is over' });
  return upload;
}

/**
 * Drops uploads begun more than a day ago that never became an entry, with the bytes that had
 * arrived. The record goes before its content, so that no request finds a record whose content is
 * already deleted.
 */
async function forgetOldUploads(backend: Backend): Promise<void> {
  const oldest = dayjs(backend.now()).subtract(1, 'day').toISOString();
  for (const { storageReferenceID, key, startedAt } of backend.data.repositoryUploads.all()) {
    if (startedAt >= oldest) continue;
    backend.data.repositoryUploads.remove(storageReferenceID);
    await backend.files.remove(key);
  }
}
