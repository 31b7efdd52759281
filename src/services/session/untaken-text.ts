import { openDraftCells } from './draft-cells';

const cells = openDraftCells<{ text?: string }>({});

/**
 * The text of a field in a sheet that takes it only with a press. Back, Escape or a link may close the sheet before that:
 * then it is there again at the next opening. `taken`: as it was taken last.
 */
export function useUntakenText(name: string, taken: string) {
  const { text = taken } = cells.useDraft(name);
  return {
    text,
    write: (typed: string) => (typed === taken ? cells.clear(name) : cells.change(name, { text: typed })),
    /** To be called when it is taken. */
    forget: () => cells.clear(name),
  };
}
