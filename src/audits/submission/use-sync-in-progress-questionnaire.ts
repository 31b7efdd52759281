import { useAtomValue } from 'jotai';

import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { type SyncProgress, SyncReportWithAttachmentUseCase } from './sync-report-with-attachment';

const nothingUploaded = { uploadedReports: 0, uploadedAttachments: 0 };

/** How far the last synchronisation is, for every screen that shows it. */
export const progressAtom = personalCell<SyncProgress>({ totalReports: 0, totalAttachments: 0, ...nothingUploaded });

/** Brings what the phone alone has to the server. To be awaited before the app is updated. */
export function useSyncInProgressQuestionnaire() {
  const { data: user } = useAuthedUser();
  const progress = useAtomValue(progressAtom);
  return {
    progress,
    async syncInProgressQuestionnaire(): Promise<void> {
      if (!user) throw new Error('Nobody is signed in');
      const onProgress = (present: SyncProgress) => rootStateStore.set(progressAtom, present);
      await new SyncReportWithAttachmentUseCase({
        user,
        onStarted: (totals) => onProgress({ ...totals, ...nothingUploaded }),
        onProgress,
      }).syncAllReportWithAttachment();
    },
  };
}
