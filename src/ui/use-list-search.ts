import { startTransition, useDeferredValue, useEffect, useMemo, useState } from 'react';
import { useEvent } from 'tamagui';

interface Searchable {
  id: string | number;
  title: string;
  description?: string;
  /** Finds the row as well, and isn't shown. */
  keywords?: string;
  /** Whatever is searched for, the row stays. */
  isAlwaysShown?: boolean;
}

const search = <Row extends Searchable>(rows: readonly Row[], text: string) =>
  rows.filter(
    ({ title, description = '', keywords = '', isAlwaysShown = false }) =>
      isAlwaysShown || [title, description, keywords].join(' ').toLowerCase().includes(text),
  );

const none: readonly never[] = [];

function haveSameIds(some: readonly Searchable[], others: readonly Searchable[]) {
  return some.length === others.length && some.every(({ id }, place) => id === others[place]?.id);
}

/**
 * The search of a list sheet, emptied when the sheet opens or closes.
 * `onMatches` hears of the rows that match; of none while there is no search.
 */
export function useListSearch<Row extends Searchable>(
  rows: readonly Row[],
  isOpen: boolean,
  onMatches?: (rows: readonly Row[]) => void,
) {
  const [text, setText] = useState('');
  // Among thousands of rows, the next letter doesn't wait for what the last one finds.
  const wanted = useDeferredValue(text.toLowerCase());

  const [wasOpen, setWasOpen] = useState(isOpen);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    setText('');
  }

  const matches = useMemo(() => (wanted ? search(rows, wanted) : none), [rows, wanted]);

  const [reported, setReported] = useState<readonly Row[]>();
  const report = useEvent(() => onMatches?.(matches));
  // An owner that makes its rows anew for each drawing would otherwise be told, and draw, for ever.
  const isNews = !reported || !haveSameIds(reported, matches);
  useEffect(() => {
    if (isNews) {
      startTransition(() => {
        setReported(matches);
        report();
      });
    }
  }, [isNews, matches, report]);

  return { text, setText, rows: wanted ? matches : rows };
}
