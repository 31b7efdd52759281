/*
 * Warns, before a report is sent, that some of its files are gone, and lets the person cancel or
 * send it regardless. The caller owns all the state: it decides through `open` whether the dialog
 * shows, hands over the entries and reacts to the two buttons. Nothing is stored or sent here.
 */
import { type AttachmentErrorEntry } from '@/audits/attachments/missing-files';
import { useI18nContext } from '@/i18n/i18n-context';
import { AlertDialog, Button, color, Text, XStack, YStack } from '@/ui';
import { AlertCircle } from '@/ui/glyphs';

import { AttachmentErrorList } from './missing-files-sheet';

interface Props {
  /**
   * Passed on without `onGoTo`, so the list shows these entries as plain rows with no button that
   * leads elsewhere.
   */
  entries: AttachmentErrorEntry[];
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /**
   * The button calls just this and not `onOpenChange`, so a handler that wants the dialog gone has
   * to set `open` to false itself. The same holds for `onSubmit`.
   */
  onCancel: () => void;
  /** Sends the report without the files that are missing. */
  onSubmit: () => void;
}

/** Lists the files that were missing when a report was about to be sent. */
export function AttachmentErrorModalBase({ entries, open, onOpenChange, onCancel, onSubmit }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary;
  // The list scrolls within a frame of fixed height, so many entries can't push the two buttons
  // off the screen.
  return (
    <AlertDialog open={open} onOpenChange={onOpenChange}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content testID="attachment-error-modal-content" w="80%" maw={480} gap="$tw3">
          <AlertDialog.Header testID="attachment-error-modal-title-container">
            <AlertCircle color={color.indicatorred} />
            <AlertDialog.Title testID="attachment-error-modal-title" f={1}>
              {texts.issueWithAttachments()}
            </AlertDialog.Title>
          </AlertDialog.Header>
          <YStack>
            <Text>{texts.someAttachmentsHaveIssue()}</Text>
            <Text caption gray>
              {texts.scrollToSeeTheDetails()}
            </Text>
          </YStack>
          <YStack
            testID="attachment-error-list-container"
            h={200}
            px="$tw3"
            borderWidth={1}
            br="$tw2"
            boc="$neutralGray300"
          >
            <AttachmentErrorList entries={entries} />
          </YStack>
          <AlertDialog.Description>{texts.forceSubmitDescription()}</AlertDialog.Description>
          <XStack jc="flex-end" gap="$tw3">
            <Button testID="attachment-error-modal-cancel" variant="outlined" onPress={onCancel}>
              {LL.common.cancel()}
            </Button>
            <Button testID="attachment-error-modal-submit" onPress={onSubmit}>
              {LL.common.submit()}
            </Button>
          </XStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
