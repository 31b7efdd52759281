import { type QueryKey } from '@tanstack/react-query';

import { offlineAuditRepository } from '@/audits/questionnaires/offline-audit-repository';
import { scheduleQueryKey } from '@/audits/schedules/schedule-query-key';
import { keepAppFiles } from '@/platform/app-files';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';

import {
  isOfflineAuditStatusShownAtom,
  OfflineAuditStatus,
  offlineAuditStatusAtom,
  questionnaireDownloadProgressAtom,
  updatedQuestionnairesAtom,
} from './offline-audit-state';

const { REFRESH, REFRESHING, DOWNLOAD_AVAILABLE, DOWNLOADING, CANCELLED, FAILED, UP_TO_DATE, SUCCESS } =
  OfflineAuditStatus;

/** In milliseconds. What the home page itself asks for goes first. */
const FIRST_DOWNLOAD_DELAY = 250;

const getStatus = () => rootStateStore.get(offlineAuditStatusAtom);
const setStatus = (status: OfflineAuditStatus) => rootStateStore.set(offlineAuditStatusAtom, status);
const setProgress = (percent: number) => rootStateStore.set(questionnaireDownloadProgressAtom, percent);

/**
 * Shows `status` while the work runs, and then the one that it gives; one thing runs at a time. Who cancels it sets the
 * status, and that is no failure.
 */
async function withStatus(status: OfflineAuditStatus, work: () => Promise<OfflineAuditStatus>) {
  if (getStatus() === REFRESHING || getStatus() === DOWNLOADING) return undefined;
  const session = authStateRepository.getAbortSignal();
  setProgress(0);
  setStatus(status);
  try {
    const result = await work();
    if (!session.aborted) setStatus(result);
    return result;
  } catch (error) {
    const isCancelled = error instanceof NoAnswerError && error.problem === 'CANCEL_ERROR';
    if (isCancelled || session.aborted) return undefined;
    setStatus(FAILED);
    throw error;
  }
}

const requestOf = (day: string) => ({
  query: { startDate: day, endDate: day },
  questionnaireMap: offlineAuditRepository.getQuestionnaireMap(),
});

/** Without the list there is no audit to begin, and without the organisation's rules none may begin. */
const neededOffline: QueryKey[] = [
  [...scheduleQueryKey.ACTIVE_SCHEDULES, 'daily'],
  ['user', 'organization'],
];

/** Waits for what the home page is fetching already; fails when it can't be had. */
const finishFetching = (queryKey: QueryKey) =>
  queryClient.refetchQueries({ queryKey, type: 'active', stale: true }, { cancelRefetch: false, throwOnError: true });

async function fetchOffered(): Promise<OfflineAuditStatus> {
  setStatus(DOWNLOADING);
  const ids = rootStateStore.get(updatedQuestionnairesAtom).map(({ questionnaireID }) => questionnaireID);
  const questionnaires = await offlineAuditRepository.fetchQuestionnaireByIds(ids, setProgress);
  await offlineAuditRepository.updateQuestionnairesToCache(questionnaires ?? []);
  rootStateStore.set(updatedQuestionnairesAtom, []);
  void queryClient.refetchQueries({ queryKey: scheduleQueryKey.ACTIVE_SCHEDULES, type: 'active' });
  return SUCCESS;
}

/** Keeps the questionnaires of the day on the phone. Days are "YYYY-MM-DD". */
export class OfflineAuditUsecase {
  countQuestionnaires(): number {
    return Object.keys(offlineAuditRepository.getQuestionnaireMap()).length;
  }

  getQuestionnairesLastUpdatedDateTime = () => offlineAuditRepository.getQuestionnairesLastUpdatedDateTime();

  /**
   * What runs by itself: the first time it fetches all that an audit without a network needs, later what is newer, or
   * it offers that.
   */
  async updateQuestionnaires(day: string, { isAutomatic }: { isAutomatic: boolean }): Promise<void> {
    const count = this.countQuestionnaires();
    const isFirst = count === 0;
    if (isFirst) await new Promise((resolve) => setTimeout(resolve, FIRST_DOWNLOAD_DELAY));
    // After a failure a person says when to try again, if somebody sees it.
    const isIdle =
      getStatus() === REFRESH || (getStatus() === FAILED && !rootStateStore.get(isOfflineAuditStatusShownAtom));
    if (!isIdle) return;
    const appFiles = keepAppFiles();
    appFiles.catch((error: unknown) => observabilitySentry.logError(error));

    await withStatus(isFirst ? DOWNLOADING : REFRESHING, async () => {
      const { newQuestionnaires, newQuestionnaireOptions = [] } =
        (await offlineAuditRepository.getQuestionnaireUpdate(
          { ...requestOf(day), shouldReturnIDOnly: count },
          isFirst ? setProgress : undefined,
        )) ?? {};
      if (isFirst && newQuestionnaires) {
        await offlineAuditRepository.updateQuestionnairesToCache(newQuestionnaires);
        // A person who reads that the download has ended may leave the network at once.
        await Promise.all([appFiles, ...neededOffline.map(finishFetching)]);
        return SUCCESS;
      }
      if (isFirst || newQuestionnaireOptions.length === 0) return UP_TO_DATE;
      rootStateStore.set(updatedQuestionnairesAtom, newQuestionnaireOptions);
      return isAutomatic ? fetchOffered() : DOWNLOAD_AVAILABLE;
    });
  }

  /** What the person asks for. It only offers what is newer. */
  checkForUpdate(day: string) {
    return withStatus(REFRESHING, async () => {
      const update = await offlineAuditRepository.getQuestionnaireUpdate({
        ...requestOf(day),
        shouldReturnIDOnly: true,
      });
      const offered = update?.newQuestionnaireOptions ?? [];
      rootStateStore.set(updatedQuestionnairesAtom, offered);
      return offered.length > 0 ? DOWNLOAD_AVAILABLE : UP_TO_DATE;
    });
  }

  /** Fetches what was offered. After a failure it is offered still. */
  async download(): Promise<void> {
    if (rootStateStore.get(updatedQuestionnairesAtom).length > 0) await withStatus(DOWNLOADING, fetchOffered);
  }

  cancelDownload(): void {
    offlineAuditRepository.cancelGetOfflineQuestionnaires();
    setStatus(CANCELLED);
  }

  /** Without an offer the next check begins anew. */
  async retry(): Promise<void> {
    if (rootStateStore.get(updatedQuestionnairesAtom).length === 0) setStatus(REFRESH);
    else await this.download();
  }
}

export const offlineAuditUsecase = new OfflineAuditUsecase();
