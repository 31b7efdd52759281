/*
 * Shows which slots of a report lack files, one row per entry, with the number of files missing
 * there. `AttachmentErrorList` draws the rows and can stand alone, while `AttachmentErrorSheet`
 * puts it into a sheet and closes that sheet before it hands a chosen entry to the caller.
 */
import ArrowRight from 'lucide-react-native/icons/arrow-right';

import { type AttachmentErrorEntry } from '@/audits/attachments/missing-files';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, ScrollView, Separator, Text, XStack, YStack } from '@/ui';
import { TitledSheet } from '@/ui/titled-sheet';

interface ListProps {
  entries: AttachmentErrorEntry[];
  /** With it, each entry has a button that leads to its place. */
  onGoTo?: (entry: AttachmentErrorEntry) => void;
}

/** The questions and slots whose files are no longer on the phone. */
export function AttachmentErrorList({ entries, onGoTo }: ListProps) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary;
  return (
    <ScrollView testID="attachment-error-list">
      {entries.map((entry, place) => {
        // `category` also picks the text, so each value it can take needs a function of that name
        // in `LL.questionnaire.summary`.
        const { category, index, questionName, missingAttachmentCount } = entry;
        // `index` counts from 0 but is shown from 1: index 2 appears as 3 and ends the key in
        // `_3`. Two entries with the same category and index would share a React key.
        const key = `${category}_${index + 1}`;
        return (
          <YStack key={key}>
            {place > 0 && <Separator />}
            <XStack testID={`attachment-error-item-${key}`} ai="center" gap="$tw2" py="$tw3">
              <YStack f={1} miw={0}>
                <Text bold numberOfLines={2} testID={`attachment-error-title-${key}`}>
                  {texts[category]()} {index + 1}
                  {questionName && `: ${questionName}`}
                </Text>
                <Text red caption>
                  {missingAttachmentCount} {texts.attachmentIssues()}
                </Text>
              </YStack>
              {onGoTo && (
                <Button
                  variant="link"
                  px={0}
                  iconAfter={<ArrowRight size={16} color={color.primary} />}
                  onPress={() => onGoTo(entry)}
                >
                  {`${texts.goTo()} ${texts[category]()}`}
                </Button>
              )}
            </XStack>
          </YStack>
        );
      })}
    </ScrollView>
  );
}

interface SheetProps extends ListProps {
  isOpen: boolean;
  onClose: () => void;
}

/** Closes when it leads to one of them. */
export function AttachmentErrorSheet({ entries, onGoTo, isOpen, onClose }: SheetProps) {
  const { LL } = useI18nContext();
  // The sheet is told to close first, so that it doesn't stay open over the place the caller then
  // leads to.
  const goTo = (entry: AttachmentErrorEntry) => {
    onClose();
    onGoTo?.(entry);
  };
  // `onGoTo && goTo` keeps the buttons away when the caller gave no `onGoTo`. Passing `goTo` alone
  // would show buttons that merely close the sheet.
  return (
    <TitledSheet title={LL.questionnaire.summary.attachmentsWithIssue()} isOpen={isOpen} onClose={onClose} height={70}>
      <Separator />
      <YStack f={1} px="$tw4">
        <AttachmentErrorList entries={entries} onGoTo={onGoTo && goTo} />
      </YStack>
    </TitledSheet>
  );
}
