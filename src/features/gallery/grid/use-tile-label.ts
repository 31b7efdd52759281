import { useCallback } from 'react';

import { type GalleryAttachment, isVideo } from '@/features/gallery/data/attachments';
import { useI18nContext } from '@/i18n/i18n-context';

/** What a screen reader says of a picture that has no text. */
export function useTileLabel() {
  const { media } = useI18nContext().LL;
  const [image, video] = [media.image(), media.video()];
  return useCallback(
    (attachment: GalleryAttachment) =>
      [isVideo(attachment) ? video : image, attachment.siteName, attachment.submittedDate].filter(Boolean).join(', '),
    [image, video],
  );
}
