import FileX from 'lucide-react-native/icons/file-x';
import { useState } from 'react';

import { useAttachmentErrorList, usePrevalidateReportAttachmentController } from '@/audits/attachments/missing-files';
import { useOpenMissingFile } from '@/features/questionnaire/review/use-open-missing-file';
import { AttachmentErrorSheet } from '@/features/review/missing-files-sheet';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, ScreenHeader } from '@/ui';

import { useReportForm } from './report-form';

/** Leads to the files that were missing at the last attempt to submit, while there are any. */
export function MissingFilesButton() {
  const { LL } = useI18nContext();
  const { prevalidateReportAttachment } = usePrevalidateReportAttachmentController();
  const errors = useAttachmentErrorList(useReportForm().getValues().questions);
  const openMissingFile = useOpenMissingFile();
  const [isOpen, setIsOpen] = useState(false);
  if (!prevalidateReportAttachment || errors.length === 0) return null;
  return (
    <>
      <ScreenHeader.Button
        testID="attachment-error-btn"
        aria-label={LL.questionnaire.summary.attachmentsWithIssue()}
        onPress={() => setIsOpen(true)}
      >
        <FileX size={20} color={color.indicatorred} />
      </ScreenHeader.Button>
      <AttachmentErrorSheet
        entries={errors}
        onGoTo={openMissingFile}
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}
