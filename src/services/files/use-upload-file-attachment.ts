import { useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { rootStateStore } from '@/services/stores/root-state-store';

import { getReferenceKeys, getUploadList } from './upload-list';
import { UPLOAD_STATUS, type UploadRules } from './upload-rules';

/**
 * Files of something that a person is about to send, each uploaded as it is added. Whoever names the same draft sees the
 * same list. It stays, also through a restart, until `clearAttachments`: call that when the draft is sent or given up.
 */
export function useUploadFileAttachment(draft: string, options?: UploadRules) {
  const list = getUploadList(draft, options);
  const attachments = useAtomValue(list.attachmentsAtom, { store: rootStateStore });
  const arriving = useAtomValue(list.arrivingAtom, { store: rootStateStore });
  const state = useMemo(
    () => ({
      attachments,
      arriving,
      referenceKeys: getReferenceKeys(attachments),
      /** Some aren't at the server: what names them can't be sent yet. */
      isUnfinished:
        arriving.length > 0 || Object.values(attachments).some(({ status }) => status !== UPLOAD_STATUS.COMPLETED),
    }),
    [attachments, arriving],
  );
  const actions = useMemo(
    () => ({
      retryAttachment: (id: string) => list.retry(id),
      deleteAttachment: (id: string) => list.delete(id),
      clearAttachments: () => list.clear(),
    }),
    [list],
  );
  return [state, actions] as const;
}
