/*
 * Draws a button with the current language and opens a sheet for choosing another. A choice loads
 * the texts first, then switches the app and hands the language on to be saved. The sheet's code
 * is loaded apart from the button's, and fetched ahead once the button is there.
 */
import Globe from 'lucide-react-native/icons/globe';
import { type ComponentProps, useEffect, useRef, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { loadLocaleAsync, type Locale } from '@/i18n/locales';
import { fetchAhead } from '@/platform/fetch-ahead';
import { useLanguageSelector } from '@/services/users/profile-language';
import { Button, color, getTokenValue, SettingItem, Text, useToastController } from '@/ui';
import { late } from '@/ui/late';

import { languages } from './languages';

/**
 * Shared by the early fetch and the late component, so both ask for the same module and it is
 * loaded just once.
 */
const loadSheet = () => import('./language-sheet');
const LanguageSheet = late(async () => (await loadSheet()).LanguageSheet);

function useLanguagePickerController() {
  const { LL, setLocale } = useI18nContext();
  const toast = useToastController();
  const { handleUpdateLanguage } = useLanguageSelector();
  // A ref, since a call that is waiting for its texts must see choices made after it began. State
  // would give it the value from its own drawing.
  const lastChoice = useRef<Locale>(undefined);

  /** Leaves everything as it is when the texts can't be loaded, or when another language was chosen meanwhile. */
  return async function chooseLanguage(id: Locale) {
    // Has to be set before the wait, or two overlapping calls couldn't tell which is the newer.
    lastChoice.current = id;
    try {
      await loadLocaleAsync(id);
    } catch {
      toast.show(LL.settings.screen.notSaved(), { message: LL.errors.checkInternetConnection(), preset: 'error' });
      return;
    }
    // If Thai is chosen and then Korean, the ref holds `ko`; when the Thai texts come, `ko`
    // differs from `th` and that call ends here.
    if (lastChoice.current !== id) return;
    // Only reached with the texts loaded, so a failed load neither switches the language nor saves
    // it.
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
  // The sheet comes with its first opening.
  const [sheet, setSheet] = useState<'open' | 'closed'>();
  // Closing sets `closed` and never goes back to undefined: the sheet stays mounted after its
  // first opening and is told to close, instead of vanishing at once.
  const setIsOpen = (isOpen: boolean) => setSheet(isOpen ? 'open' : 'closed');
  // What `fetchAhead` returns serves as the effect's clean-up.
  useEffect(() => fetchAhead(loadSheet), []);
  const chooseLanguage = useLanguagePickerController();
  // A locale that isn't in the list is shown by its code.
  const name = languages.find(({ id }) => id === locale)?.label ?? locale;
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
        // Who speaks to the phone says what stands on the button.
        aria-label={`${LL.settings.screen.language()}: ${isShowFullLanguageLabel ? name : `${code}, ${name}`}`}
        onPress={() => setIsOpen(true)}
      >
        {isShowIcon && <Globe size={getTokenValue('$tw6', 'size')} color={color.neutralGray800} />}
        <Text ml="$tw1" fontWeight={fontWeight}>
          {isShowFullLanguageLabel ? name : code}
        </Text>
        <SettingItem.Chevron />
      </Button>
      {sheet && (
        <LanguageSheet
          isOpen={sheet === 'open'}
          onOpenChange={setIsOpen}
          title={LL.settings.screen.language()}
          locale={locale}
          onChoose={(id) => void chooseLanguage(id)}
        />
      )}
    </>
  );
}

export default LanguagePicker;
