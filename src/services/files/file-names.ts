import { dayjs } from '@/domain/dates';

export const padZeroes = (value: number | string, width: number): string => String(value).padStart(width, '0');

/** Local time, to the second. */
export const timeStamp = () => dayjs().format('YYYYMMDD-HHmmss');

const given = new Set<string>();

/**
 * The name of the next file at a position, without its extension. What is known of a file is kept under it, so a photo, a
 * video and a document of the same second never share one.
 */
export function getQuestionAttachmentPath(position: number, base: string): string {
  const path = `${base}-${padZeroes(position + 1, 3)}-${timeStamp()}`;
  let free = path;
  for (let count = 2; given.has(free); count++) free = `${path}-${count}`;
  given.add(free);
  return free;
}

/** What a file's name says about its kind. Other people named some of these files. */
export const getExtension = (name: string) => name.slice(name.lastIndexOf('.') + 1).replace(/[^a-z0-9]/gi, '');

/** The path without its last part. */
export const getFolderPath = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')));

const mimeTypes = new Map(
  Object.entries({
    gif: 'image/gif',
    jpg: 'image/jpeg',
    jpeg: 'image/jpeg',
    png: 'image/png',
    webp: 'image/webp',
    pdf: 'application/pdf',
    doc: 'application/msword',
    docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    xls: 'application/vnd.ms-excel',
    xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    ppt: 'application/vnd.ms-powerpoint',
    pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
    csv: 'text/csv',
    txt: 'text/plain',
    apk: 'application/vnd.android.package-archive',
    mp4: 'video/mp4',
    mov: 'video/quicktime',
    avi: 'video/x-msvideo',
    webm: 'video/webm',
  }),
);

/** Empty for a kind that the app doesn't know. */
export const getMimeType = (name: string): string => mimeTypes.get(getExtension(name).toLowerCase()) ?? '';

/** The extension of a file of this kind, without the point. Empty for a kind that the app doesn't know. */
export const getEnding = (mimeType: string): string =>
  [...mimeTypes].find(([, known]) => known === mimeType)?.[0] ?? '';
