import { useEffect, useState } from 'react';

import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { scheduleQueryKey } from '@/audits/schedules/schedule-query-key';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useQuery } from '@/services/query/queries';

import { isUnderWay, prepareTeamAudits } from './prepare-team-audits';

const FRESH_MS = 300_000;
/** How long the person is told that it has worked. */
const SHOWN_MS = 10_000;

/** Prepares the team audits of the day that the calling screen lists, after each fetch of that list. */
export function useAutoDownload() {
  const { isOffline } = useConnectivity();
  const { data: schedules = [], dataUpdatedAt: listedAt } = scheduleListController.useAllForDateQuery();
  const query = useQuery({
    queryKey: [...scheduleQueryKey.AUTO_DOWNLOAD_TEAM_AUDIT_IN_PROGRESS, listedAt],
    queryFn: () => prepareTeamAudits(schedules),
    // What the phone alone says of the day is no list yet.
    enabled: !isOffline && schedules.some(isUnderWay) && listedAt > 0,
    staleTime: FRESH_MS,
    retry: false,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });

  const { data, dataUpdatedAt } = query;
  const [shownUntil, setShownUntil] = useState(0);
  useEffect(() => {
    if (!data) return;
    const left = dataUpdatedAt + SHOWN_MS - Date.now();
    if (left <= 0) return;
    setShownUntil(dataUpdatedAt + SHOWN_MS);
    const timer = setTimeout(() => setShownUntil(0), left);
    return () => clearTimeout(timer);
  }, [data, dataUpdatedAt]);
  return { query, showCompleted: shownUntil > 0 };
}
