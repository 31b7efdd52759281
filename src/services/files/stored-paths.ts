import { envConfig } from '@/services/env-config';

/** A file of an issue's message: the message holds its path in cloud storage, and nothing else gives its address. */
export const toStoragePath = (path: string) => `${envConfig.storageBucket}/${path}`;

export const isStoragePath = (path: string) => path.startsWith('gs://');

/** One that is in cloud storage. Everything else is a path on the phone. */
export const isStoredPath = (path: string) => path.startsWith('report/');

/** What the server calls a file that was uploaded for something else than a report. Paths on a phone lead through folders. */
export const isReferenceKey = (path: string) => path !== '' && !path.includes('/');

/** An uploaded file also stays where it was on the phone that sent it, until what it belongs to is submitted. */
export function getLocalPath(path: string): string {
  if (!isStoredPath(path)) return path;
  const [, , siteID, , reportID, name] = path.split('/');
  return `${siteID}/${reportID}/${name}`;
}
