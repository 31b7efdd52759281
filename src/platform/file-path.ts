/**
 * The folders and the name in a path. Parts of paths come from ids and file names of others, so nothing in them may
 * lead out of the app's documents.
 */
export function pathParts(path: string): string[] {
  const parts = path.split('/');
  if (parts.some((part) => part === '' || part === '.' || part === '..' || part.includes('\\'))) {
    throw new Error(`Not a file path: ${path}`);
  }
  return parts;
}
