import { useAtomValue } from 'jotai';

import { getAttachmentMetadataKey } from '@/audits/attachments/attachment-metadata';
import { type QuestionFileKind } from '@/audits/attachments/report-files';
import { type AttachmentDetails } from '@/audits/reports/cached-report';
import { useQuestion } from '@/features/questionnaire/question/open-question';
import { useReportForm } from '@/features/questionnaire/report-form';
import { useOpenReport } from '@/features/questionnaire/report-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { type PickedFile } from '@/platform/contracts';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import {
  type Intake,
  pickDocuments,
  pickImages,
  storeCapture,
  type StoredFile,
} from '@/services/files/attachment-intake';
import { type Capture } from '@/services/files/capture-result';
import { deleteAttachmentByURI } from '@/services/files/local-files';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

/** The position of a file, from 0. A sync gives it another path, but never another name. */
function findFile(files: string[], path: string): number {
  if (files.includes(path)) return files.indexOf(path);
  const name = getAttachmentMetadataKey(path);
  return files.findIndex((one) => getAttachmentMetadataKey(one) === name);
}

/**
 * Adds files to a question and removes them. With the path of a file, what is added takes the place of that one, whose
 * file stays on the phone.
 */
export function useQuestionAttachments(base: string) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const form = useReportForm();
  const { path } = useQuestion();
  const openReport = useOpenReport();
  const arriving = useAtomValue(openReport.arrivingAtom, { store: rootStateStore }).filter(
    (file) => file.base === base,
  );

  const getFiles = (kind: QuestionFileKind) => form.getValue<string[]>([...path, kind]) ?? [];

  const countFiles = (kind: QuestionFileKind) =>
    getFiles(kind).length + arriving.filter((file) => file.kind === kind && !file.replaced).length;

  const placeOf = (kind: QuestionFileKind, replaced?: string) => {
    const position = replaced === undefined ? countFiles(kind) : findFile(getFiles(kind), replaced);
    return { base, position };
  };

  const setDetails = (file: string, details: AttachmentDetails | undefined) =>
    form.setValue(['attachmentDetails', getAttachmentMetadataKey(file)], details);

  /** Pictures take a while to be made smaller, and meanwhile the person may have gone on, or left the audit. */
  const changeFiles = (kind: QuestionFileKind, change: (files: string[]) => string[]) => {
    form.setValue([...path, kind], change(getFiles(kind)));
    // At once: the report may be on its way to the server.
    void openReport.keep();
  };

  const enter = (kind: QuestionFileKind, { path: stored, createdAt }: StoredFile, replaced?: string) => {
    if (createdAt) setDetails(stored, { createdAt });
    if (replaced !== undefined) setDetails(replaced, undefined);
    changeFiles(kind, (files) => {
      const position = replaced === undefined ? -1 : findFile(files, replaced);
      if (position < 0) return [...files, stored];
      return files.map((file, index) => (index === position ? stored : file));
    });
  };

  const tellFailure = () => toast.show(LL.errors.notStored(), { message: LL.errors.freeSpace(), preset: 'error' });
  const fail = (error: unknown) => {
    observabilitySentry.logError(error);
    tellFailure();
  };

  /** Shows what was picked until it is in its place. */
  const keepPicked = async (
    kind: QuestionFileKind,
    replaced: string | undefined,
    pick: (place: Parameters<typeof pickDocuments>[0]) => Promise<Intake>,
  ) => {
    const arrivals = new Map<PickedFile, () => void>();
    try {
      const { failed } = await pick({
        ...placeOf(kind, replaced),
        onPicked: (picked) =>
          picked.forEach((file) => arrivals.set(file, openReport.expectFile({ uri: file.uri, kind, base, replaced }))),
        onStored: (stored, file) => {
          enter(kind, stored, replaced);
          arrivals.get(file)?.();
        },
      });
      if (failed) tellFailure();
    } catch (error) {
      fail(error);
    } finally {
      arrivals.forEach((endArrival) => endArrival());
    }
  };

  return {
    arriving,
    countFiles,

    async keepCapture(capture: Capture, replaced?: string) {
      const kind = capture.kind === 'photo' ? 'photos' : 'videos';
      const place = placeOf(kind, replaced);
      const endArrival = openReport.expectFile({ uri: capture.uri, kind, base, replaced });
      try {
        enter(kind, await storeCapture(capture, place), replaced);
      } catch (error) {
        fail(error);
      } finally {
        endArrival();
      }
    },

    /** The limit is that of the whole question. */
    pickPhotos: (limit: number, replaced?: string) =>
      keepPicked('photos', replaced, (place) =>
        pickImages({ ...place, limit: replaced === undefined ? limit - countFiles('photos') : 1 }),
      ),

    pickDocument: (replaced?: string) => keepPicked('documents', replaced, pickDocuments),

    deleteFile(kind: QuestionFileKind, file: string) {
      setDetails(file, undefined);
      changeFiles(kind, (files) => {
        const position = findFile(files, file);
        return files.filter((_, index) => index !== position);
      });
      // One in cloud storage stays there. Failures are reported, and leave only a file that nobody needs.
      void deleteAttachmentByURI(file);
    },
  };
}
