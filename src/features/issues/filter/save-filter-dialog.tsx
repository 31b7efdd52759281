/*
 * Asks for a name before the current filter is saved. The button opens the dialog, the text typed
 * there goes into local state, and confirming hands the name to the parent, which does the saving
 * and tells through isLoading that it is still busy.
 */
import Save from 'lucide-react-native/icons/save';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Input, Spinner, Text, XStack, YStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

interface Props {
  /**
   * Called when the name is confirmed, before anything is saved.
   */
  onSuccess: (name: string) => void;
  isLoading: boolean;
}

/** The button that saves a filter, and the question for its name. */
export function SaveFilterAlertDialog({ onSuccess, isLoading }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.filter;
  const [isOpen, setIsOpen] = useState(false);
  // Outlives the dialog: closing it doesn't clear the name, so the next opening starts with the
  // last one typed.
  const [name, setName] = useState('');
  // The trim() below only decides whether the button works; the name itself goes out as typed.
  const confirm = () => {
    setIsOpen(false);
    onSuccess(name);
  };
  return (
    <>
      <Button
        testID="issues-save-filter-btn"
        variant="ghost"
        color="$primary"
        px="$tw4"
        disabled={isLoading}
        icon={isLoading ? <Spinner color="$primary" /> : <Save size={20} color={color.primary} />}
        onPress={() => setIsOpen(true)}
      >
        {texts.saveFilter()}
      </Button>
      <WarningDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        title={texts.saveFilter()}
        description={texts.confrimSaveQ()}
      >
        <YStack gap="$tw2">
          <Text bold>{texts.filterTitle()}</Text>
          <Input
            aria-label={texts.filterTitle()}
            placeholder={texts.enterFilterTitle()}
            maxLength={20}
            value={name}
            onChangeText={setName}
          />
        </YStack>
        <XStack jc="flex-end" gap="$tw3">
          <Button variant="outlined" onPress={() => setIsOpen(false)}>
            {LL.common.no()}
          </Button>
          <Button disabled={!name.trim()} onPress={confirm}>
            {LL.common.yes()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
}
