/** The place of the auditor's own text among the chosen recommendations. */
export const OWN = Symbol('own');

/** Chosen recommendations in the order in which they were chosen. */
export type Selection = readonly (string | typeof OWN)[];

export const linesOf = (remedy: string | undefined) => (remedy ?? '').split('\n').filter((line) => line.trim());

/** Lines that the question doesn't offer are the auditor's own text. */
export function readRemedy(remedy: string | undefined, offered: readonly string[]) {
  const lines = linesOf(remedy);
  const selection = lines.map((line) => (offered.includes(line) ? line : OWN));
  return {
    selection: [...new Set(selection)] as Selection,
    ownText: lines.filter((line) => !offered.includes(line)).join('\n'),
  };
}

export const toggled = (selection: Selection, choice: string | typeof OWN): Selection =>
  selection.includes(choice) ? selection.filter((each) => each !== choice) : [...selection, choice];

export const chosenLines = (selection: Selection, ownText: string): string[] => [
  ...new Set(selection.flatMap((each) => (each === OWN ? linesOf(ownText) : [each]))),
];
