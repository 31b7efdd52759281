import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import {
  type Intake,
  isOriginal,
  pickDocuments,
  pickImages,
  shrinkOriginal,
  storeCapture,
  type StoredFile,
} from '@/services/files/attachment-intake';
import { type Capture } from '@/services/files/capture-result';
import { type FileKind } from '@/services/files/file-kind';
import { getMimeType } from '@/services/files/file-names';
import { deleteAttachmentByURI } from '@/services/files/local-files';
import { getUploadFolder } from '@/services/files/upload-list';
import { ATTACHMENT_LIMIT, getFileKind, type UploadFileValidationErrorCodeEnum } from '@/services/files/upload-rules';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { useToastController } from '@/ui';

/** What was just taken or picked, until it is in the list. */
interface ArrivingFile {
  kind: FileKind;
  uri: string;
}

/** Tells why a file isn't among the uploads. */
function useRefusals() {
  const { LL } = useI18nContext();
  const { issueActivity, issueErrorMsg } = LL.issue.issues;
  const toast = useToastController();
  const show = (title: string, message: string) => toast.show(title, { message, preset: 'error' });
  return {
    FILE_COUNT_EXCEEDED: () => show(LL.repository.error.uploadFailed(), issueActivity.max10Attachments()),
    FILE_SIZE_EXCEEDED: () => show(issueErrorMsg.fileSizeExceeded(), issueErrorMsg.fileSizeExceededMsg()),
    FILE_TYPE_INVALID: () =>
      show(
        LL.repository.error.FILE_TYPE_INVALID(),
        [issueActivity.imgType(), issueActivity.docType(), issueActivity.vidType()].join('\n'),
      ),
    notStored: () => show(LL.errors.notStored(), LL.errors.freeSpace()),
  } satisfies Record<UploadFileValidationErrorCodeEnum | 'notStored', () => void>;
}

/** Brings photos, videos and documents into the list of a draft, and tells the person what isn't taken. */
export function useUploadIntake(draft: string) {
  const [{ attachments }, { addAttachments }] = useUploadFileAttachment(draft);
  const [arriving, setArriving] = useState<readonly ArrivingFile[]>([]);
  const refusals = useRefusals();
  const freeSlots = ATTACHMENT_LIMIT - Object.keys(attachments).length - arriving.length;

  const expect = (files: ArrivingFile[]) => setArriving((before) => [...before, ...files]);
  const endArrival = (uris: string[]) => setArriving((before) => before.filter(({ uri }) => !uris.includes(uri)));

  const add = async ({ path: stored, name }: StoredFile) => {
    // Photos are made smaller on their way.
    const path = isOriginal(stored) ? await shrinkOriginal(stored) : stored;
    if (path !== stored) void deleteAttachmentByURI(stored);
    const file = { path, name: name ?? path.split('/').at(-1)!, type: getMimeType(path), size: await files.size(path) };
    const refusal = addAttachments([file]);
    if (refusal) refusals[refusal]();
  };

  const fail = (error: unknown) => {
    observabilitySentry.logError(error);
    refusals.notStored();
  };

  const takeIn = async (pick: (choice: Parameters<typeof pickDocuments>[0]) => Promise<Intake>) => {
    let uris: string[] = [];
    const additions: Promise<void>[] = [];
    try {
      const { failed } = await pick({
        base: `${getUploadFolder()}/file`,
        position: 0,
        onPicked: (picked) => {
          uris = picked.map(({ uri }) => uri);
          expect(picked.map(({ uri, name }) => ({ uri, kind: getFileKind(name) })));
        },
        onStored: (stored, { uri }) => additions.push(add(stored).finally(() => endArrival([uri]))),
      });
      if (failed) refusals.notStored();
      await Promise.all(additions);
    } catch (error) {
      fail(error);
    } finally {
      endArrival(uris);
    }
  };

  return {
    arriving,
    freeSlots,

    async keepCapture(capture: Capture) {
      expect([capture]);
      try {
        await add(await storeCapture(capture, { base: `${getUploadFolder()}/file`, position: 0 }));
      } catch (error) {
        fail(error);
      } finally {
        endArrival([capture.uri]);
      }
    },

    pickPhotos: () => takeIn((choice) => pickImages({ ...choice, limit: freeSlots })),

    pickDocument: () => takeIn(pickDocuments),
  };
}
