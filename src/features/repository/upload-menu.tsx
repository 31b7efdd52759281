import FileText from 'lucide-react-native/icons/file-text';
import Image from 'lucide-react-native/icons/image';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { type PickedFile } from '@/platform/contracts';
import { filePickers } from '@/platform/file-pickers';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { ATTACHMENT_LIMIT } from '@/services/files/upload-rules';
import { color, ListItem, Sheet, useToastController, YStack } from '@/ui';

import { useRepositoryPlace } from './repository-place';
import { useRepositoryUpload } from './uploads';

/** Asks where the files come from that go into the folder that is open. */
export function UploadMenu({ onClose }: { onClose: () => void }) {
  const { LL } = useI18nContext();
  const { bottom } = useSafeAreaInsets();
  const toast = useToastController();
  const { folders, openTab } = useRepositoryPlace();
  const { initFileUpload } = useRepositoryUpload();

  const take = async (pick: () => Promise<PickedFile[]>) => {
    onClose();
    try {
      const picked = await pick();
      if (picked.length === 0) return;
      // The top belongs to one's own files.
      if (folders.length === 0) openTab('myFiles');
      await initFileUpload(picked, folders.at(-1)?.id ?? '');
    } catch (error) {
      observabilitySentry.logError(error);
      toast.show(LL.repository.error.uploadFailed(), { preset: 'error' });
    }
  };
  const sources = [
    {
      label: LL.media.gallery(),
      Icon: Image,
      pick: () => filePickers.pickMedia({ kinds: ['images', 'videos'], limit: ATTACHMENT_LIMIT }),
    },
    { label: LL.common.files(), Icon: FileText, pick: () => filePickers.pickDocuments({ isMultiple: true }) },
  ];
  return (
    <Sheet modal open disableDrag snapPointsMode="fit" onOpenChange={onClose}>
      <Sheet.Overlay />
      <Sheet.Frame pb={bottom + 8}>
        <Sheet.Header>
          <Sheet.Title>{LL.common.fileUpload()}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        <YStack>
          {sources.map(({ label, Icon, pick }) => (
            <ListItem key={label} onPress={() => void take(pick)}>
              <Icon size={20} color={color.neutralGray800} />
              <ListItem.Text>{label}</ListItem.Text>
            </ListItem>
          ))}
        </YStack>
      </Sheet.Frame>
    </Sheet>
  );
}
