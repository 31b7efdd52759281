import { useI18nContext } from '@/i18n/i18n-context';
import {
  type Intake,
  pickDocuments,
  pickImages,
  storeCapture,
  type StoredFile,
} from '@/services/files/attachment-intake';
import { type Capture } from '@/services/files/capture-result';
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

  /** One file, from where it was taken or picked to where it waits. */
  const arrive = async (uri: string, stored: StoredFile) => {
    const refusal = await list.arrive(uri, stored);
    if (refusal) refusals[refusal]();
  };

  const takeIn = async (pick: (choice: Parameters<typeof pickDocuments>[0]) => Promise<Intake>) => {
    let uris: string[] = [];
    try {
      const { failed, leftOut } = await pick({
        ...place,
        onPicked: (picked) => {
          uris = picked.map(({ uri }) => uri);
          list.expect(picked.map(({ uri, name }) => ({ uri, kind: getFileKind(name) })));
        },
        onStored: (stored, { uri }) => void arrive(uri, stored),
      });
      if (failed) refusals.notStored();
      if (leftOut) refusals.FILE_COUNT_EXCEEDED();
    } catch (error) {
      fail(error);
    } finally {
      uris.forEach((uri) => list.endArrival(uri));
    }
  };

  return {
    freeSlots,

    async keepCapture(capture: Capture) {
      list.expect([capture]);
      try {
        await arrive(capture.uri, await storeCapture(capture, place));
      } catch (error) {
        fail(error);
      } finally {
        list.endArrival(capture.uri);
      }
    },

    pickPhotos: () => takeIn((choice) => pickImages({ ...choice, limit: freeSlots })),

    pickDocument: () => takeIn(pickDocuments),
  };
}
