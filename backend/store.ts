import { randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync } from 'node:fs';
import { rename, writeFile } from 'node:fs/promises';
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

/**
 * The rows of one table, in the order in which they came. Rows are frozen: a change is a `put` of a new row, so
 * nothing can change in memory without reaching the file.
 */
export class Rows<Row> {
  private readonly rows = new Map<string, { row: Row; text: string }>();

  constructor(
    private readonly id: (row: Row) => string,
    private readonly onChange: () => void,
  ) {}

  all(): Row[] {
    return Array.from(this.rows.values(), ({ row }) => row);
  }

  get(id: string): Row | undefined {
    return this.rows.get(id)?.row;
  }

  /** Adds the row, or replaces the one with its id. It is kept as it will be after a restart. */
  put(row: Row): void {
    const text = JSON.stringify(row);
    this.rows.set(this.id(row), { row: deepFreeze(JSON.parse(text) as Row), text });
    this.onChange();
  }

  remove(id: string): void {
    if (this.rows.delete(id)) this.onChange();
  }

  replaceAll(rows: Row[]): void {
    this.rows.clear();
    this.onChange();
    rows.forEach((row) => this.put(row));
  }

  toText(): string {
    return `[${Array.from(this.rows.values(), ({ text }) => text).join(',\n')}]`;
  }
}

/** All data in memory, and in one file that is replaced as a whole. */
export class Store<T extends Tables> {
  readonly data: Data<T>;
  private currentSettings: StoreSettings;
  private unwritten = false;
  private writing: Promise<void> | undefined;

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
    const changed = () => {
      this.unwritten = true;
    };
    const entries = Object.entries(tables).map(([name, { id }]) => [name, new Rows(id, changed)]);
    this.data = Object.fromEntries(entries) as Data<T>;
    for (const [name, { sample }] of Object.entries(tables)) {
      this.rows(name).replaceAll(stored?.tables[name] ?? sample(sampling(this.settings.clockOffsetMs)));
    }
    mkdirSync(dirname(file), { recursive: true });
  }

  get settings(): Readonly<StoreSettings> {
    return this.currentSettings;
  }

  changeSettings(change: Partial<Omit<StoreSettings, 'tokenSecret'>>): void {
    this.currentSettings = { ...this.currentSettings, ...change };
    this.unwritten = true;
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
    while (this.unwritten || this.writing) {
      this.writing ??= this.write().finally(() => {
        this.writing = undefined;
      });
      await this.writing;
    }
  }

  private async write(): Promise<void> {
    const tables = Object.keys(this.tables).map((name) => `${JSON.stringify(name)}:${this.rows(name).toText()}`);
    const text = `{"settings":${JSON.stringify(this.settings)},\n"tables":{${tables.join(',\n')}}}\n`;
    const temporary = `${this.file}.${process.pid}.tmp`;
    this.unwritten = false;
    try {
      await writeFile(temporary, text, { mode: 0o600 });
      await rename(temporary, this.file);
    } catch (error) {
      this.unwritten = true;
      throw error;
    }
  }

  private rows(name: string): Rows<unknown> {
    return this.data[name] as Rows<unknown>;
  }
}

interface Stored {
  settings: StoreSettings;
  tables: Record<string, unknown[] | undefined>;
}

function readStored(file: string): Stored | undefined {
  let text: string;
  try {
    text = readFileSync(file, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
    throw error;
  }
  try {
    const stored = JSON.parse(text) as Stored;
    if (stored.settings && stored.tables) return stored;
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
