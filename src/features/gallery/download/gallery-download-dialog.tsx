/*
 * Draws the shared download state as a dialog: a spinner while the archive is prepared or its size
 * is unknown, a bar once progress is known, and the reason with a button after a failure. Texts
 * and content are read from the same atom, so they change together. Closing puts the atom back to
 * idle, which hides the dialog.
 */
import { useAtomValue } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, ProgressBar, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { galleryDownloadAtom, useCloseDownload } from './gallery-download';

function useTexts(): { title: string; description?: string } {
  const { gallery, common } = useI18nContext().LL;
  const download = useAtomValue(galleryDownloadAtom);
  switch (download.state) {
    case 'downloading':
      return { title: `${gallery.downloadingAttachments()} ${gallery.attachments()}` };
    case 'failed':
      // A failure holds either the service's own `text`, shown as it came, or a `reason` that
      // picks a translated text.
      return {
        title: `${gallery.details.download()} ${common.error()}`,
        description: 'text' in download ? download.text : gallery.downloadErrors[download.reason](),
      };
    // Zipping and idle share these texts; while idle the dialog isn't open.
    default:
      return { title: gallery.attachmentsDownload(), description: gallery.attachmentsDownloadDesc() };
  }
}

/** Tells how far a download is, and why it failed. Each screen that starts one has it, outside of all that closes. */
export function GalleryDownloadDialog() {
  const { common } = useI18nContext().LL;
  const texts = useTexts();
  const download = useAtomValue(galleryDownloadAtom);
  const close = useCloseDownload();
  const hasFailed = download.state === 'failed';
  return (
    // While it runs, nothing closes it.
    <WarningDialog open={download.state !== 'idle'} onOpenChange={() => hasFailed && close()} {...texts}>
      {hasFailed ? (
        <XStack jc="flex-end">
          <Button onPress={close}>{common.ok()}</Button>
        </XStack>
      ) : download.state === 'downloading' && download.progress !== undefined ? (
        <ProgressBar progress={download.progress} textColor="$neutralGray800" aria-label={texts.title} />
      ) : (
        <Spinner size="large" color="$primary" />
      )}
    </WarningDialog>
  );
}
