/*
 * Keeps the files and folders of an organization, what each user has there, and how much storage
 * is used. A `RepositoryItem` is built from the acting user and a source: its constructor first
 * settles the organization and the people, then the field rules fill in the rest. `createdBy` has
 * to be filled before `lastOpenedBy` and `lastUpdatedBy`, which use it as their key.
 */
import { type Kind } from '@/domain/file-repository';
import { type ValueOf } from '@/domain/value-of';

import { always, or, unchanged } from './fill-rules';
import { record } from './record';
import { now } from './times';

/**
 * `RepositoryItem` starts with no linked services, even if its source lists some.
 */
export const LinkedService = {
  ISSUE_TRACKER: 'issueTracker',
  LMS: 'LMS',
} as const;
export type LinkedService = ValueOf<typeof LinkedService>;

/** The kinds of content whose storage is counted. */
export const RepositoryEntitiesEnum = {
  DOCUMENTS: 'documents',
  PHOTOS: 'photos',
  VIDEOS: 'videos',
  LMS: 'LMS',
  TRASH: 'trash',
} as const;
export type RepositoryEntitiesEnum = ValueOf<typeof RepositoryEntitiesEnum>;

/**
 * Gives `{ u1: time }` for an item created by `u1`. The date is copied, so changing it later
 * doesn't alter the other times of the item.
 */
const byCreator = ({ createdBy }: { createdBy: string }, time: Date): Record<string, Date> => ({
  [createdBy]: new Date(time),
});

/** A file or a folder. */
export class RepositoryItem extends record({
  organizationID: or(''),
  entityID: or(''),
  name: unchanged<string>(),
  fileType: unchanged<string>(),
  mimeType: unchanged<string>(),
  storageReferenceID: or(''),
  kind: unchanged<Kind>(),
  extension: or(''),
  /** The folder's `entityID`; empty at the top. */
  parentID: or(''),
  size: unchanged<number>(),
  thumbnailURL: or(''),
  owner: or(''),
  createdAt: always(now),
  createdBy: or(''),
  updatedAt: or(now),
  updatedBy: or(''),
  lastOpenedBy: or(byCreator),
  lastUpdatedBy: or(byCreator),
  lastUpdatedAt: always<Date | null>(null),
  signedURL: or(''),
  filePath: or(''),
  isDeleted: or(false),
  deletedAt: or<Date | null>(null),
  deletedBy: or(''),
  sharedAt: or({}),
  sharedBy: or({}),
  linkedServices: always<LinkedService[]>([]),
}) {
  /** What the source leaves open is the acting user's. */
  constructor(
    context: { user: { organizationID: string; userID: string } },
    source: { organizationID?: string; owner?: string; createdBy?: string; updatedBy?: string },
    time?: Date,
  ) {
    // `||` treats an empty text like a missing one: `owner: ''` becomes the acting user's ID. The
    // four values follow the spread so that they win over it, and the source itself isn't changed.
    const values = {
      ...source,
      organizationID: source.organizationID || context.user.organizationID,
      owner: source.owner || context.user.userID,
      createdBy: source.createdBy || context.user.userID,
      updatedBy: source.updatedBy || context.user.userID,
    };
    // An undefined `time` triggers the default of the base constructor, which is the current time.
    super(values, time);
  }
}

/** What one user has in the repository. */
export class UserRepository extends record({
  organizationID: or(''),
  userID: or(''),
  myFiles: or([]),
  starred: or([]),
  trash: or([]),
  sharedWithMe: or([]),
  usedStorageGB: or(0),
}) {}

/**
 * `allocationPerEntity` is partial, so a reader has to allow for kinds without an entry. The total
 * is in GB, so the two can't be compared without converting.
 */
export class RepositoryUsageTracker extends record({
  organizationID: or(''),
  totalUsedStorageGB: or(0),
  currentUserCount: or(0),
  /** In MB. */
  allocationPerEntity: or<Partial<Record<RepositoryEntitiesEnum, number>>>({}),
}) {}
