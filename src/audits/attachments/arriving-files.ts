import { useAtomValue } from 'jotai';

import { within } from '@/services/api/patience';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { type QuestionFileKind } from './report-files';

/** A file that was taken or picked, and isn't in its place yet. */
export interface ArrivingFile {
  /** Temporary, to show it at once. */
  uri: string;
  kind: QuestionFileKind;
  /** What the names of the question's files begin with. */
  base: string;
  /** The path of the file that it replaces. */
  replaced?: string;
}

/** They outlast the question that is shown, so that its limits hold for a person who comes back to it. */
const arrivingAtom = personalCell<ArrivingFile[]>([]);

/** Gives the operation that ends it. */
export function showArriving(file: ArrivingFile): () => void {
  rootStateStore.set(arrivingAtom, (before) => [...before, file]);
  return () => rootStateStore.set(arrivingAtom, (before) => before.filter((one) => one !== file));
}

/** Nobody can close what lies over the screen meanwhile. */
const ARRIVAL_MS = 60_000;

/** For whoever ends a report: resolves when each file is in the report to which it belongs, and fails after a minute. */
export const allArrived = () => within(ARRIVAL_MS, waitForAll());

async function waitForAll(): Promise<void> {
  while (rootStateStore.get(arrivingAtom).length > 0) {
    await new Promise<void>((resolve) => {
      const stop = rootStateStore.sub(arrivingAtom, () => {
        stop();
        resolve();
      });
    });
  }
}

export function useArrivingFiles(base: string): ArrivingFile[] {
  return useAtomValue(arrivingAtom, { store: rootStateStore }).filter((file) => file.base === base);
}
