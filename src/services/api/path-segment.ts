/**
 * Encodes a value from outside as one segment of a path. Ids come from addresses that anyone can write, and a "/" or
 * ".." in one would lead the request to another path of the back end.
 */
export function pathSegment(value: string): string {
  if (!value || value === '.' || value === '..' || /[/\\]/.test(value)) {
    throw new Error("This address holds an id that can't be right");
  }
  return encodeURIComponent(value);
}
