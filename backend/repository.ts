/*
 * Decides what one user may see and do in an organisation's tree of files and folders, and carries
 * out the changes. A RepositoryView answers the questions about path, rights, trash and lists; the
 * sorting and grouping functions and the checks all ask it. A change runs in a fixed order: look
 * up the entries, judge them all, then store altered copies or destroy them. Trash and sharing are
 * marked on the entry itself, and whatever lies below is judged by walking up its path.
 */
import { HTTPException } from 'hono/http-exception';

import { dayjs } from '@/domain/dates';
import {
  Kind,
  RepositoryItemOperations,
  RepositoryListEnum,
  RepositorySortByOptionsEnum,
} from '@/domain/file-repository';
import { groupBy } from '@/domain/lists';

import { type Backend } from './backend';
import { type RepositoryEntry } from './data/repository-entries';
import { type User } from './data/users';

const DAYS_IN_TRASH = 30;

/** What one person sees of the file repository, as it is now. */
export class RepositoryView {
  /**
   * Copied when the view is made, while get asks the store each time. After a change, lists and
   * folder contents stay as they were until a new view is made.
   */
  private readonly all: RepositoryEntry[];
  /**
   * Built at the first call of contentOf and then kept, because withContent asks for the content
   * of entry after entry.
   */
  private byFolder: Map<string, RepositoryEntry[]> | undefined;

  constructor(
    private readonly backend: Backend,
    readonly user: User,
  ) {
    // This filter and the test in get keep the entries of other organisations out of the view.
    this.all = backend.data.repositoryEntries
      .all()
      .filter(({ organizationID }) => organizationID === user.organizationID);
  }

  /**
   * An entry of another organisation looks just like an unknown ID: both give undefined.
   */
  get = (entityID: string): RepositoryEntry | undefined => {
    const entry = this.backend.data.repositoryEntries.get(entityID);
    return entry?.organizationID === this.user.organizationID ? entry : undefined;
  };

  /** The entry, the folder that it lies in, and so on to the top. */
  pathOf(entry: RepositoryEntry): RepositoryEntry[] {
    // The walk ends at the first parentID that get doesn't find. Folders that lay in each other
    // would make it endless, which is why judge refuses to move a folder into itself.
    const parent = this.get(entry.parentID);
    return parent ? [entry, ...this.pathOf(parent)] : [entry];
  }

  /**
   * Throwing a folder away marks the folder alone. A file in it has an empty trashedAt of its own
   * and still counts as trashed, through its path.
   */
  isInTrash = (entry: RepositoryEntry): boolean => this.pathOf(entry).some(({ trashedAt }) => trashedAt);

  isOwn = ({ owner }: RepositoryEntry): boolean => owner === this.user.userID;

  /** One's own, and what is shared, by itself or with a folder above it. */
  mayOpen = (entry: RepositoryEntry): boolean =>
    this.isOwn(entry) || this.pathOf(entry).some(({ sharedWith }) => this.user.userID in sharedWith);

  /** What a folder holds, without what lies deeper. */
  contentOf(entityID: string): RepositoryEntry[] {
    this.byFolder ??= groupBy(this.all, ({ parentID }) => parentID);
    return this.byFolder.get(entityID) ?? [];
  }

  /** What was thrown away by itself belongs to its folder no longer: the trash lists it beside that. */
  withContent = (entry: RepositoryEntry): RepositoryEntry[] => [
    entry,
    ...this.contentOf(entry.entityID)
      .filter(({ trashedAt }) => !trashedAt)
      .flatMap(this.withContent),
  ];

  /**
   * A folder is summed anew at each call. With files of 300 and 200 in it, the second thrown away
   * by itself, the files add 300.
   */
  sizeOf = (entry: RepositoryEntry): number =>
    entry.kind === Kind.FILE ? entry.size : this.withContent(entry).reduce((sum, { size }) => sum + size, 0);

  /** Unsorted. A search looks into all folders. */
  list(list: RepositoryListEnum, parentID: string, search: string): RepositoryEntry[] {
    const { user, all } = this;
    const isThere = (entry: RepositoryEntry) => this.mayOpen(entry) && !this.isInTrash(entry);
    // The search text only widens where a list looks; no name is compared with it here.
    switch (list) {
      case RepositoryListEnum.FOLDER:
        return this.contentOf(parentID).filter(isThere);
      case RepositoryListEnum.MY_FILES:
        // Without a search only the top level is shown, since deeper entries appear when their
        // folder is opened.
        return (search ? all : this.contentOf('')).filter((entry) => this.isOwn(entry) && !this.isInTrash(entry));
      case RepositoryListEnum.SHARED_WITH_ME:
        // Without a search, a shared folder appears as one entry. A search also finds what lies in
        // it, but leaves out the user's own entries.
        return all.filter(
          (entry) =>
            (search ? !this.isOwn(entry) && this.mayOpen(entry) : user.userID in entry.sharedWith) &&
            !this.isInTrash(entry),
        );
      case RepositoryListEnum.STARRED:
        return all.filter((entry) => entry.starredBy.includes(user.userID) && isThere(entry));
      case RepositoryListEnum.RECENT:
        // lastUsed gives an empty string for a file that the user never opened or changed, which
        // drops it here.
        return all.filter((entry) => entry.kind === Kind.FILE && this.lastUsed(entry) && isThere(entry));
      case RepositoryListEnum.TRASH:
        // Tests the entry's own mark, not isInTrash: a folder that was thrown away is listed once,
        // without its content.
        return all.filter((entry) => entry.trashedAt && this.isOwn(entry));
      case RepositoryListEnum.SEARCH:
        return all.filter(isThere);
    }
  }

  /** When the person got it, by itself or with the nearest folder above it; "" for one's own. */
  sharedAt = (entry: RepositoryEntry): string =>
    this.pathOf(entry)
      .map(({ sharedWith }) => sharedWith[this.user.userID])
      .find(Boolean) ?? '';

  lastUsed = ({ openedBy, changedBy }: RepositoryEntry): string => {
    const { userID } = this.user;
    // ISO times in UTC sort as text in the order of time, and an empty string sorts first. So the
    // later of the two comes last, or the only one there is.
    return [openedBy[userID] ?? '', changedBy[userID] ?? ''].sort().at(-1)!;
  };
}

/** What the lists are sorted by. */
function sortKey(view: RepositoryView, sortBy: string): (entry: RepositoryEntry) => string | number {
  const { userID } = view.user;
  switch (sortBy) {
    case RepositorySortByOptionsEnum.NAME:
      // Without this, "Zoo" would come before "apple", as capitals sort first.
      return ({ name }) => name.toLowerCase();
    case RepositorySortByOptionsEnum.SIZE:
      // Passed on without its object. That works because sizeOf, like sharedAt and lastUsed, is an
      // arrow function that keeps its "this"; a plain method would lose it.
      return view.sizeOf;
    case RepositorySortByOptionsEnum.LAST_MODIFIED_BY_ME:
      return ({ changedBy }) => changedBy[userID] ?? '';
    case RepositorySortByOptionsEnum.LAST_OPENED_BY_ME:
      return ({ openedBy }) => openedBy[userID] ?? '';
    case RepositorySortByOptionsEnum.SHARED_DATE:
      return view.sharedAt;
    case RepositorySortByOptionsEnum.TRASHED_DATE:
      return ({ trashedAt }) => trashedAt;
    // An unknown sort option isn't refused but sorts by the last update.
    default:
      return ({ updatedAt }) => updatedAt;
  }
}

/**
 * Works out each key once before sorting, because the size of a folder takes a walk through its
 * content. The given array keeps its order.
 */
export function sortEntries(view: RepositoryView, entries: RepositoryEntry[], sortBy: string, isAscending: boolean) {
  const keyOf = sortKey(view, sortBy);
  const direction = isAscending ? 1 : -1;
  const keyed = entries.map((entry) => ({ entry, key: keyOf(entry) }));
  // Descending, sizes 2 and 5 compare as 2 < 5, which gives 1 and puts 5 first. Equal keys give 0
  // and keep their given order in both directions.
  keyed.sort((a, b) => (a.key < b.key ? -direction : a.key > b.key ? direction : 0));
  return keyed.map(({ entry }) => entry);
}

/** The time by which a list is grouped into days. */
export function groupTime(view: RepositoryView, list: RepositoryListEnum): (entry: RepositoryEntry) => string {
  if (list === RepositoryListEnum.TRASH) return ({ trashedAt }) => trashedAt;
  if (list === RepositoryListEnum.RECENT) return view.lastUsed;
  return view.sharedAt;
}

/**
 * Which optional members count depends on the operation. sharedUserIDs is the whole new list, not
 * an addition; a missing or empty parentID means the top; EMPTY_TRASH ignores entityIDs.
 */
export interface RepositoryChange {
  operation: RepositoryItemOperations;
  entityIDs: string[];
  name?: string;
  sharedUserIDs?: string[];
  parentID?: string;
}

/**
 * Also the answer for an entry that the user may not open, so that it can't be told from a missing
 * one.
 */
const gone = () => new HTTPException(404, { message: 'This file or folder is no longer there' });
const refused = (message: string) => new HTTPException(403, { message });

/** Somebody's own folder that takes new content, or the top. */
export function judgeTarget(view: RepositoryView, parentID: string): void {
  if (!parentID) return;
  const folder = view.get(parentID);
  // The optional chaining lets an unknown ID fail the same test as a file: undefined isn't FOLDER
  // either.
  if (folder?.kind !== Kind.FOLDER || !view.mayOpen(folder)) throw gone();
  if (!view.isOwn(folder)) throw refused('Only the owner can put something into this folder');
  if (view.isInTrash(folder)) throw new HTTPException(409, { message: 'This folder is in the trash' });
}

const { OPEN, RENAME, STARRED, REMOVE_STARRED, SHARE, TRASH, RESTORE, MOVE_TO, HARD_DELETE, EMPTY_TRASH } =
  RepositoryItemOperations;
/**
 * Whoever may open an entry may do these, passing it on included. Other operations need the owner.
 */
const forEverybody: RepositoryItemOperations[] = [OPEN, STARRED, REMOVE_STARRED, SHARE];

/**
 * Throws at the first breach and stores nothing, so it has to finish before the first put or
 * remove.
 */
function judge(backend: Backend, view: RepositoryView, entries: RepositoryEntry[], change: RepositoryChange): void {
  const { operation, name, sharedUserIDs = [], parentID = '' } = change;
  const isAboutTrash = operation === RESTORE || operation === HARD_DELETE;
  for (const entry of entries) {
    if (!forEverybody.includes(operation) && !view.isOwn(entry)) throw refused('Only the owner can do this');
    // Restoring and deleting need the entry's own mark, so a file can't be restored out of a
    // folder that is itself in the trash. Other operations refuse whatever is in the trash, by
    // itself or with a folder above.
    if (isAboutTrash ? !entry.trashedAt : view.isInTrash(entry)) throw gone();
  }
  if (operation === RENAME && !name?.trim()) throw new HTTPException(400, { message: 'A name is needed' });
  if (operation === SHARE) {
    const isColleague = (userID: string) => backend.data.users.get(userID)?.organizationID === view.user.organizationID;
    if (!sharedUserIDs.every(isColleague)) throw new HTTPException(400, { message: 'This person does not exist' });
  }
  if (operation === MOVE_TO) {
    judgeTarget(view, parentID);
    // withContent starts with the entry itself, so this catches moving folder A into A as well as
    // into a folder below it.
    const isInside = entries.flatMap(view.withContent).some(({ entityID }) => entityID === parentID);
    if (isInside) throw new HTTPException(409, { message: 'A folder cannot be moved into itself' });
  }
}

/** The entry after the change. Those that it destroys are dealt with elsewhere. */
function apply(view: RepositoryView, entry: RepositoryEntry, change: RepositoryChange, now: string): RepositoryEntry {
  const { userID } = view.user;
  // Used by renaming and moving only. Opening, starring, sharing and throwing away leave the time
  // of the last update alone.
  const changed = { updatedAt: now, changedBy: { ...entry.changedBy, [userID]: now } };
  // Taking the user out first keeps a second starring from adding a duplicate.
  const others = entry.starredBy.filter((one) => one !== userID);
  switch (change.operation) {
    case OPEN:
      return { ...entry, openedBy: { ...entry.openedBy, [userID]: now } };
    case RENAME:
      return { ...entry, ...changed, name: change.name!.trim() };
    case STARRED:
      return { ...entry, starredBy: [...others, userID] };
    case REMOVE_STARRED:
      return { ...entry, starredBy: others };
    case SHARE: {
      const people = (change.sharedUserIDs ?? []).filter((one) => one !== entry.owner);
      // Whoever is missing from the new list loses access, and whoever stays keeps the first date.
      // If bram has had it since Monday, [bram, ayu] leaves him Monday and gives ayu now.
      return { ...entry, sharedWith: Object.fromEntries(people.map((one) => [one, entry.sharedWith[one] ?? now])) };
    }
    case TRASH:
      return { ...entry, trashedAt: now };
    case RESTORE: {
      const parent = view.get(entry.parentID);
      // If the old folder is gone or still in the trash, the entry goes to the top, where it can
      // be seen.
      return { ...entry, trashedAt: '', parentID: parent && !view.isInTrash(parent) ? entry.parentID : '' };
    }
    case MOVE_TO:
      return { ...entry, ...changed, parentID: change.parentID ?? '' };
    default:
      return entry;
  }
}

async function destroy({ data, store, files }: Backend, entries: RepositoryEntry[]): Promise<void> {
  entries.forEach(({ entityID }) => data.repositoryEntries.remove(entityID));
  // The contents go after the data file has forgotten them.
  await store.save();
  // Entries with an empty key have no content to remove.
  await Promise.all(entries.map(({ key }) => key && files.remove(key)));
}

/** All or none. */
export async function changeEntries(backend: Backend, user: User, change: RepositoryChange): Promise<void> {
  const view = new RepositoryView(backend, user);
  const entries =
    change.operation === EMPTY_TRASH
      ? view.list(RepositoryListEnum.TRASH, '', '')
      : change.entityIDs.map((entityID) => {
          const entry = view.get(entityID);
          if (!entry || !view.mayOpen(entry)) throw gone();
          return entry;
        });
  if (change.operation === HARD_DELETE || change.operation === EMPTY_TRASH) {
    // Emptying the trash is judged as deleting, because the other rule refuses whatever lies in
    // the trash.
    judge(backend, view, entries, { ...change, operation: HARD_DELETE });
    // Content that was thrown away by itself isn't taken along. It stays in its owner's trash, and
    // restoring it later puts it at the top.
    return destroy(backend, entries.flatMap(view.withContent));
  }
  judge(backend, view, entries, change);
  const now = backend.now().toISOString();
  // What is restored with its folder finds it in its place.
  const foldersFirst = entries.toSorted((one, other) => view.pathOf(one).length - view.pathOf(other).length);
  // Each put is seen by view.get at the next entry. With folder A and its file both in the trash,
  // A comes back first, so the file keeps A as its parent; the other way round it would land at
  // the top.
  for (const entry of foldersFirst) backend.data.repositoryEntries.put(apply(view, entry, change, now));
}

/** What lay in somebody's trash for long enough is gone. */
export async function emptyOldTrash(backend: Backend, user: User): Promise<void> {
  const view = new RepositoryView(backend, user);
  const oldest = dayjs(backend.now()).subtract(DAYS_IN_TRASH, 'day').toISOString();
  // Both times are ISO text, so they compare as times; an entry thrown away exactly 30 days ago
  // goes too.
  const old = view.list(RepositoryListEnum.TRASH, '', '').filter(({ trashedAt }) => trashedAt <= oldest);
  if (old.length > 0) await destroy(backend, old.flatMap(view.withContent));
}
