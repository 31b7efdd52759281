import { getOpenScreen, move } from '@/services/navigation/open-screen';

export const LOBBY = '/questionnaire/team-lobby';

/** What the lobby's address holds. */
export interface LobbyAddress {
  /** The team's report. */
  reportId: string;
  siteID: string;
  siteName?: string;
  scheduleId?: string;
}

/** Goes back to the lobby that lies beneath. After a reload in a browser there is none: a new one takes the place of the section. */
export function returnToLobby(address: LobbyAddress): void {
  const open = getOpenScreen(LOBBY);
  const query = open?.reportId === address.reportId ? { ...open, ...address } : { ...address };
  move(open ? 'dismissTo' : 'replaceAll', { pathname: LOBBY, query });
}
