import FileText from 'lucide-react-native/icons/file-text';
import Image from 'lucide-react-native/icons/image';

import { useI18nContext } from '@/i18n/i18n-context';
import { type PickedFile } from '@/platform/contracts';
import { filePickers } from '@/platform/file-pickers';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { ATTACHMENT_LIMIT } from '@/services/files/upload-rules';
import { color, useToastController } from '@/ui';
import { MenuSheet } from '@/ui/menu-sheet';

import { useRepositoryPlace } from './repository-place';
import { useRepositoryUpload } from './uploads';

/** Asks where the files come from that go into the folder that is open. */
export function UploadMenu({ onAdded, onClose }: { onAdded: () => void; onClose: () => void }) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { folders, openTab } = useRepositoryPlace();
  const { initFileUpload, initMediaUpload } = useRepositoryUpload();

  const take = async (pick: () => Promise<PickedFile[]>, add: typeof initFileUpload) => {
    try {
      const picked = await pick();
      if (picked.length === 0) return;
      // The top belongs to one's own files.
      if (folders.length === 0) openTab('myFiles');
      const adding = add(picked, folders.at(-1)?.id ?? '');
      onAdded();
      await adding;
    } catch (error) {
      observabilitySentry.logError(error);
      toast.show(LL.repository.error.uploadFailed(), { preset: 'error' });
    }
  };
  const sources = [
    {
      label: LL.media.gallery(),
      Icon: Image,
      open: () =>
        take(() => filePickers.pickMedia({ kinds: ['images', 'videos'], limit: ATTACHMENT_LIMIT }), initMediaUpload),
    },
    {
      label: LL.common.files(),
      Icon: FileText,
      open: () => take(() => filePickers.pickDocuments({ isMultiple: true }), initFileUpload),
    },
  ];
  return (
    <MenuSheet
      title={LL.common.fileFrom()}
      isOpen
      onClose={onClose}
      entries={sources.map(({ label, Icon, open }) => ({
        label,
        icon: <Icon size={20} color={color.neutralGray800} />,
        onPress: () => void open(),
      }))}
    />
  );
}
