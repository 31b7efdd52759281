/** What can be done with a file: a photo is shown, a video played, and a document only opened elsewhere. */
export type FileKind = 'photo' | 'video' | 'document';
