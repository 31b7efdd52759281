import { useAtomValue } from 'jotai';
import { useEffect, useEffectEvent, useRef } from 'react';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIsInFront } from '@/platform/use-is-in-front';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useMutation } from '@/services/query/queries';
import { authState } from '@/services/session/auth-state';
import { personalCell, personalDataEpochAtom } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { type WeekScore } from './chart-scale';

/** In percent; the server rounds. */
export interface OverviewScore {
  healthScore?: number;
  reportBasedScore?: number;
  issueBasedScore?: number;
  lmsBasedScore?: number;
}

interface OverviewScores {
  userLevelScore: OverviewScore;
  orgLevelScore: OverviewScore;
  userWeeklyProgressData: WeekScore[];
  orgWeeklyProgressData: WeekScore[];
  /** ISO text. */
  updatedAt: string;
}

export const overviewEndpoint = {
  GET_PROGRESS_SCORES: '/v1.0/statistics/dashboard/issue/detail',
  GET_WEEKLY_PROGRESS: '/v1.0/statistics/dashboard/issue/weekly-completion-score',
};

/** The last ones, also after a restart and without a network. They always stem from one batch. */
const overviewScoresAtom = personalCell<OverviewScores | null>(null, { storedAs: 'overview-scores' });

const isComplete = (scores: OverviewScores | null) =>
  scores !== null &&
  [scores.userLevelScore, scores.orgLevelScore, scores.userWeeklyProgressData, scores.orgWeeklyProgressData].every(
    (value) => Object.keys(value).length > 0,
  );

/** Asks for the scores of 30 days. Without people it is about the whole organisation. */
function createPayload(userIDs: string[]) {
  const none: string[] = [];
  return {
    metric: 'health',
    groupBy: 'user',
    startDate: dayjs().subtract(30, 'day').format('YYYY-MM-DD'),
    endDate: dayjs().format('YYYY-MM-DD'),
    siteIDs: none,
    departmentIDs: none,
    questionnaireIDs: none,
    categories: none,
    roles: none,
    userIDs,
  };
}

async function ask<Data>(path: string, userIDs: string[]): Promise<Data> {
  const data = dataOf(await apiClient.client.post<Data>(path, createPayload(userIDs)));
  if (!data) throw new Error('The reply holds no scores');
  return data;
}

/** All or none are stored, and none once the person has signed out. */
async function updateScores(userID: string): Promise<void> {
  const epoch = rootStateStore.get(personalDataEpochAtom);
  const isStillTheirs = () => rootStateStore.get(personalDataEpochAtom) === epoch;
  const { GET_PROGRESS_SCORES, GET_WEEKLY_PROGRESS } = overviewEndpoint;
  try {
    const [orgLevelScore, userLevelScore, userWeeklyProgressData, orgWeeklyProgressData] = await Promise.all([
      ask<OverviewScore>(GET_PROGRESS_SCORES, []),
      ask<OverviewScore>(GET_PROGRESS_SCORES, [userID]),
      ask<WeekScore[]>(GET_WEEKLY_PROGRESS, [userID]),
      ask<WeekScore[]>(GET_WEEKLY_PROGRESS, []),
    ]);
    if (!isStillTheirs()) return;
    const updatedAt = new Date().toISOString();
    rootStateStore.set(overviewScoresAtom, {
      orgLevelScore,
      userLevelScore,
      userWeeklyProgressData,
      orgWeeklyProgressData,
      updatedAt,
    });
  } catch (error) {
    if (isStillTheirs()) throw error;
  }
}

export function useOverviewController() {
  const { LL } = useI18nContext();
  const { isOffline } = useConnectivity();
  const isFocused = useIsInFront();
  const userID = useAtomValue(authState.userIdAtom) ?? '';
  const scores = useAtomValue(overviewScoresAtom);
  const { mutate, isPending, isError } = useMutation({
    mutationFn: () => updateScores(userID),
    // Without a network it fails at once, and says so.
    networkMode: 'always',
    meta: { errorMessage: LL.overview.error },
  });

  // Each arrival asks once at most for what is missing; the person can always ask.
  const hasAsked = useRef(false);
  const askForMissing = useEffectEvent(() => {
    if (hasAsked.current || isComplete(scores)) return;
    hasAsked.current = true;
    mutate();
  });
  useEffect(() => {
    if (!isFocused) hasAsked.current = false;
    if (!isFocused || isOffline) return;
    // When the app starts, offline mode begins only after the first screen, until the network's state is known.
    const timer = setTimeout(() => askForMissing(), 0);
    return () => clearTimeout(timer);
  }, [isFocused, isOffline]);

  return { scores, isUpdating: isPending, hasFailed: isError, isOffline, checkForUpdate: () => mutate() };
}
