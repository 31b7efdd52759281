import ArrowLeft from 'lucide-react-native/icons/arrow-left';

import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { ScreenHeader } from '@/ui';

/** Names what is shown below it, and leads back to where that was chosen. */
export function GalleryHeader({ title }: { title: string }) {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  return (
    <ScreenHeader h="auto" mt={0} py="$tw1">
      <ScreenHeader.ButtonIcon aria-label={LL.common.back()} onPress={back}>
        <ArrowLeft />
      </ScreenHeader.ButtonIcon>
      <ScreenHeader.Title px="$tw12" numberOfLines={1}>
        {title}
      </ScreenHeader.Title>
    </ScreenHeader>
  );
}
