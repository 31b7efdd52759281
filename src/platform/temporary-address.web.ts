/** The address says nothing of the file, so its name follows behind a "#", where browsers ignore it. */
export const temporaryAddress = (content: Blob, name: string) =>
  `${URL.createObjectURL(content)}#${encodeURIComponent(name)}`;
