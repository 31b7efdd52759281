/*
 * Names the values by which the file repository tells apart its items, operations, lists and sort
 * orders. Each constant object shares its name with a type made from its values, so one import
 * serves both running code and type checks.
 */
import { type ValueOf } from './value-of';

export const Kind = {
  FILE: 'file',
  FOLDER: 'folder',
} as const;
export type Kind = ValueOf<typeof Kind>;

/**
 * Some texts, such as `trash` and `starred`, also occur in `RepositoryListEnum`, so the text alone
 * doesn't tell an operation from a list.
 */
export const RepositoryItemOperations = {
  OPEN: 'open',
  RENAME: 'rename',
  STARRED: 'starred',
  SHARE: 'share',
  TRASH: 'trash',
  REMOVE_STARRED: 'remove_starred',
  RESTORE: 'restore',
  MOVE_TO: 'move_to',
  HARD_DELETE: 'hard_delete',
  EMPTY_TRASH: 'empty_trash',
} as const;
export type RepositoryItemOperations = ValueOf<typeof RepositoryItemOperations>;

export const RepositoryListEnum = {
  MY_FILES: 'myFiles',
  SHARED_WITH_ME: 'sharedWithMe',
  RECENT: 'recent',
  STARRED: 'starred',
  TRASH: 'trash',
  FOLDER: 'folder',
  SEARCH: 'search',
} as const;
export type RepositoryListEnum = ValueOf<typeof RepositoryListEnum>;

export const RepositorySortByOptionsEnum = {
  NAME: 'name',
  LAST_MODIFIED: 'lastModified',
  LAST_MODIFIED_BY_ME: 'lastModifiedByMe',
  LAST_OPENED_BY_ME: 'lastOpenedByMe',
  SHARED_DATE: 'sharedDate',
  TRASHED_DATE: 'trashedDate',
  MOST_RELEVANT: 'mostRelevant',
  SIZE: 'size',
} as const;
export type RepositorySortByOptionsEnum = ValueOf<typeof RepositorySortByOptionsEnum>;
