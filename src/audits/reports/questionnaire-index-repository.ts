import { StorageKey } from '@/audits/questionnaires/storage-key';
import { type KeyValueStore } from '@/platform/contracts';

/** What the cache stands on. It imports none of it, so that it can also be measured without a phone or a browser. */
export interface CacheGround {
  storage: KeyValueStore;
  /** Whose reports these are: the person who signed in last. */
  getUserID(): string | undefined;
  observability: {
    logError(error: unknown, details?: Record<string, unknown>): void;
    logEvent(message: string, data?: unknown): void;
  };
}

export type QuestionnaireIndex = Record<string, true>;

/** Tells which reports are in the cache, without reading them. */
export class QuestionnaireIndexRepository {
  constructor(protected readonly ground: CacheGround) {}

  getQuestionnaireIndexes(): QuestionnaireIndex {
    const text = this.ground.storage.getString(this.indexName());
    return text ? (this.parse<QuestionnaireIndex>(this.indexName(), text) ?? this.rebuildIndex()) : {};
  }

  protected async addQuestionnaireIndex(key: string): Promise<void> {
    const index = this.getQuestionnaireIndexes();
    if (!index[key]) {
      this.ground.storage.set(this.indexName(), JSON.stringify({ ...index, [key]: true }));
    }
    await this.ground.storage.settled(this.indexName());
  }

  protected removeQuestionnaireIndex(key: string): void {
    const { [key]: _removed, ...others } = this.getQuestionnaireIndexes();
    this.ground.storage.set(this.indexName(), JSON.stringify(others));
  }

  protected entryName(key: string): string {
    return `${StorageKey.QUESTIONNAIRES}/${this.ground.getUserID()}/${key}`;
  }

  protected parse<Value>(name: string, text: string): Value | undefined {
    try {
      return JSON.parse(text);
    } catch {
      // The parser's own error quotes the text, and that holds answers.
      this.ground.observability.logError(new Error('Failed to parse questionnaires from cache'), { name });
      return undefined;
    }
  }

  private indexName() {
    return `${StorageKey.QUESTIONNAIRES_INDEX}/${this.ground.getUserID()}`;
  }

  private rebuildIndex(): QuestionnaireIndex {
    const beginning = this.entryName('');
    const names = this.ground.storage.keys().filter((name) => name.startsWith(beginning));
    return Object.fromEntries(names.map((name) => [name.slice(beginning.length), true]));
  }
}
