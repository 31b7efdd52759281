import { atom } from 'jotai';

import { within } from '@/services/api/patience';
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

/** Nobody can close what lies over the screen meanwhile. */
const ARRIVAL_MS = 60_000;

/** Of one report. They outlast the question that is shown, so that its limits hold for a person who comes back to it. */
export class ArrivingFiles {
  readonly atom = atom<ArrivingFile[]>([]);

  /** Gives the operation that ends it. */
  add(file: ArrivingFile): () => void {
    rootStateStore.set(this.atom, (before) => [...before, file]);
    return () => rootStateStore.set(this.atom, (before) => before.filter((one) => one !== file));
  }

  /** Resolves when each is in its place, and fails after a minute. */
  allArrived = (): Promise<void> => within(ARRIVAL_MS, this.waitForAll());

  private async waitForAll(): Promise<void> {
    while (rootStateStore.get(this.atom).length > 0) {
      await new Promise<void>((resolve) => {
        const stop = rootStateStore.sub(this.atom, () => {
          stop();
          resolve();
        });
      });
    }
  }
}
