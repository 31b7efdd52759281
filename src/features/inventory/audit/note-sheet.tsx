/*
 * Lets a person write or change the note of one product in a bottom sheet. InventoryNoteSheet is
 * the frame, and its children are unmounted when it is hidden, so the text can't live in their
 * state: Note keeps it through useUntakenText under the draft's name. Saving hands over the
 * trimmed text, forgets the draft and closes, in that order.
 */
import { useI18nContext } from '@/i18n/i18n-context';
import { useUntakenText } from '@/services/session/untaken-text';
import { Button, Sheet, Text, TextArea, XStack, YStack } from '@/ui';

/**
 * Both the limit of the field and the number after the slash.
 */
const MOST_LETTERS = 250;
/** From here on, the count warns. */
const MANY_LETTERS = 230;

interface Props {
  productName: string;
  /** The name under which a text stays that wasn't saved. */
  draft: string;
  /**
   * The saved note, from which the text starts and against which it is compared.
   */
  note: string;
  onSave: (note: string) => void;
  isOpen: boolean;
  onClose: () => void;
}

/** Where a note is written. Closing it leaves the product as it was, and the text for the next opening. */
export function InventoryNoteSheet({ isOpen, onClose, productName, ...props }: Props) {
  const { LL } = useI18nContext();
  return (
    <Sheet
      modal
      dismissOnSnapToBottom
      unmountChildrenWhenHidden
      snapPointsMode="fit"
      open={isOpen}
      onOpenChange={(isStillOpen: boolean) => isStillOpen || onClose()}
    >
      <Sheet.Overlay />
      <Sheet.Frame pb="$tw4">
        <Sheet.Header>
          <Sheet.Title numberOfLines={1}>
            {LL.inventory.audit.noteFor()} {productName}
          </Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        <Note onClose={onClose} {...props} />
      </Sheet.Frame>
    </Sheet>
  );
}

function Note({ draft, note, onSave, onClose }: Pick<Props, 'draft' | 'note' | 'onSave' | 'onClose'>) {
  const { LL } = useI18nContext();
  const { text, write, forget } = useUntakenText(draft, note);
  // Spaces around the text don't count as a change: with "ok" saved, " ok " leaves the button
  // disabled, as does a text of spaces alone. The counter measures the untrimmed text, which is
  // what the field limits, and turns red at 231.
  const written = text.trim();
  return (
    <YStack px="$tw4" gap="$tw2">
      <TextArea
        autoFocus
        mih={120}
        mah={300}
        maxLength={MOST_LETTERS}
        aria-label={LL.inventory.audit.note()}
        placeholder={LL.inventory.audit.addNote()}
        value={text}
        onChangeText={write}
      />
      <XStack ai="center" jc="space-between">
        <Text caption color={text.length > MANY_LETTERS ? '$indicatorred' : '$neutralGray600'}>
          {text.length}/{MOST_LETTERS}
        </Text>
        <Button
          disabled={!written || written === note}
          onPress={() => {
            onSave(written);
            // Without this the next opening would find the saved text as a draft still waiting.
            forget();
            onClose();
          }}
        >
          {LL.common.save()}
        </Button>
      </XStack>
    </YStack>
  );
}
