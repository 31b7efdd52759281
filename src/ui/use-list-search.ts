import { useEffect, useMemo, useState } from 'react';
import { useEvent } from 'tamagui';

interface Searchable {
  id: string | number;
  title: string;
  description?: string;
}

const pause = 250;

function search<Row extends Searchable>(rows: readonly Row[], text: string) {
  const wanted = text.toLowerCase();
  return rows.filter(
    ({ title, description }) =>
      title.toLowerCase().includes(wanted) || Boolean(description?.toLowerCase().includes(wanted)),
  );
}

const none: readonly never[] = [];

function haveSameIds(some: readonly Searchable[], others: readonly Searchable[]) {
  return some.length === others.length && some.every(({ id }, place) => id === others[place]?.id);
}

/**
 * The search of a list sheet. It looks for the text when typing pauses and is emptied when the sheet opens or closes.
 * `onMatches` hears of the rows that match; of none while there is no search.
 */
export function useListSearch<Row extends Searchable>(
  rows: readonly Row[],
  isOpen: boolean,
  onMatches?: (rows: readonly Row[]) => void,
) {
  const [text, setText] = useState('');
  /** The last text that was looked for. */
  const [searched, setSearched] = useState<string>();

  const [wasOpen, setWasOpen] = useState(isOpen);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    setText('');
  }

  useEffect(() => {
    const timer = text ? setTimeout(() => setSearched(text), pause) : undefined;
    return () => clearTimeout(timer);
  }, [text]);

  const matches = useMemo(() => (searched === undefined ? none : search(rows, searched)), [rows, searched]);

  const filtered = text ? matches : none;
  const [reported, setReported] = useState<readonly Row[]>();
  const report = useEvent(() => onMatches?.(filtered));
  // An owner that makes its rows anew for each drawing would otherwise be told, and draw, for ever.
  const isNews = !reported || !haveSameIds(reported, filtered);
  useEffect(() => {
    if (isNews) {
      setReported(filtered);
      report();
    }
  }, [isNews, filtered, report]);

  return { text, setText, rows: text ? matches : rows };
}
