import { type Files, type KeyValueStore } from '@/platform/contracts';
import { type ApiRequest, type ApiResponse } from '@/services/api/send-request';

import { type Life } from './random-lives';

/** What the server throws when it refuses a request. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}

/** Gives the body of the reply, envelope included. */
export type Serve = (request: ApiRequest) => unknown;

const copyOf = <Value>(value: Value): Value =>
  value === undefined ? value : (JSON.parse(JSON.stringify(value)) as Value);

const never = new Promise<never>(() => undefined);

/**
 * A phone on a bad line that is full now and then, and whose app may end at any moment. Its store and its files stay; what
 * the app was doing does not.
 */
export class MortalPhone {
  /** Each request arrives, and so does its reply. */
  isLineGood = false;
  isFull = false;
  /** Nothing leaves the phone then. */
  isOffline = false;
  readonly files = new Map<string, unknown>();
  private readonly stored = new Map<string, string | number | boolean>();
  /** A phone's store has each write at once, a browser's a little later. */
  readonly storingTime: number;
  private readonly onTheirWay = new Set<() => void>();
  private run = {};

  constructor(
    private readonly life: Life,
    private readonly serve: Serve,
  ) {
    this.storingTime = life.choose(0, 0, 40, 300);
  }

  /**
   * Ends the app that runs, if there is one, and begins a new one, in which Ana is signed in. `load` imports all of its
   * modules that the life needs.
   */
  async start<App>(load: () => Promise<App>): Promise<App> {
    this.life.note('the app starts');
    this.life.noteEndOfApp();
    const now = Date.now();
    jest.clearAllTimers();
    jest.setSystemTime(now);
    // What had left the phone may still arrive.
    const sent = [...this.onTheirWay].filter(() => this.life.choose(true, false));
    this.onTheirWay.clear();
    sent.forEach((arrive) => setTimeout(arrive, this.life.choose(10, 2_000)));

    this.run = {};
    jest.resetModules();
    const [keyValueStore, files, sendRequest] = [this.openStore(), this.openFiles(), this.openLine()];
    jest.doMock('@/platform/key-value-store', () => ({ keyValueStore }));
    jest.doMock('@/platform/files', () => ({ files }));
    jest.doMock('@/services/api/send-request', () => ({ sendRequest }));
    const { lastSignedInUser } = await import('@/services/session/personal-data');
    const { authStateRepository } = await import('@/services/session/auth-state');
    lastSignedInUser.set('ana');
    authStateRepository.setStatus('authenticated');
    return load();
  }

  /** From now on all goes well. The app has to be told that there is a network. */
  endTrouble() {
    this.life.note('all is well');
    [this.isLineGood, this.isFull, this.isOffline] = [true, false, false];
  }

  keys = (beginning: string) => [...this.stored.keys()].filter((key) => key.startsWith(beginning));

  /** Whether the app that runs now is still the one that asks. */
  private whileRunning() {
    const { run } = this;
    return () => run === this.run;
  }

  private openStore(): KeyValueStore {
    const isRunning = this.whileRunning();
    const values = new Map(this.stored);
    const lastWrites = new Map<string, Promise<void>>();
    const store = (key: string, value?: string | number | boolean) => {
      if (!isRunning()) return;
      if (value === undefined) this.stored.delete(key);
      else this.stored.set(key, value);
    };
    const write = (key: string, value?: string | number | boolean) => {
      if (value === undefined) values.delete(key);
      else values.set(key, value);
      if (!this.storingTime) return store(key, value);
      const written = new Promise<void>((resolve) => setTimeout(resolve, this.storingTime));
      lastWrites.set(
        key,
        written.then(() => store(key, value)),
      );
    };
    const read = <Type extends string | number | boolean>(key: string, type: string) => {
      const value = values.get(key);
      return typeof value === type ? (value as Type) : undefined;
    };
    return {
      isLost: false,
      getString: (key) => read<string>(key, 'string'),
      getNumber: (key) => read<number>(key, 'number'),
      getBoolean: (key) => read<boolean>(key, 'boolean'),
      set: (key, value) => {
        if (this.isFull) throw new Error('No room');
        write(key, value);
      },
      remove: (key) => write(key),
      clear: () => [...values.keys()].forEach((key) => write(key)),
      keys: () => [...values.keys()],
      settled: (key) => lastWrites.get(key) ?? Promise.resolve(),
      onWriteFailure: () => () => undefined,
    };
  }

  private openFiles(): Partial<Files> {
    const isRunning = this.whileRunning();
    /** Takes a moment, and happens whole or not at all. */
    const step = async <Result>(act: () => Result): Promise<Result> => {
      await this.life.wait(0, 5, 50);
      return isRunning() ? act() : never;
    };
    const write = (path: string, content: unknown) => {
      if (this.isFull) throw new Error('No room');
      this.files.set(path, content);
    };
    const read = (path: string) => {
      if (!this.files.has(path)) throw new Error(`There is no file ${path}`);
      return this.files.get(path);
    };
    return {
      uri: (path) => path,
      exists: (path) => step(() => this.files.has(path)),
      size: () => step(() => 1),
      list: (folder) =>
        step(() =>
          [...this.files.keys()]
            .filter((path) => path.startsWith(`${folder}/`))
            .map((path) => path.slice(folder.length + 1)),
        ),
      write: (path, content) => step(() => write(path, content)),
      formPart: (path, { name }) =>
        step(() => {
          read(path);
          return new File([], name);
        }),
      adopt: (uri, path) => step(() => write(path, uri)),
      lend: async (path, readContent) => readContent((await step(() => read(path))) as Blob),
      copy: (from, to) => step(() => write(to, read(from))),
      move: (from, to) =>
        step(() => {
          this.files.set(to, read(from));
          this.files.delete(from);
        }),
      remove: (path) =>
        step(() => {
          const gone = [...this.files.keys()].filter((one) => one === path || one.startsWith(`${path}/`));
          gone.forEach((one) => this.files.delete(one));
        }),
      discard: () => undefined,
    };
  }

  private getFate() {
    if (this.isOffline) return 'is lost';
    return this.isLineGood ? 'arrives' : this.life.choose('arrives', 'arrives', 'is lost', 'loses its reply');
  }

  private openLine() {
    const isRunning = this.whileRunning();
    return async (_address: string, sent: ApiRequest): Promise<ApiResponse> => {
      const { life } = this;
      const request = { ...sent, data: sent.data instanceof FormData ? sent.data : copyOf(sent.data) };
      const name = `${request.method} ${request.url.split('?')[0]!.split('/').slice(-2).join('/')}`;
      const fate = this.getFate();
      let reply: ApiResponse = { ok: false, problem: 'NETWORK_ERROR' };
      const arrive = () => {
        this.onTheirWay.delete(arrive);
        reply = this.answer(request);
        life.note(`  ${name} ${fate}${reply.ok ? '' : `, refused: ${JSON.stringify(reply.data)}`}`);
      };
      if (fate === 'is lost') life.note(`  ${name} is lost`);
      else this.onTheirWay.add(arrive);
      await life.wait(20, 400, 3_000);
      if (fate !== 'is lost') arrive();
      await life.wait(20, 400, 3_000);
      if (!isRunning()) return never;
      return fate === 'arrives' ? reply : { ok: false, problem: 'NETWORK_ERROR' };
    };
  }

  private answer(request: ApiRequest): ApiResponse {
    try {
      return { ok: true, problem: null, status: 200, data: copyOf(this.serve(request)) as never };
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      return { ok: false, problem: 'CLIENT_ERROR', status: error.status, data: { message: error.message } as never };
    }
  }
}
