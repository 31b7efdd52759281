import { useMemo, useState } from 'react';

import { isHeading, type RepositoryRow } from './repository-queries';
import { type RepositoryEntity } from './repository-repository';

/** So many can be ticked one by one. */
export const MAX_TICKED = 30;

/** Ids in the order in which they were ticked. */
type Ticked = ReadonlySet<string>;

export function toggle(ticked: Ticked, id: string): Ticked | undefined {
  const next = new Set(ticked);
  if (!next.delete(id)) next.add(id);
  return next.size > 0 ? next : undefined;
}

/** Ticks all that is `listed`, or nothing if that is done already. A list without days also gives up a full selection. */
export function toggleAll(ticked: Ticked, listed: readonly string[], isGrouped: boolean): Ticked | undefined {
  const isDone = ticked.size === listed.length || (!isGrouped && ticked.size >= MAX_TICKED);
  return isDone ? undefined : new Set(isGrouped ? [...ticked, ...listed] : listed);
}

/**
 * What is ticked in a list. It ends when another list is shown, another `subject`, and whatever leaves the list leaves
 * it: nobody should delete what they no longer see.
 */
export function useRepositorySelection(subject: string, rows: readonly RepositoryRow[]) {
  const [state, setState] = useState<{ subject: string; ticked?: Ticked }>({ subject });
  const listed = useMemo(
    () => new Map(rows.flatMap((row): [string, RepositoryEntity][] => (isHeading(row) ? [] : [[row.entityID, row]]))),
    [rows],
  );
  const change = (ticked: Ticked | undefined) => setState({ subject, ticked });

  const ticked = state.subject === subject ? state.ticked : undefined;
  const staying = ticked && [...ticked].filter((id) => listed.has(id));
  if (staying && staying.length < ticked.size) change(staying.length > 0 ? new Set(staying) : undefined);

  return {
    isSelecting: ticked !== undefined,
    /** As they are now. */
    entities: (staying ?? []).map((id) => listed.get(id)!),
    isTicked: (id: string) => ticked?.has(id) ?? false,
    isFull: ticked !== undefined && ticked.size >= MAX_TICKED,
    toggle: ({ entityID }: RepositoryEntity) => change(toggle(ticked ?? new Set(), entityID)),
    toggleAll: () => change(toggleAll(ticked ?? new Set(), [...listed.keys()], rows.some(isHeading))),
    stop: () => change(undefined),
  };
}

export type RepositorySelection = ReturnType<typeof useRepositorySelection>;
