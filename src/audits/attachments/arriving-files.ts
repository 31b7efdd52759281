import { atom } from 'jotai';

import { within } from '@/services/api/patience';
import { rootStateStore } from '@/services/stores/root-state-store';

import { type QuestionFileKind } from './report-files';

/** A file that was taken or picked, and isn't in its place yet. */
export interface ArrivingFile {
  /** Temporary, to show it at once. */
  uri: string;
  kind: QuestionFileKind;
  /** Its place in the report's form. Nothing for a signature or selfie. */
  question?: string;
  /** The path of the file that it replaces. */
  replaced?: string;
}

/** Nobody can close what lies over the screen meanwhile. */
const ARRIVAL_MS = 60_000;

/**
 * The arriving files of one report. They outlast the question that is shown, so that its limits hold for a person who comes
 * back to it.
 */
export class ArrivingFiles {
  readonly atom = atom<ArrivingFile[]>([]);

  /** Gives the operation that ends it. */
  add(file: ArrivingFile): () => void {
    rootStateStore.set(this.atom, (before) => [...before, file]);
    return () => rootStateStore.set(this.atom, (before) => before.filter((one) => one !== file));
  }

  /** False when the person has thrown away what the file belongs to. */
  isExpected = (file: ArrivingFile): boolean => rootStateStore.get(this.atom).includes(file);

  /** Gives up the files of the question at that place, and of its follow-up questions. */
  giveUp(question: string): void {
    rootStateStore.set(this.atom, (before) => before.filter((file) => !file.question?.startsWith(question)));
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
