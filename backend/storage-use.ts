import { type Backend } from './backend';
import { type RepositoryEntry } from './data/repository-entries';

const kindOf = (type: string) =>
  type.startsWith('image/') ? 'photos' : type.startsWith('video/') ? 'videos' : 'documents';

/** How much room an organisation's files take, in bytes, by kinds. What several records name counts once. */
export function storageUse({ data }: Backend, organizationID: string) {
  const contents = new Map<string, { kind: string; size: number }>();
  const isOwn = (file: { organizationID: string }) => file.organizationID === organizationID;
  for (const { referenceKey, type, size } of data.uploads.all().filter(isOwn)) {
    contents.set(referenceKey, { kind: kindOf(type), size });
  }
  for (const { key, type, size } of data.storedFiles.all().filter(isOwn)) {
    contents.set(key, { kind: kindOf(type), size });
  }
  /** Whether the entry was put there by itself, or with a folder above it. */
  const isInTrash = ({ trashedAt, parentID }: RepositoryEntry): boolean => {
    const parent = data.repositoryEntries.get(parentID);
    return trashedAt !== '' || (parent !== undefined && isInTrash(parent));
  };
  for (const entry of data.repositoryEntries.all().filter(isOwn)) {
    contents.set(entry.entityID, { kind: isInTrash(entry) ? 'trash' : kindOf(entry.mimeType), size: entry.size });
  }
  const byKind: Record<string, number> = { documents: 0, photos: 0, videos: 0, LMS: 0, trash: 0 };
  let total = 0;
  for (const { kind, size } of contents.values()) {
    byKind[kind]! += size;
    total += size;
  }
  return { total, byKind };
}
