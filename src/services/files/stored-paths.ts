/** One that is in cloud storage. Everything else is a path on the phone. */
export const isStoredPath = (path: string) => path.startsWith('report/');

/** An uploaded file also stays where it was on the phone that sent it, until what it belongs to is submitted. */
export function getLocalPath(path: string): string {
  if (!isStoredPath(path)) return path;
  const [, , siteID, , reportID, name] = path.split('/');
  return `${siteID}/${reportID}/${name}`;
}
