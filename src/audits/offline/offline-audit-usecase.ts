import { type QueryKey } from '@tanstack/react-query';

import { type OfferedQuestionnaire, offlineAuditRepository } from '@/audits/questionnaires/offline-audit-repository';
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
    if (session.aborted) return undefined;
    setStatus(result);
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

/** Nothing newer is there. Beside a list that failed, a person would take it for news of the list. */
async function confirmUpToDate(): Promise<OfflineAuditStatus> {
  await Promise.all(neededOffline.map(finishFetching));
  return UP_TO_DATE;
}

/** What the server has newer than the phone, without the questions. */
async function findNewer(day: string): Promise<OfferedQuestionnaire[]> {
  const update = await offlineAuditRepository.getQuestionnaireUpdate({ ...requestOf(day), shouldReturnIDOnly: true });
  return update?.newQuestionnaireOptions ?? [];
}

const getOffered = () => rootStateStore.get(updatedQuestionnairesAtom);
const offer = (questionnaires: OfferedQuestionnaire[]) => rootStateStore.set(updatedQuestionnairesAtom, questionnaires);

async function fetchOffered(): Promise<OfflineAuditStatus> {
  setStatus(DOWNLOADING);
  const ids = getOffered().map(({ questionnaireID }) => questionnaireID);
  const questionnaires = await offlineAuditRepository.fetchQuestionnaireByIds(ids, setProgress);
  await offlineAuditRepository.updateQuestionnairesToCache(questionnaires ?? []);
  offer([]);
  void queryClient.refetchQueries({ queryKey: scheduleQueryKey.ACTIVE_SCHEDULES, type: 'active' });
  return SUCCESS;
}

/** Keeps the questionnaires of the day on the phone. Days are "YYYY-MM-DD". */
export class OfflineAuditUsecase {
  countQuestionnaires(): number {
    return Object.keys(offlineAuditRepository.getQuestionnaireMap()).length;
  }

  getQuestionnairesLastUpdatedDateTime = () => offlineAuditRepository.getQuestionnairesLastUpdatedDateTime();

  /** What runs by itself. Gives how it ended, if it ran. */
  async updateQuestionnaires(day: string, { isAutomatic }: { isAutomatic: boolean }) {
    if (this.countQuestionnaires() === 0) await new Promise((resolve) => setTimeout(resolve, FIRST_DOWNLOAD_DELAY));
    // After a failure a person says when to try again, if somebody sees it.
    const isIdle =
      getStatus() === REFRESH || (getStatus() === FAILED && !rootStateStore.get(isOfflineAuditStatusShownAtom));
    return isIdle ? this.update(day, isAutomatic) : undefined;
  }

  /** The first time it fetches all that an audit without a network needs, later what is newer, or it offers that. */
  private update(day: string, isAutomatic: boolean) {
    const count = this.countQuestionnaires();
    const isFirst = count === 0;
    const appFiles = keepAppFiles();
    appFiles.catch((error: unknown) => observabilitySentry.logError(error));

    return withStatus(isFirst ? DOWNLOADING : REFRESHING, async () => {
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
      if (isFirst || newQuestionnaireOptions.length === 0) return confirmUpToDate();
      offer(newQuestionnaireOptions);
      return isAutomatic ? fetchOffered() : DOWNLOAD_AVAILABLE;
    });
  }

  /** What the person asks for. It only offers what is newer. */
  checkForUpdate(day: string) {
    return withStatus(REFRESHING, async () => {
      const newer = await findNewer(day);
      offer(newer);
      return newer.length > 0 ? DOWNLOAD_AVAILABLE : confirmUpToDate();
    });
  }

  /**
   * Fetches what was offered, and what has become newer since: an offer may be hours old, and more audits planned. After
   * a failure it is offered still.
   */
  async download(day: string) {
    if (getOffered().length === 0) return undefined;
    return withStatus(DOWNLOADING, async () => {
      const newer = await findNewer(day);
      const ids = newer.map(({ questionnaireID }) => questionnaireID);
      // The newest version of a questionnaire comes last, and counts.
      offer([...getOffered().filter(({ questionnaireID }) => !ids.includes(questionnaireID)), ...newer]);
      return fetchOffered();
    });
  }

  /** Nobody sees the offer any more, so the next check may make another one. */
  withdrawOffer(): void {
    if (getStatus() === DOWNLOAD_AVAILABLE) setStatus(REFRESH);
  }

  cancelDownload(): void {
    offlineAuditRepository.cancelGetOfflineQuestionnaires();
    setStatus(CANCELLED);
  }

  /** Does again what has failed. */
  retry(day: string, { isAutomatic }: { isAutomatic: boolean }) {
    return getOffered().length > 0 ? this.download(day) : this.update(day, isAutomatic);
  }
}

export const offlineAuditUsecase = new OfflineAuditUsecase();
