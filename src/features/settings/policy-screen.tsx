/*
 * Shows the privacy policy or the terms as a web page inside the app, with a way back and a button
 * for the browser. Both exported screens differ only in page and title.
 */
import { useI18nContext } from '@/i18n/i18n-context';
import { WebPage } from '@/platform/web-page';
import { envConfig } from '@/services/env-config';
import { useRouter } from '@/services/navigation/use-router';
import { Screen, ScreenHeader } from '@/ui';
import { OpenInBrowser } from '@/ui/open-in-browser';

/** Pages of the public web site: one in Indonesian, one for everybody else. */
const policies = {
  privacy: { id: '/id/kebijakan-privasi/', others: '/privacy-policy' },
  terms: { id: '/id/syarat-dan-ketentuan/', others: '/terms' },
};

function PolicyScreen({ page, title }: { page: keyof typeof policies; title: string }) {
  const { locale } = useI18nContext();
  const { back } = useRouter();
  // With the locale `id`, `privacy` gives `/id/kebijakan-privasi/`; with `ko` it gives
  // `/privacy-policy`. The paths begin with a slash, so the configured site address must not end
  // with one.
  const address = envConfig.webSiteUrl + policies[page][locale === 'id' ? 'id' : 'others'];
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <OpenInBrowser address={address} />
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
