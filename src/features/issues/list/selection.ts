import { atom, useAtom } from 'jotai';
import { useEffect } from 'react';

import { type Issue } from '@/domain/issue';

/** What is ticked in the issue list; nothing while there are no ticks to be made. */
interface Selection {
  /** All are ticked, also those that are still to be loaded. */
  isAll: boolean;
  /** The issues for which it is the other way round. */
  exceptions: readonly string[];
}

export const issueSelectionAtom = atom<Selection | undefined>(undefined);

const isIn = ({ isAll, exceptions }: Selection, issueID: string) => isAll !== exceptions.includes(issueID);

function withChange(selection: Selection, issueID: string): Selection {
  const others = selection.exceptions.filter((other) => other !== issueID);
  const exceptions = others.length < selection.exceptions.length ? others : [...others, issueID];
  return { ...selection, exceptions };
}

/** The selection among the loaded issues. It ends with the list, and when the list becomes another one. */
export function useIssueSelection(issues: readonly Issue[], subject: string) {
  const [selection, setSelection] = useAtom(issueSelectionAtom);
  useEffect(() => () => setSelection(undefined), [subject, setSelection]);

  const selected = selection ? issues.filter(({ issueID }) => isIn(selection, issueID)) : [];
  const isAll = selected.length > 0 && selected.length === issues.length;
  return {
    isSelecting: selection !== undefined,
    isAll,
    selected,
    isSelected: (issueID: string) => selection !== undefined && isIn(selection, issueID),

    start: () => setSelection({ isAll: false, exceptions: [] }),
    stop: () => setSelection(undefined),
    toggleAll: () => setSelection({ isAll: !isAll, exceptions: [] }),

    add(issueID: string) {
      if (selection && !isIn(selection, issueID)) setSelection(withChange(selection, issueID));
    },

    /** Whoever takes the last one out is done. */
    toggle(issueID: string) {
      if (!selection) return;
      const next = withChange(selection, issueID);
      setSelection(issues.some((issue) => isIn(next, issue.issueID)) ? next : undefined);
    },
  };
}

export type IssueSelection = ReturnType<typeof useIssueSelection>;
