import { createHash } from 'node:crypto';
import { constants, createReadStream, mkdirSync, rmSync } from 'node:fs';
import { open, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/** The content of uploaded files, in a folder of its own beside the data file. A `key` is one that this back end made. */
export class Files {
  private readonly making = new Map<string, Promise<void>>();

  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true });
  }

  write(key: string, content: Uint8Array): Promise<void> {
    return writeFile(this.pathOf(key), content, { mode: 0o600 });
  }

  /** Makes a file when it is first asked for. Whoever asks meanwhile waits for it. */
  async make(key: string, content: () => Promise<Uint8Array>): Promise<void> {
    if (!this.making.has(key) && (await this.size(key)) !== undefined) return;
    const making = this.making.get(key) ?? content().then((bytes) => this.write(key, bytes));
    this.making.set(key, making);
    await making.finally(() => this.making.delete(key));
  }

  /** For a file that comes in pieces, of which any may come twice. */
  async writeAt(key: string, offset: number, content: Uint8Array): Promise<void> {
    const file = await open(this.pathOf(key), constants.O_CREAT | constants.O_WRONLY, 0o600);
    try {
      let written = 0;
      while (written < content.length) {
        written += (await file.write(content, written, content.length - written, offset + written)).bytesWritten;
      }
    } finally {
      await file.close();
    }
  }

  /** Nothing when there is no such file. */
  async size(key: string): Promise<number | undefined> {
    return (await stat(this.pathOf(key)).catch(() => undefined))?.size;
  }

  /** Both ends belong to it. */
  read(key: string, range?: { start: number; end: number }) {
    return createReadStream(this.pathOf(key), range);
  }

  /** SHA-256 as hexadecimal text. */
  async checksum(key: string): Promise<string> {
    const hash = createHash('sha256');
    for await (const chunk of this.read(key)) hash.update(chunk as Buffer);
    return hash.digest('hex');
  }

  remove(key: string): Promise<void> {
    return rm(this.pathOf(key), { force: true });
  }

  clear(): void {
    rmSync(this.folder, { recursive: true, force: true });
    mkdirSync(this.folder);
  }

  pathOf(key: string): string {
    return join(this.folder, key);
  }
}
