import { useAtom } from 'jotai';

import { isDownloadInfoOpenAtom } from '@/features/gallery/data/gallery-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Says once after each start of the app that only the last days are shown. */
export function DownloadInfo() {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useAtom(isDownloadInfoOpenAtom);
  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={() => {}}
      title={LL.gallery.downloadIndicatorHeader()}
      description={LL.gallery.downloadIndicatorDesc()}
    >
      <XStack jc="flex-end">
        <Button onPress={() => setIsOpen(false)}>{LL.common.gotIt()}</Button>
      </XStack>
    </WarningDialog>
  );
}
