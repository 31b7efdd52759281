import { useI18nContext } from '@/i18n/i18n-context';
import { AlertDialog, Paragraph, ProgressBar, styled, XStack } from '@/ui';

/** For the texts under a progress bar. */
export const ProgressText = styled(Paragraph, { size: '$4', lineHeight: '$4', color: '$neutralGray600' });

interface Props {
  isOpen: boolean;
  /** How many of the report's files have arrived. */
  uploaded: number;
  total: number;
}

/** Lies over the screen while a report is on its way: nothing there may change it. */
export function UploadProgress({ isOpen, uploaded, total }: Props) {
  const { LL } = useI18nContext();
  const arrived = Math.min(uploaded, total);
  return (
    <AlertDialog open={isOpen}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw3" w="80%" maw={400} aria-label={LL.questionnaire.progress()}>
          <ProgressBar progress={(arrived / (total || 1)) * 100} aria-label={LL.questionnaire.progress()} />
          <XStack jc="space-between">
            <ProgressText>{LL.questionnaire.progress()}</ProgressText>
            {total > 0 && (
              <ProgressText>
                {arrived}/{total}
              </ProgressText>
            )}
          </XStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
