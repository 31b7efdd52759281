import { useSetAtom } from 'jotai';
import { useCallback } from 'react';

import { openScreen } from '@/services/navigation/open-screen';

import { type GalleryAttachment } from './data/attachments';
import { attachmentListAtom } from './data/gallery-state';

/** Shows one of these as large as the screen, with ways to those before and after it. */
export function useOpenAttachment(list: readonly GalleryAttachment[]) {
  const setList = useSetAtom(attachmentListAtom);
  return useCallback(
    ({ id }: GalleryAttachment) => {
      setList(list);
      openScreen({ pathname: '/gallery/detail', query: { attachmentId: id } });
    },
    [list, setList],
  );
}
