/** Runs in the worker, which Expo doesn't build. Older Safaris give promises where others give what they promise. */
const program = `
  const PIECE = 4 * 1024 * 1024;

  async function write([folder, name, content]) {
    const root = await navigator.storage.getDirectory();
    const file = await (await root.getDirectoryHandle(folder)).getFileHandle(name, { create: true });
    const access = await file.createSyncAccessHandle();
    try {
      for (let start = 0; start < content.size; start += PIECE) {
        access.write(await content.slice(start, start + PIECE).arrayBuffer(), { at: start });
      }
      await access.flush();
      if ((await access.getSize()) !== content.size) throw new DOMException('No room', 'QuotaExceededError');
    } finally {
      await access.close();
    }
  }

  onmessage = ({ data }) => write(data).then(() => postMessage(''), ({ name }) => postMessage(name));
`;

/** What is being written lies apart, and takes its place when it is complete. */
const FOLDER = 'unfinished';

let emptied: Promise<unknown> | undefined;

async function openFolder() {
  const root = await navigator.storage.getDirectory();
  // What an earlier page hasn't finished goes.
  emptied ??= root.removeEntry(FOLDER, { recursive: true }).catch(() => undefined);
  await emptied;
  return root.getDirectoryHandle(FOLDER, { create: true });
}

/** In Safari before 26, only a worker may write files. Fails with a `QuotaExceededError` when there is no room. */
export async function writeInWorker(target: FileSystemDirectoryHandle, name: string, content: Blob): Promise<void> {
  const unfinished = await openFolder();
  const draft = crypto.randomUUID();
  const address = URL.createObjectURL(new Blob([program], { type: 'text/javascript' }));
  const worker = new Worker(address);
  try {
    const failure = await new Promise<string>((resolve) => {
      worker.onmessage = ({ data }: MessageEvent<string>) => resolve(data);
      worker.onerror = () => resolve('UnknownError');
      worker.postMessage([FOLDER, draft, content]);
    });
    if (failure) throw new DOMException('The worker could not write', failure);
    const file = await unfinished.getFileHandle(draft);
    // Old and new browsers have it, but not the types.
    await (file as unknown as { move(to: FileSystemDirectoryHandle, name: string): Promise<void> }).move(target, name);
  } catch (error) {
    await unfinished.removeEntry(draft).catch(() => undefined);
    throw error;
  } finally {
    worker.terminate();
    URL.revokeObjectURL(address);
  }
}
