import { mkdirSync, rmSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/** The content of uploaded files, in a folder of its own beside the data file. */
export class Files {
  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true });
  }

  /** `key` must be one that this back end has made. */
  write(key: string, content: Uint8Array): Promise<void> {
    return writeFile(join(this.folder, key), content, { mode: 0o600 });
  }

  read(key: string): Promise<Buffer> {
    return readFile(join(this.folder, key));
  }

  clear(): void {
    rmSync(this.folder, { recursive: true, force: true });
    mkdirSync(this.folder);
  }
}
