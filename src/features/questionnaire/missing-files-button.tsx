import { useAtomValue } from 'jotai';
import FileX from 'lucide-react-native/icons/file-x';
import { useState } from 'react';

import { listMissingFiles, usePrevalidateReportAttachmentController } from '@/audits/attachments/missing-files';
import { useOpenMissingFile } from '@/features/questionnaire/review/use-open-missing-file';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, ScreenHeader } from '@/ui';

import { AttachmentErrorSheet } from './late-sheets';
import { useOpenReport } from './report-provider';

/** Leads to the files that were missing at the last attempt to submit, while there are any. */
export function MissingFilesButton() {
  const { LL } = useI18nContext();
  const { prevalidateReportAttachment } = usePrevalidateReportAttachmentController();
  const { form, progressAtom } = useOpenReport();
  // Changes when the phone has stored what was entered: nobody who types should wait for the list.
  useAtomValue(progressAtom);
  const errors = prevalidateReportAttachment ? listMissingFiles(form.getValues()) : [];
  const openMissingFile = useOpenMissingFile();
  const [isOpen, setIsOpen] = useState(false);
  if (errors.length === 0) return null;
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
