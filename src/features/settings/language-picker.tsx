import Check from 'lucide-react-native/icons/check';
import Globe from 'lucide-react-native/icons/globe';
import { type ComponentProps, useRef, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { loadLocaleAsync, type Locale } from '@/i18n/locales';
import { useLanguageSelector } from '@/services/users/profile-language';
import { Button, color, getTokenValue, SettingItem, Sheet, Text, useToastController, XStack } from '@/ui';
import { chosenState } from '@/ui/pressable';

/** Each name in its own script, so that people find theirs in every language. */
const languages: { id: Locale; label: string }[] = [
  { id: 'en', label: 'English' },
  { id: 'id', label: 'Indonesia' },
  { id: 'pt', label: 'Português' },
  { id: 'es', label: 'Español' },
  { id: 'th', label: 'ภาษาไทย' },
  { id: 'ko', label: '한국어' },
  { id: 'km', label: 'ភាសាខ្មែរ' },
];

function useLanguagePickerController() {
  const { LL, setLocale } = useI18nContext();
  const toast = useToastController();
  const { handleUpdateLanguage } = useLanguageSelector();
  const lastChoice = useRef<Locale>(undefined);

  /** Leaves everything as it is when the texts can't be loaded, or when another language was chosen meanwhile. */
  return async function chooseLanguage(id: Locale) {
    lastChoice.current = id;
    try {
      await loadLocaleAsync(id);
    } catch {
      toast.show(LL.settings.screen.notSaved(), { message: LL.errors.checkInternetConnection(), preset: 'error' });
      return;
    }
    if (lastChoice.current !== id) return;
    setLocale(id);
    handleUpdateLanguage(id);
  };
}

interface Props {
  width?: ComponentProps<typeof Button>['width'];
  fontWeight?: ComponentProps<typeof Text>['fontWeight'];
  isShowIcon?: boolean;
  /** The language's name instead of its code. */
  isShowFullLanguageLabel?: boolean;
}

/** Shows the language of the app's texts; pressed, it lets people choose another one. */
export function LanguagePicker({
  width = 70,
  fontWeight = '$semiBold',
  isShowIcon = true,
  isShowFullLanguageLabel = false,
}: Props) {
  const { LL, locale } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const chooseLanguage = useLanguagePickerController();
  const name = languages.find(({ id }) => id === locale)?.label;
  const code = locale.toUpperCase();

  return (
    <>
      <Button
        variant="ghost"
        width={width}
        jc="flex-end"
        gap={0}
        p={0}
        br="$3"
        hoverStyle={{ backgroundColor: '$neutralGray50' }}
        aria-label={`${LL.settings.screen.language()}: ${name ?? code}`}
        onPress={() => setIsOpen(true)}
      >
        {isShowIcon && <Globe size={getTokenValue('$tw6', 'size')} color={color.neutralGray800} />}
        <Text ml="$tw1" fontWeight={fontWeight}>
          {(isShowFullLanguageLabel && name) || code}
        </Text>
        <SettingItem.Chevron />
      </Button>
      <Sheet modal open={isOpen} onOpenChange={setIsOpen} dismissOnSnapToBottom snapPointsMode="fit">
        <Sheet.Overlay />
        <Sheet.Frame pb="$tw4">
          <Sheet.Header>
            <Sheet.Title>{LL.settings.screen.language()}</Sheet.Title>
            <Sheet.CloseButton />
          </Sheet.Header>
          {languages.map(({ id, label }) => (
            <LanguageButton
              key={id}
              label={label}
              isActive={id === locale}
              onPress={() => {
                setIsOpen(false);
                void chooseLanguage(id);
              }}
            />
          ))}
        </Sheet.Frame>
      </Sheet>
    </>
  );
}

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

export default LanguagePicker;
