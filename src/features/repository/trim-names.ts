/** At most so many letters of a file's name, the last of them its extension. */
export function trimFileStr(name: string, most: number): string {
  if (name.length <= most) return name;
  const dot = name.lastIndexOf('.');
  const extension = name.slice(dot < 0 ? -1 : dot);
  return `${name.slice(0, Math.max(0, most - 3 - extension.length))}...${extension}`;
}

/** A folder's name, so that others have room beside it. */
export const trimFolderName = (name: string) => (name.length > 40 ? `${name.slice(0, 27)}...` : name);
