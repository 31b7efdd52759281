import { atom } from 'jotai';

import { type OfferedQuestionnaire } from '@/audits/questionnaires/offline-audit-repository';
import { type ValueOf } from '@/domain/value-of';
import { personalCell } from '@/services/stores/personal-cell';

/** How it stands with the questionnaires for times without a network. */
export const OfflineAuditStatus = {
  /** Idle. */
  REFRESH: 'refresh',
  /** The server is asked for newer versions. */
  REFRESHING: 'refreshing',
  /** Newer versions wait for the person. */
  DOWNLOAD_AVAILABLE: 'download-available',
  DOWNLOADING: 'downloading',
  CANCELLED: 'cancelled',
  FAILED: 'failed',
  UP_TO_DATE: 'up-to-date',
  SUCCESS: 'success',
} as const;
export type OfflineAuditStatus = ValueOf<typeof OfflineAuditStatus>;

export const offlineAuditStatusAtom = personalCell<OfflineAuditStatus>(OfflineAuditStatus.REFRESH);

/** What the last check offered. */
export const updatedQuestionnairesAtom = personalCell<OfferedQuestionnaire[]>([]);

/** How far the download is that runs, in whole percents. */
export const questionnaireDownloadProgressAtom = personalCell(0);

export const isQuestionnaireUpdateInfoModalVisibleAtom = personalCell(false);

/** Somebody sees the status, and can try again after a failure. */
export const isOfflineAuditStatusShownAtom = atom(false);
