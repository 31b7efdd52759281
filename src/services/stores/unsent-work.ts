import { getJSONText } from '@/domain/json-text';
import { withoutNulls } from '@/domain/without-nulls';
import { type KeyValueStore } from '@/platform/contracts';

/** All that can be unsent. A sign-out looks here for what it leaves alone: the code that writes it may not be loaded. */
const kinds = [
  'questionnaires',
  'stock-audits',
  'drafts',
  'uploads',
  'repository-uploads',
  'team-reviews',
  'attempts',
] as const;
export type UnsentWorkKind = (typeof kinds)[number];

/** Given by the caller, so that this can also be measured without a phone or a browser. */
export interface UnsentWorkGround {
  storage: KeyValueStore;
  /** Whose work it is: the person who signed in last. */
  getUserID(): string | undefined;
  /** Told the name of an entry that holds no JSON. */
  onUnreadable(name: string): void;
  /** Told how many characters the store refused. */
  onRefused(cause: unknown, size: number): void;
}

/** Whether an entry of the store holds work that no server has yet, of whomever. */
export const isUnsentWork = (name: string): boolean =>
  kinds.some((kind) => name.startsWith(`${kind}/`) || name.startsWith(`${kind}-unreadable/`));

/** `read` gives the entry as it is now, without reading the store where that can be saved. */
type Follower<Value> = (key: string, read: () => Value | undefined) => void;

/**
 * Work of one kind that the server doesn't have yet, an entry each. It outlives a sign-out, and only its own person finds
 * it again. A write is visible to later reads at once; its promise tells whether it was stored.
 */
export class UnsentWork<Value extends object> {
  /** By the names of entries: changes that a full phone refused to store. They can still go to the server. */
  private readonly refused = new Map<string, string>();
  private readonly followers = new Set<Follower<Value>>();
  /** What was changed last: with each answer, the same work is read again. */
  private latest?: { text: string; value: Value };

  constructor(
    private readonly kind: UnsentWorkKind,
    private readonly ground: UnsentWorkGround,
  ) {}

  /** Told of each entry that was written or removed, whoever did it. Gives the operation that ends it. */
  follow(notify: Follower<Value>): () => void {
    this.followers.add(notify);
    return () => void this.followers.delete(notify);
  }

  has = (key: string): boolean => this.getText(key) !== undefined;

  keys(): string[] {
    const beginning = this.nameOf('');
    const names = this.ground.storage.keys().filter((name) => name.startsWith(beginning));
    return names.map((name) => name.slice(beginning.length));
  }

  read(key: string): Value | undefined {
    const text = this.getText(key);
    if (text && text === this.latest?.text) return this.latest.value;
    return text ? this.parse(this.nameOf(key), text) : undefined;
  }

  /** A text that can't be read is kept beside the new one: somebody may still get the work out of it. */
  async write(key: string, value: Value): Promise<void> {
    await this.put(key, JSON.stringify(value));
  }

  /**
   * Writes work that is there. It can be read from now on, also when the store refuses it. Later reads give the value
   * itself, so nobody may change it in place.
   */
  async change(key: string, value: Value): Promise<void> {
    const text = getJSONText(value);
    this.latest = { text, value };
    try {
      this.store(key, text, () => value);
    } catch (error) {
      this.refused.set(this.nameOf(key), text);
      this.tell(key, () => value);
      throw error;
    }
    await this.ground.storage.settled(this.nameOf(key));
  }

  /** The old entry goes only after the store has confirmed the new one. */
  async move(oldKey: string, newKey: string): Promise<void> {
    let moved;
    // A change may reach the old entry while the store confirms the new one.
    for (let text = this.getText(oldKey); text && text !== moved; text = this.getText(oldKey)) {
      await this.put(newKey, text);
      moved = text;
    }
    this.remove(oldKey);
  }

  remove(key: string): void {
    this.latest = undefined;
    this.refused.delete(this.nameOf(key));
    this.ground.storage.remove(this.nameOf(key));
    this.tell(key, () => undefined);
  }

  /** Waits until the store has what was written or removed. */
  settled = (key: string): Promise<void> => this.ground.storage.settled(this.nameOf(key));

  private tell(key: string, read: () => Value | undefined): void {
    for (const notify of [...this.followers]) notify(key, read);
  }

  private nameOf(key: string): string {
    return `${this.kind}/${this.ground.getUserID()}/${key}`;
  }

  private getText(key: string): string | undefined {
    const name = this.nameOf(key);
    return this.refused.get(name) ?? this.ground.storage.getString(name);
  }

  private parse(name: string, text: string): Value | undefined {
    try {
      // Earlier versions stored what servers send as null.
      return withoutNulls(JSON.parse(text));
    } catch {
      // The parser's own error quotes the text, and that holds answers.
      this.ground.onUnreadable(name);
      return undefined;
    }
  }

  private async put(key: string, text: string): Promise<void> {
    const { storage, getUserID } = this.ground;
    const name = this.nameOf(key);
    const old = storage.getString(name);
    if (old && !this.parse(name, old)) {
      const spare = `${this.kind}-unreadable/${getUserID()}/${key}/${new Date().toISOString()}`;
      storage.set(spare, old);
      await storage.settled(spare);
    }
    this.store(key, text);
    await storage.settled(name);
  }

  /** Throws when the store refuses at once. */
  private store(key: string, text: string, read = () => this.read(key)): void {
    if (!this.ground.getUserID()) throw new Error('Unsent work needs the person whom it belongs to');
    const name = this.nameOf(key);
    try {
      this.ground.storage.set(name, text);
    } catch (error) {
      this.ground.onRefused(error, text.length);
      throw error;
    }
    this.refused.delete(name);
    this.tell(key, read);
  }
}
