import { atom, type WritableAtom } from 'jotai';
import { atomWithLazy, RESET } from 'jotai/utils';

import { observabilitySentry } from '@/services/error-reports/observability-sentry';

/** Where the text of a cell survives a restart. */
export type CellEntry = {
  key: string;
  read(): string | null | undefined;
  write(text: string): void | Promise<void>;
  remove(): void | Promise<void>;
};

/** How a value is written as text. Parsing throws when the text makes no sense. */
export type CellFormat<Value> = {
  parse(text: string): Value;
  stringify(value: Value): string | undefined;
};

type Update<Value> = Value | typeof RESET | ((previous: Value) => Value | typeof RESET);

/** Reset, it goes back to its first value and leaves no entry. */
export type StoredCell<Value> = WritableAtom<Value, [Update<Value>], void>;

/**
 * A cell that reads its entry when it is first read, answers from memory afterwards and writes every change through.
 * Whoever reads or writes it can't mend a store that fails or a text that makes no sense: the cell goes on with the
 * value in memory, and the failure is reported.
 */
export function storedCell<Value>(
  initialValue: Value,
  entry: CellEntry,
  format: CellFormat<Value> = JSON,
): StoredCell<Value> {
  const value = atomWithLazy(() => {
    const text = entry.read();
    try {
      return text ? format.parse(text) : initialValue;
    } catch {
      // The parser's own error quotes the text, which may be a secret.
      observabilitySentry.logError(new Error('The stored value of a cell is unreadable'), { key: entry.key });
      return initialValue;
    }
  });

  const attempt = async (change: () => void | Promise<void>) => {
    try {
      await change();
    } catch (error) {
      observabilitySentry.logError(error, { key: entry.key });
    }
  };

  return atom(
    (get) => get(value),
    (get, set, update) => {
      const next = update instanceof Function ? update(get(value)) : update;
      if (next === RESET) {
        set(value, initialValue);
        void attempt(() => entry.remove());
      } else {
        set(value, next as Value);
        // An empty text reads as no entry.
        void attempt(() => entry.write(format.stringify(next as Value) ?? ''));
      }
    },
  );
}
