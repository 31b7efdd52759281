import ExternalLink from 'lucide-react-native/icons/external-link';

import { useI18nContext } from '@/i18n/i18n-context';
import { WebPage } from '@/platform/web-page';
import { envConfig } from '@/services/env-config';
import { useRouter } from '@/services/navigation/use-router';
import { Screen, ScreenHeader, View } from '@/ui';
import { useOpenAddress } from '@/ui/open-address';

/** Pages of the public web site: one in Indonesian, one for everybody else. */
const policies = {
  privacy: { id: '/id/kebijakan-privasi/', others: '/privacy-policy' },
  terms: { id: '/id/syarat-dan-ketentuan/', others: '/terms' },
};

function PolicyScreen({ page, title }: { page: keyof typeof policies; title: string }) {
  const { LL, locale } = useI18nContext();
  const { back } = useRouter();
  const openAddress = useOpenAddress();
  const address = envConfig.webSiteUrl + policies[page][locale === 'id' ? 'id' : 'others'];
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <View f={1} />
        {/* A site may forbid to be shown inside other pages, and then nothing appears. */}
        <ScreenHeader.ButtonIcon
          aria-label={LL.settings.screen.openInBrowser()}
          onPress={() => void openAddress(address)}
        >
          <ExternalLink />
        </ScreenHeader.ButtonIcon>
      </ScreenHeader>
      <WebPage address={address} title={title} />
    </Screen>
  );
}

export function PrivacyPolicy() {
  return <PolicyScreen page="privacy" title={useI18nContext().LL.settings.screen.privacyPolicy()} />;
}

export function TermsAndConditions() {
  return <PolicyScreen page="terms" title={useI18nContext().LL.settings.screen.termsAndConditions()} />;
}
