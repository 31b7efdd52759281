import { useI18nContext } from '@/i18n/i18n-context';
import { UPLOAD_STATUS } from '@/services/files/upload-rules';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { Text } from '@/ui';

/** Tells why what names these files can't be sent yet. */
export function UploadNotice({ draft }: { draft: string }) {
  const { inventory, repository } = useI18nContext().LL;
  const [{ attachments, isUnfinished }] = useUploadFileAttachment(draft);
  if (!isUnfinished) return null;
  const hasFailed = Object.values(attachments).some(({ status }) => status === UPLOAD_STATUS.ERROR);
  return (
    <Text caption ta="center" red={hasFailed} role="status">
      {hasFailed ? repository.error.uploadFailed() : inventory.uploadingAttachments()}
    </Text>
  );
}
