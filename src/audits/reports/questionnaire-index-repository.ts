import { UnsentWork, type UnsentWorkGround } from '@/services/stores/unsent-work';

import { type CachedReport } from './cached-report';

/** What the cache stands on. It imports none of it, so that it can also be measured without a phone or a browser. */
export interface CacheGround extends Pick<UnsentWorkGround, 'storage' | 'getUserID'> {
  observability: {
    logError(error: unknown, details?: Record<string, unknown>): void;
    logEvent(message: string, data?: unknown): void;
  };
}

export type QuestionnaireIndex = Record<string, true>;

/** Tells which reports are in the cache, without reading them. */
export class QuestionnaireIndexRepository {
  protected readonly work: UnsentWork<CachedReport>;

  constructor(protected readonly ground: CacheGround) {
    const { storage, getUserID, observability } = ground;
    this.work = new UnsentWork('questionnaires', {
      storage,
      getUserID,
      onUnreadable: (name) => observability.logError(new Error('Failed to parse questionnaires from cache'), { name }),
      onRefused: (cause, cacheSize) =>
        observability.logError(new Error('Failed to set questionnaires to cache', { cause }), { cacheSize }),
    });
  }

  getQuestionnaireIndexes(): QuestionnaireIndex {
    return Object.fromEntries(this.work.keys().map((key) => [key, true]));
  }
}
