import { useI18nContext } from '@/i18n/i18n-context';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import {
  getFileName,
  type Intake,
  pickDocuments,
  pickImages,
  storeCapture,
  type StoredFile,
} from '@/services/files/attachment-intake';
import { type Capture } from '@/services/files/capture-result';
import { getMimeType } from '@/services/files/file-names';
import { deleteAttachmentByURI } from '@/services/files/local-files';
import { getUploadFolder, getUploadList } from '@/services/files/upload-list';
import { ATTACHMENT_LIMIT, getFileKind, type UploadFileValidationErrorCodeEnum } from '@/services/files/upload-rules';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { useToastController } from '@/ui';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

import { useTellNotTaken } from './use-tell-not-taken';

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
    notStored: useTellNotStored(),
  } satisfies Record<UploadFileValidationErrorCodeEnum | 'notStored', () => void>;
}

/** Brings photos, videos and documents into the list of a draft, and tells the person what isn't taken. */
export function useUploadIntake(draft: string) {
  const list = getUploadList(draft);
  const [{ attachments, arriving }] = useUploadFileAttachment(draft);
  const refusals = useRefusals();
  const fail = useTellNotTaken();
  const freeSlots = ATTACHMENT_LIMIT - Object.keys(attachments).length - arriving.length;
  const place = { base: `${getUploadFolder()}/file`, position: 0 };

  const add = async (uri: string, { path, name = getFileName(path) }: StoredFile) => {
    const size = await files.size(path);
    if (!list.isExpected(uri)) return void deleteAttachmentByURI(path);
    const refusal = list.add({ path, name, type: getMimeType(name), size });
    if (refusal) refusals[refusal]();
  };

  /** One file, from where it was taken or picked to where it waits. */
  const arrive = async (uri: string, getStored: () => StoredFile | Promise<StoredFile>) => {
    try {
      await add(uri, await getStored());
    } catch (error) {
      observabilitySentry.logError(error);
      refusals.notStored();
    } finally {
      list.endArrival(uri);
    }
  };

  const takeIn = async (pick: (choice: Parameters<typeof pickDocuments>[0]) => Promise<Intake>) => {
    let uris: string[] = [];
    const arrived: string[] = [];
    try {
      const { failed, leftOut } = await pick({
        ...place,
        onPicked: (picked) => {
          uris = picked.map(({ uri }) => uri);
          list.expect(picked.map(({ uri, name }) => ({ uri, kind: getFileKind(name) })));
        },
        onStored: (stored, { uri }) => {
          arrived.push(uri);
          void arrive(uri, () => stored);
        },
      });
      if (failed) refusals.notStored();
      if (leftOut) refusals.FILE_COUNT_EXCEEDED();
    } catch (error) {
      fail(error);
    } finally {
      uris.filter((uri) => !arrived.includes(uri)).forEach((uri) => list.endArrival(uri));
    }
  };

  return {
    freeSlots,

    keepCapture(capture: Capture) {
      list.expect([capture]);
      return arrive(capture.uri, () => storeCapture(capture, place));
    },

    pickPhotos: () => takeIn((choice) => pickImages({ ...choice, limit: freeSlots })),

    pickDocument: () => takeIn(pickDocuments),
  };
}
