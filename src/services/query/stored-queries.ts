import { dehydrate, hydrate, type Query } from '@tanstack/react-query';

import { withoutNulls } from '@/domain/without-nulls';
import { onAppActiveChange } from '@/platform/life-cycle';
import { tabTurn } from '@/platform/tab-turn';
import { dataOf } from '@/services/api/data-of';
import { type ApiResponse } from '@/services/api/http-client';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { storage } from '@/services/stores/storage';

import { queryClient } from './query-client';

/**
 * Each result has an entry of its own: some are large, and others change every few seconds. A change of this name or of
 * what is written means that the next version starts without stored results.
 */
const STORED_AS = 'queries.result/';
const INTERVAL = 15_000;
/** Without an older result to start with, a new start has none at all until the first one is stored. */
const FIRST_WITHIN = 500;

/** Results that differ from their entries, by their hashes. */
const changed = new Set<string>();
let pendingWrite: ReturnType<typeof setTimeout> | undefined;
/** When that is, by the clock of `Date`. */
let writesAt = 0;

/** Puts stored results back into the cache, then stores its changes. To be called before any query runs. */
export function keepQueriesStored(): void {
  entries().forEach(restore);
  // The system may end an app in the background at any time, and a person's record may be a few seconds old.
  onAppActiveChange((isActive) => isActive || storeQueries());
  tabTurn.beforeEnd(async () => storeQueries());
  queryClient.getQueryCache().subscribe((event) => {
    const { type, query } = event;
    if (!isKept(query)) return;
    // A result that was put into the cache, as at sign-in, is marked only by the first screen that watches it.
    const isNew = query.gcTime !== Infinity;
    if (isNew) {
      // Nobody may watch a result for a while, and it must still be there after a restart without a network.
      query.setOptions({ ...query.options, gcTime: Infinity });
    }
    if (isNew || type === 'updated' || type === 'removed') {
      changed.add(query.queryHash);
      const hasNews = isNew || (type === 'updated' && event.action.type === 'success');
      writeWithin(hasNews && query.state.dataUpdateCount === 1 ? FIRST_WITHIN : INTERVAL);
    }
  });
}

function writeWithin(milliseconds: number) {
  const time = Date.now() + milliseconds;
  if (pendingWrite !== undefined && time >= writesAt) return;
  clearTimeout(pendingWrite);
  pendingWrite = setTimeout(write, milliseconds);
  writesAt = time;
}

/** Part of every sign-out, together with the clearing of the cache itself. No write that was due comes after it. */
export function forgetStoredQueries(): void {
  clearTimeout(pendingWrite);
  pendingWrite = undefined;
  changed.clear();
  entries().forEach((entry) => storage.remove(entry));
}

const entries = () => storage.keys().filter((key) => key.startsWith(STORED_AS));

const isKept = (query: Query) => query.meta?.persist === true;

function restore(entry: string) {
  try {
    const query = JSON.parse(storage.getString(entry)!);
    const queries = [{ ...query, state: mended(query.state) }];
    hydrate(queryClient, { queries, mutations: [] }, { defaultOptions: { queries: { gcTime: Infinity } } });
  } catch (error) {
    observabilitySentry.logError(error);
    storage.remove(entry);
  }
}

/** At once, for what must be there after a restart, however soon that comes. */
export function storeQueries(): void {
  if (pendingWrite === undefined) return;
  clearTimeout(pendingWrite);
  write();
}

/** What the cache holds now, not what it held when the write became due. */
function write() {
  pendingWrite = undefined;
  const { queries } = dehydrate(queryClient, {
    shouldDehydrateMutation: () => false,
    // The last good result stays when a later fetch fails: without a network it is all that the next start has.
    shouldDehydrateQuery: (query) => changed.has(query.queryHash) && isKept(query) && query.state.data !== undefined,
  });
  for (const query of queries) {
    // A repeated fetch that failed leaves its reason, and with it the request.
    const state = { ...query.state, status: 'success', error: null, fetchFailureCount: 0, fetchFailureReason: null };
    try {
      storage.set(STORED_AS + query.queryHash, JSON.stringify({ ...query, state }));
    } catch (error) {
      observabilitySentry.logError(error);
    }
  }
  const isGone = (hash: string) => !queryClient.getQueryCache().get(hash);
  [...changed].filter(isGone).forEach((hash) => storage.remove(STORED_AS + hash));
  changed.clear();
}

/**
 * Earlier versions stored some replies whole, and what servers send as null. What is kept until the sign-out isn't asked for
 * again. A reply without data throws, and is given up.
 */
function mended(state: { data: unknown }) {
  const { data } = state;
  const isReply = typeof data === 'object' && data !== null && 'ok' in data && 'problem' in data;
  if (!isReply) return { ...state, data: withoutNulls(data) };
  const payload = dataOf(data as ApiResponse);
  if (payload === undefined) throw new Error('A stored reply holds nothing');
  return { ...state, data: payload };
}
