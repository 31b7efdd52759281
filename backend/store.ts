import { randomBytes } from 'node:crypto';
import { constants, mkdirSync, readFileSync } from 'node:fs';
import { appendFile, rename, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';

import { type Sampling } from '#data/sampling';

export interface Table<Row> {
  id(row: Row): string;
  /** The rows after a reset, and when the data file doesn't know the table yet. */
  sample(sampling: Sampling): Row[];
  /** How `GET /_dev/state` shows a row. A table without this stays out of it. */
  inState?(row: Row): unknown;
}

/** Lets TypeScript check a table against its row. */
export const table = <Row>(definition: Table<Row>): Table<Row> => definition;

/** Settings that outlive a restart; a reset keeps the secret. */
export interface StoreSettings {
  tokenSecret: string;
  /** How far the back end's clock is moved from the machine's. */
  clockOffsetMs: number;
  /** How long an access token holds. */
  tokenSeconds: number;
}

type Tables = Record<string, Table<unknown>>;
type RowsOf<T> = T extends Table<infer Row> ? Rows<Row> : never;
export type Data<T extends Tables> = { readonly [Name in keyof T]: RowsOf<T[Name]> };

type RowChange = { put: unknown } | { remove: string };

/**
 * The rows of one table, in the order in which they came. Rows are frozen: a change is a `put` of a new row, so
 * nothing can change in memory without reaching the file.
 */
export class Rows<Row> {
  private readonly rows = new Map<string, Row>();

  constructor(
    private readonly id: (row: Row) => string,
    private readonly onChange: (change: RowChange | 'all') => void,
  ) {}

  all(): Row[] {
    return [...this.rows.values()];
  }

  get(id: string): Row | undefined {
    return this.rows.get(id);
  }

  /** Adds the row, or replaces the one with its id. It is kept as it will be after a restart. */
  put(row: Row): void {
    const kept = deepFreeze(JSON.parse(JSON.stringify(row)) as Row);
    this.rows.set(this.id(kept), kept);
    this.onChange({ put: kept });
  }

  remove(id: string): void {
    if (this.rows.delete(id)) this.onChange({ remove: id });
  }

  replaceAll(rows: Row[]): void {
    this.rows.clear();
    this.onChange('all');
    rows.forEach((row) => this.put(row));
  }
}

type Change = RowChange & { table: string };

/** After so many characters of changes the file is written anew, or a long day would fill the disk. */
const maxAppended = 100_000_000;

/**
 * All data in memory, and in one file. The file begins with everything as it was at some moment; after that comes a line
 * for each save, with what had changed.
 */
export class Store<T extends Tables> {
  readonly data: Data<T>;
  private currentSettings: StoreSettings;
  /** What the file lacks. After "all" it is written anew. */
  private unwritten: Change[] | 'all' = 'all';
  private writing: Promise<void> | undefined;
  private appended = 0;

  /** Reads the file if there is one and `fresh` is off; what it lacks is filled with sample data. */
  constructor(
    private readonly tables: T,
    private readonly file: string,
    sampling: (clockOffsetMs: number) => Sampling,
    fresh = false,
  ) {
    const stored = fresh ? undefined : readStored(file);
    this.currentSettings = {
      tokenSecret: randomBytes(32).toString('hex'),
      clockOffsetMs: 0,
      tokenSeconds: 3600,
      ...stored?.settings,
    };
    const entries = Object.entries(tables).map(([name, { id }]) => [
      name,
      new Rows(id, (change) => this.note(change === 'all' ? change : { table: name, ...change })),
    ]);
    this.data = Object.fromEntries(entries) as Data<T>;
    for (const [name, { sample }] of Object.entries(tables)) {
      this.rows(name).replaceAll(stored?.tables[name] ?? sample(sampling(this.settings.clockOffsetMs)));
    }
    for (const change of stored?.changes ?? []) {
      // The file may know a table that is no more.
      if (!(change.table in tables)) continue;
      if ('put' in change) this.rows(change.table).put(change.put);
      else this.rows(change.table).remove(change.remove);
    }
    mkdirSync(dirname(file), { recursive: true });
  }

  get settings(): Readonly<StoreSettings> {
    return this.currentSettings;
  }

  changeSettings(change: Partial<Omit<StoreSettings, 'tokenSecret'>>): void {
    this.currentSettings = { ...this.currentSettings, ...change };
    this.note('all');
  }

  reset(settings: Omit<StoreSettings, 'tokenSecret'>, sampling: Sampling): void {
    this.changeSettings(settings);
    for (const [name, { sample }] of Object.entries(this.tables)) this.rows(name).replaceAll(sample(sampling));
  }

  /** What `GET /_dev/state` shows. */
  state(): Record<string, unknown[]> {
    const shown = Object.entries(this.tables).flatMap(([name, { inState }]) =>
      inState ? [[name, this.rows(name).all().map(inState)] as const] : [],
    );
    return Object.fromEntries(shown);
  }

  /**
   * Resolves when every change so far is in the file; does nothing if there is none. Each HTTP request waits for it
   * before its reply, so a reply that says "stored" holds through a crash. Web socket handlers call it themselves.
   */
  async save(): Promise<void> {
    while (this.unwritten === 'all' || this.unwritten.length || this.writing) {
      this.writing ??= this.write().finally(() => {
        this.writing = undefined;
      });
      await this.writing;
    }
  }

  private note(change: Change | 'all'): void {
    if (change === 'all') this.unwritten = change;
    else if (this.unwritten !== 'all') this.unwritten.push(change);
  }

  private async write(): Promise<void> {
    const { unwritten } = this;
    this.unwritten = [];
    try {
      if (unwritten === 'all') await this.replaceFile();
      else await this.append(unwritten);
    } catch (error) {
      this.unwritten = 'all';
      // Half a line may stand in the file now, or the file is gone: `save` goes on with a new one.
      if (unwritten === 'all') throw error;
    }
  }

  private async append(changes: Change[]): Promise<void> {
    const line = `${JSON.stringify(changes)}\n`;
    // Without the usual flag that makes a missing file: its beginning would be missing, too.
    await appendFile(this.file, line, { flag: constants.O_WRONLY | constants.O_APPEND });
    this.appended += line.length;
    if (this.appended > maxAppended) this.unwritten = 'all';
  }

  private async replaceFile(): Promise<void> {
    const tables = Object.keys(this.tables).map((name) => {
      const rows = this.rows(name).all();
      return `${JSON.stringify(name)}:[${rows.map((row) => JSON.stringify(row)).join(',\n')}]`;
    });
    const text = `{"settings":${JSON.stringify(this.settings)},\n"tables":{${tables.join(',\n')}}}\n`;
    const temporary = `${this.file}.${process.pid}.tmp`;
    await writeFile(temporary, text, { mode: 0o600 });
    await rename(temporary, this.file);
    this.appended = 0;
  }

  private rows(name: string): Rows<unknown> {
    return this.data[name] as Rows<unknown>;
  }
}

interface Stored {
  settings: StoreSettings;
  tables: Record<string, unknown[] | undefined>;
  /** What came after that, from the first to the last. */
  changes: Change[];
}

function readStored(file: string): Stored | undefined {
  let text: string;
  try {
    text = readFileSync(file, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
    throw error;
  }
  // Only the line of a save begins with a bracket.
  const [beginning = '', ...saves] = text.split(/\n(?=\[)/);
  // The process ended while it wrote the last one, so nobody was told that this is saved.
  if (!text.endsWith('\n')) saves.pop();
  try {
    const { settings, tables } = JSON.parse(beginning) as Stored;
    if (settings && tables) return { settings, tables, changes: saves.flatMap((save) => JSON.parse(save) as Change[]) };
  } catch {
    // Told below, together with a file that holds something else.
  }
  throw new Error(`${file} isn't a data file of this back end. Start with --fresh to replace it.`);
}

function deepFreeze<Value>(value: Value): Value {
  if (typeof value === 'object' && value !== null) {
    Object.values(value).forEach(deepFreeze);
    Object.freeze(value);
  }
  return value;
}
