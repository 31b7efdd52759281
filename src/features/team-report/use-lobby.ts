import { useAtomValue } from 'jotai';

import { organizationSettingsService } from '@/audits/schedules/organization-settings-service';
import { type LobbyAddress } from '@/audits/team/lobby-address';
import { getMemberColors } from '@/audits/team/member-colors';
import { submittedReportAtom } from '@/audits/team/submitted-report';
import { teamQueries } from '@/audits/team/team-queries';
import { type TeamMembers } from '@/audits/team/team-records';
import { keepAppFiles } from '@/platform/app-files';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { useQuery } from '@/services/query/queries';
import { useAuthedUser } from '@/services/users/use-authed-user';

const POLL_MS = 10_000;

export function useLobbyAddress(): LobbyAddress {
  const { reportId = '', siteID = '', siteName, scheduleId } = useRouter().query as Partial<LobbyAddress>;
  return { reportId, siteID, siteName, scheduleId };
}

/** The lobby asks again and again, also beneath the screens that it opened, until the report is submitted. */
function usePolling(reportID: string) {
  const { isOffline } = useConnectivity();
  const isOver = useAtomValue(submittedReportAtom)?.reportID === reportID;
  const isLive = !isOffline && !isOver && reportID !== '';
  return {
    isLive,
    polling: {
      enabled: !isOver && reportID !== '',
      refetchInterval: isLive && POLL_MS,
      refetchIntervalInBackground: true,
      refetchOnMount: isLive,
      refetchOnReconnect: isLive,
    },
  };
}

export function useMembers(reportID: string) {
  const { polling } = usePolling(reportID);
  return useQuery({ ...teamQueries.members(reportID), ...polling });
}

const colorsOf = ({ auditors }: TeamMembers) => getMemberColors(auditors.map(({ userID }) => userID));

/** By user id. */
export function useMemberColors(reportID: string): Record<string, string> | undefined {
  const { polling } = usePolling(reportID);
  return useQuery({ ...teamQueries.members(reportID), ...polling, select: colorsOf }).data;
}

export function useSections(reportID: string) {
  const { isLive, polling } = usePolling(reportID);
  return useQuery({ ...teamQueries.sections(reportID), ...polling, staleTime: isLive ? 0 : Infinity });
}

/** Puts the forms of all sections on the phone, as often as the organisation has schedules fetched. */
export function useSectionForms(reportID: string) {
  const { isLive } = usePolling(reportID);
  const { data: sections } = useSections(reportID);
  const { data: organization = {} } = useUserOrganizationQuery();
  return useQuery({
    ...teamQueries.sectionForms(reportID, sections ?? []),
    enabled: isLive && Boolean(sections?.length),
    staleTime: isLive ? organizationSettingsService.getScheduleUpdateInterval(organization) : Infinity,
    refetchOnWindowFocus: false,
  });
}

/** Puts the screens that the sections need on the device, as `data` tells. Phones always have them. */
export function useScreenFiles() {
  return useQuery({
    queryKey: ['screen-files'],
    queryFn: async () => {
      await keepAppFiles();
      return true;
    },
    staleTime: Infinity,
  });
}

/** The signed-in person in this team. */
export function useAuditor(reportID: string) {
  const { data: user } = useAuthedUser();
  const { data: members } = useMembers(reportID);
  const userID = user?.userID ?? '';
  return { user, userID, isLeader: userID !== '' && userID === members?.leaderId };
}
