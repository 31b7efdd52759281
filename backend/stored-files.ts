import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';

import { type Backend } from './backend';
import { readSamplePath } from './data/sample-pictures';
import { type StoredFile } from './data/stored-files';
import { type User } from './data/users';
import { drawSample } from './draw-samples';

type FoundFile = Pick<StoredFile, 'key' | 'type'>;

/** Whatever belongs to one organisation: a person, a report, an issue. */
type Owned = Pick<User, 'organizationID'>;

/** Files of reports, which phones put there, and of issues, which come from uploads. */
export const isOwnPath = ({ organizationID }: Owned, path: string) =>
  ['report', 'issue'].some((kind) => path.startsWith(`${kind}/${organizationID}/`));

/** What can be read under this path. Sample pictures are drawn now, if nobody asked for them before. */
export async function findFile({ data, files }: Backend, path: string): Promise<FoundFile | undefined> {
  const stored = data.storedFiles.get(path);
  const sample = readSamplePath(path);
  if (stored || !sample) return stored;
  const key = `sample-${sample.number}.${sample.isVideo ? 'webm' : 'jpg'}`;
  await files.make(key, () => drawSample(sample));
  return { key, type: sample.isVideo ? 'video/webm' : 'image/jpeg' };
}

const addressSeconds = 3600;

/**
 * For a picture or a player, which can't send a header. It ends, and the app asks for a new one. Who names a file of
 * another organisation gets an address that opens nothing.
 */
export async function signedAddress({ tokens }: Backend, owner: Owned, origin: string, path: string): Promise<string> {
  const [, , , kind = '', , name = ''] = path.split('/');
  const token = isOwnPath(owner, path) ? await tokens.issue('file', path, addressSeconds) : '';
  return `${origin}/signed-files/${kind}/${encodeURIComponent(name)}?token=${token}`;
}

type Content = Pick<StoredFile, 'path' | 'key' | 'type' | 'metadata'>;

/** Puts the file, whose content has arrived, in the place of an older one with its path. */
export async function keepFile(backend: Backend, { userID, organizationID }: User, content: Content) {
  const { data, files } = backend;
  const size = (await files.size(content.key)) ?? 0;
  const checksum = await files.checksum(content.key);
  const older = data.storedFiles.get(content.path);
  const updatedAt = backend.now().toISOString();
  const file: StoredFile = {
    ...content,
    organizationID,
    userID,
    size,
    checksum,
    updatedAt,
    createdAt: older?.createdAt ?? updatedAt,
    downloadToken: randomUUID(),
  };
  data.storedFiles.put(file);
  if (older && older.key !== file.key) await removeContent(backend, older);
  return file;
}

/**
 * Puts files that the person has uploaded to where the files of an issue lie, and gives their paths in the same order. An
 * upload that is named again, because a reply was lost, keeps its path.
 */
export function storeIssueFiles(backend: Backend, user: User, issueID: string, referenceKeys: string[]) {
  const uploads = referenceKeys.map((key) => backend.data.uploads.get(key));
  const paths = uploads.map(async (upload) => {
    if (upload?.userID !== user.userID) throw new HTTPException(400, { message: 'This file has not been uploaded' });
    const { referenceKey: key, type, name } = upload;
    const [, kind = 'document'] = /^(image|video)\//.exec(type) ?? [];
    const folder = kind === 'image' ? 'photo' : kind;
    const path = `issue/${user.organizationID}/${issueID}/${folder}/${key}/${name.replaceAll('/', '_')}`;
    if (!backend.data.storedFiles.get(path)) await keepFile(backend, user, { path, key, type, metadata: {} });
    return path;
  });
  return Promise.all(paths);
}

export async function deleteFile(backend: Backend, file: StoredFile): Promise<void> {
  backend.data.storedFiles.remove(file.path);
  await removeContent(backend, file);
}

/** The content goes after the data file has forgotten it, so that a crash in between leaves nothing without content. */
async function removeContent({ store, files }: Backend, { key }: StoredFile) {
  await store.save();
  await files.remove(key);
}
