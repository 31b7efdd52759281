import ExternalLink from 'lucide-react-native/icons/external-link';

import { useI18nContext } from '@/i18n/i18n-context';

import { useOpenAddress } from './open-address';
import { ScreenHeader } from './screen-header';

/** For the header over a page of another site: it may forbid to be shown inside others, and then nothing appears. */
export function OpenInBrowser({ address }: { address: string }) {
  const { LL } = useI18nContext();
  const openAddress = useOpenAddress();
  return (
    <ScreenHeader.ButtonIcon
      ml="auto"
      aria-label={LL.settings.screen.openInBrowser()}
      onPress={() => void openAddress(address)}
    >
      <ExternalLink />
    </ScreenHeader.ButtonIcon>
  );
}
