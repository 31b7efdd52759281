import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { isOriginal, shrinkOriginal } from '@/services/files/attachment-intake';
import { deleteAttachmentByURI, getPathOnPhone } from '@/services/files/local-files';
import { getLocalPath } from '@/services/files/stored-paths';

import { type ArrivingFile, ArrivingFiles } from './arriving-files';

/** The work that names the files. */
export interface FileOwner {
  hold(): () => void;
  /** Fails when the phone refuses. */
  store(): Promise<void>;
  /** Paths of all its files. */
  listPaths(): string[];
  /** As the phone has it. Nothing when it was submitted, or thrown away. */
  listStoredPaths(): string[] | undefined;
  enterPath(path: string, newPath: string): void;
}

/** What becomes of the files of open work, from the moment that they are taken or picked. */
export class FileKeeper {
  private readonly arriving = new ArrivingFiles();
  /** Files that aren't in their places yet. */
  readonly arrivingAtom = this.arriving.atom;
  readonly isExpected = this.arriving.isExpected;
  readonly allArrived = this.arriving.allArrived;
  giveUpFiles = (question: string): void => this.arriving.giveUp(question);

  constructor(private readonly work: FileOwner) {}

  /** Shows a file until it is in its place. Gives the operation that ends it. */
  expectFile = (file: ArrivingFile): (() => void) => {
    const letGo = this.work.hold();
    const endArrival = this.arriving.add(file);
    return () => {
      endArrival();
      letGo();
    };
  };

  /**
   * Makes a picture smaller that stands in an answer as it was picked. It stays there when that fails, or the app ends.
   * Who shows it already gives the address, so that nobody has to draw all of its points once more.
   */
  shrinkPicture = async (original: string, uri = files.uri(getPathOnPhone(original))): Promise<void> => {
    const endArrival = this.expectFile({ uri, kind: 'photos', replaced: original });
    try {
      const small = await shrinkOriginal(original);
      this.work.enterPath(getPathOnPhone(original), small);
      await this.deleteUnused([original, small]);
    } catch (error) {
      // The person may have thrown it away meanwhile.
      const path = getPathOnPhone(original);
      if (this.work.listPaths().some((one) => getPathOnPhone(one) === path)) throw error;
    } finally {
      endArrival();
    }
  };

  /** The app may have ended before pictures were small. Takes paths of any files. */
  shrinkOriginals = (paths: string[]): void =>
    paths
      .filter(isOriginal)
      .forEach((path) => this.shrinkPicture(path).catch((error: unknown) => observabilitySentry.logError(error)));

  /**
   * Deletes those of the files that the work no longer names. One that was uploaded still lies here, too. While the phone
   * can't store that, all stay.
   */
  deleteUnused = async (paths: string[]): Promise<void> => {
    const isStored = await this.work.store().then(
      () => true,
      () => false,
    );
    const stored = this.work.listStoredPaths();
    if (!isStored || !stored) return;
    const used = new Set(stored.map(getPathOnPhone));
    const unused = paths.map(getLocalPath).filter((path) => !used.has(getPathOnPhone(path)));
    await Promise.all(unused.map(deleteAttachmentByURI));
  };
}
