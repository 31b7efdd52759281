import { type TeamSection } from '@/audits/team/team-records';
import { type Translations } from '@/i18n/locales';

/** After a restart, a time that was null is missing. */
const isBeingAnswered = ({ checkInAt, checkOutAt }: TeamSection) => Boolean(checkInAt) && !checkOutAt;

/** Nobody can take it while this phone has no network. */
export const isOutOfReach = (section: TeamSection, userID: string, isOffline: boolean): boolean =>
  isOffline && section.userID !== userID && section.userID !== '' && !isBeingAnswered(section);

/** What the row of a section says. */
export function getProgressLabel(section: TeamSection, userID: string, isOffline: boolean) {
  if (isOutOfReach(section, userID, isOffline)) return 'offlineRestricted';
  if (section.isSubmitted) return section._isChangedSince ? 'tapToSubmit' : 'sectionSubmitted';
  // Who took it without a network goes on with it.
  if (!section.sectionWriteLock && section.userID !== userID) return 'tapToReset';
  if (section.percentage === 100) return 'tapToSubmit';
  return section.userID || section.percentage > 0 ? 'tapToContinue' : 'tapToStart';
}

/** What the button of its sheet says. */
export function getButtonText(section: TeamSection, userID: string, LL: Translations): string {
  const isOwn = section.userID === userID && Boolean(section.checkInAt);
  const isHeld = section.userID !== '' && (section.sectionWriteLock || section.percentage > 0);
  return isOwn || isHeld ? LL.common.continue() : LL.common.checkIn();
}

interface Person {
  userID: string;
  isLeader: boolean;
}

/** The leader frees what somebody has taken and never answered: without it, the report could never be submitted. */
export function canReset(section: TeamSection, { userID, isLeader }: Person): boolean {
  const { percentage, sectionWriteLock, checkInAt } = section;
  if (section._isChangedSince && !isLeader) return false;
  const isOwn = section.userID === userID && Boolean(checkInAt);
  return percentage > 0 || !sectionWriteLock || isOwn || (isLeader && section.userID !== '');
}
