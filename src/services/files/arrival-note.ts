import { storage } from '@/services/stores/storage';

/** It is in the store as soon as a file is taken or picked, and until what it belongs to names the stored file. */
const ENTRY = 'arriving-files';

/** Their temporary addresses, which end with the app. */
const arriving = new Set<string>();

function write(): void {
  if (arriving.size > 0) storage.set(ENTRY, arriving.size);
  else storage.remove(ENTRY);
}

/** Tells the next start of the app which files it would look for in vain. */
export const arrivalNote = {
  add(uri: string): void {
    arriving.add(uri);
    write();
  },

  end(uri: string): void {
    if (arriving.delete(uri)) write();
  },

  /** How many files were lost with the end of the app. Only true until the first one comes. */
  countLost: (): number => storage.getNumber(ENTRY) ?? 0,

  forgetLost: write,
};
