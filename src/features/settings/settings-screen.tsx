/*
 * Lays out the settings page: the person's own row on top, a scrolling list of settings and links
 * below it, and the app's menu last. The rows bring their own state and requests, and this screen
 * only orders them. The space around the page comes from the device's insets and from a height in
 * shared state.
 */
import { useAtomValue } from 'jotai';
import BookText from 'lucide-react-native/icons/book-text';
import CirclePlay from 'lucide-react-native/icons/circle-play';
import Globe from 'lucide-react-native/icons/globe';
import Mail from 'lucide-react-native/icons/mail';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import X from 'lucide-react-native/icons/x';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { HorizontalMenu } from '@/features/home/horizontal-menu';
import { useI18nContext } from '@/i18n/i18n-context';
import { envConfig } from '@/services/env-config';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { useRouter } from '@/services/navigation/use-router';
import { useAuthedUser } from '@/services/users/use-authed-user';
import {
  Button,
  color,
  H3,
  Screen,
  ScrollView,
  Separator,
  Spinner,
  SuspenseInitialRender,
  Text,
  XStack,
  YStack,
} from '@/ui';
import { useSpokenNames } from '@/ui/spoken-names';

import { AppVersionUpdate } from './app-version-update';
import { LanguagePicker } from './language-picker';
import { OfflineDownloadConfig } from './offline-download-config';
import { OfflineModeSwitch } from './offline-mode-switch';
import { ProfilePhoto } from './profile-photo';
import { ControlRow, LinkRow } from './setting-row';
import { TipsTrickSuggestion } from './tips-trick-suggestion';

/** The least room above the page, as in the home area. */
const SIGNAL_ROOM = 50;

/** The same in every language: the people who answer know it. */
const supportMail = `mailto:${envConfig.supportEmail}?subject=${encodeURIComponent('Issue regarding the Tavelo App')}`;

/**
 * The rows that may still wait for data stand together inside the suspense boundary, with one
 * spinner for all of them. The links below stand outside it, so they can be used while the others
 * load. A new row that suspends belongs inside, or it would suspend whatever encloses this screen.
 */
export function SettingsScreen() {
  const texts = useI18nContext().LL.settings.screen;
  // The larger of this inset and SIGNAL_ROOM is used: an inset of 24 gives 50, one of 59 gives 59.
  const { top } = useSafeAreaInsets();
  // Kept free below the page as its bottom margin, and followed when the shared value changes.
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  return (
    <Screen>
      <YStack f={1} pt={Math.max(SIGNAL_ROOM, top)} mb={bottomHeight}>
        <Profile />
        <ScrollView f={1} contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: 16 }}>
          <H3 render="h1" py="$tw3">
            {texts.settings()}
          </H3>
          <SuspenseInitialRender delay={1} fallback={<Spinner size="large" color="$primary" />}>
            <ControlRow icon={<Globe />} label={texts.language()}>
              <LanguagePicker isShowIcon={false} isShowFullLanguageLabel fontWeight="$regular" width="auto" />
            </ControlRow>
            <AppVersionUpdate />
            <TipsTrickSuggestion />
            <Separator />
            <OfflineModeSwitch />
            <OfflineDownloadConfig />
          </SuspenseInitialRender>
          <Separator />
          <LinkRow icon={<BookText />} label={texts.termsAndConditions()} href="/settings/terms-conditions" />
          <LinkRow icon={<ShieldCheck />} label={texts.privacyPolicy()} href="/settings/privacy-policy" />
          <Separator />
          <LinkRow icon={<Mail />} label={texts.emailSupport()} href={supportMail} />
          <LinkRow icon={<CirclePlay />} label={texts.videoTutorials()} href="/settings/video-tutorial" />
        </ScrollView>
      </YStack>
      <HorizontalMenu />
    </Screen>
  );
}

/**
 * Stands outside the scroll view, so the photo and the close button stay in reach however far the
 * list is scrolled.
 */
function Profile() {
  // Without a record the name and the email are drawn empty, while the photo and the button still
  // work. Long values are cut to one line.
  const { data: user } = useAuthedUser();
  const { back } = useRouter();
  const names = useSpokenNames();
  return (
    <XStack ai="center" gap="$tw3" px="$tw4" pb="$tw3">
      <ProfilePhoto />
      <YStack f={1}>
        <Text title bold numberOfLines={1}>
          {user?.displayName}
        </Text>
        <Text gray numberOfLines={1}>
          {user?.email}
        </Text>
      </YStack>
      <Button variant="ghost" w={44} h={44} p={0} aria-label={names.close} onPress={back}>
        <X size={24} color={color.neutralGray800} />
      </Button>
    </XStack>
  );
}
