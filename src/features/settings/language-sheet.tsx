/*
 * Lists the languages in a sheet and marks the current one. It holds no state: the caller decides
 * whether it is open and what a choice leads to.
 */
import Check from 'lucide-react-native/icons/check';

import { type Locale } from '@/i18n/locales';
import { Button, color, getTokenValue, Text, XStack } from '@/ui';
import { chosenState } from '@/ui/pressable';
import { TitledSheet } from '@/ui/titled-sheet';

import { languages } from './languages';

interface Props {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  title: string;
  locale: Locale;
  onChoose: (id: Locale) => void;
}

export function LanguageSheet({ isOpen, onOpenChange, title, locale, onChoose }: Props) {
  return (
    <TitledSheet title={title} isOpen={isOpen} onClose={() => onOpenChange(false)} isPullable pb="$tw4">
      {languages.map(({ id, label }) => (
        <LanguageButton
          key={id}
          label={label}
          isActive={id === locale}
          onPress={() => {
            // Closes first, without waiting for the choice to take effect, since loading the texts
            // may take a while or fail. Pressing the current language also counts as a choice.
            onOpenChange(false);
            onChoose(id);
          }}
        />
      ))}
    </TitledSheet>
  );
}

/**
 * `isActive` drives the chosen state, the background and the tick together, so the mark doesn't
 * rest on colour alone.
 */
function LanguageButton({ label, isActive, onPress }: { label: string; isActive: boolean; onPress: () => void }) {
  return (
    <Button
      variant="ghost"
      w="100%"
      mih={44}
      br={0}
      jc="space-between"
      {...chosenState(isActive)}
      bg={isActive ? '$primary50' : undefined}
      onPress={onPress}
    >
      <XStack>
        <Text>{label}</Text>
      </XStack>
      {isActive && <Check size={getTokenValue('$tw6', 'size')} color={color.primary} />}
    </Button>
  );
}
