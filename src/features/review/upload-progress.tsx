import { useAtomValue } from 'jotai';

import { questionnaireUploadProgressAtom } from '@/audits/attachments/attachment-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { AlertDialog, Paragraph, ProgressBar, styled, XStack } from '@/ui';

/** For the texts under a progress bar. */
export const ProgressText = styled(Paragraph, { size: '$4', lineHeight: '$4', color: '$neutralGray600' });

interface Props {
  isOpen: boolean;
  /** How many files the report has. */
  total: number;
}

/** Lies over the screen while a report is on its way: nothing there may change it. */
export function UploadProgress({ isOpen, total }: Props) {
  const { LL } = useI18nContext();
  const uploaded = Math.min(useAtomValue(questionnaireUploadProgressAtom), total);
  return (
    <AlertDialog open={isOpen}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw3" w="80%" maw={400} aria-label={LL.questionnaire.progress()}>
          <ProgressBar progress={(uploaded / (total || 1)) * 100} aria-label={LL.questionnaire.progress()} />
          <XStack jc="space-between">
            <ProgressText>{LL.questionnaire.progress()}</ProgressText>
            {total > 0 && (
              <ProgressText>
                {uploaded}/{total}
              </ProgressText>
            )}
          </XStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
