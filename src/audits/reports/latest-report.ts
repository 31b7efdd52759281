import { type CachedReport, hasUnsentAnswers } from './cached-report';
import { getFingerprint } from './same-content';

const instant = (text: string | undefined) => Date.parse(text ?? '') || 0;

export const lastChange = ({ datetimeUpdated, phoneTimes }: CachedReport) =>
  Math.max(instant(datetimeUpdated), instant(phoneTimes?.enteredAt));

/**
 * Whether this copy goes on from the other one. The time alone doesn't tell: somebody may have saved the same answers
 * again, so they are compared with those that this phone has sent.
 */
function continues({ phoneTimes }: CachedReport, other: CachedReport): boolean {
  if (!phoneTimes) return false;
  const { serverUpdatedAt, unanswered = [], confirmed = '' } = phoneTimes;
  const beginning = instant(serverUpdatedAt);
  // An older one was overtaken on its way by the reply to a later save.
  if (beginning > 0 && beginning >= instant(other.datetimeUpdated)) return true;
  return [...unanswered, confirmed].includes(getFingerprint(other.questions));
}

/** What the server has had already is never news, whatever the phone's clock says. */
const isNewer = (copy: CachedReport, other: CachedReport) =>
  continues(copy, other) || (!continues(other, copy) && hasUnsentAnswers(copy) && lastChange(copy) > lastChange(other));

/** Slots that are filled in on the phone stay as they are there. */
function joinSlots<Slot extends { path: string }>(phone: Slot[] | null | undefined, server: Slot[] | null | undefined) {
  if (!phone?.some(({ path }) => path)) return server;
  const length = Math.max(phone.length, server?.length ?? 0);
  return Array.from({ length }, (_, index) => (phone[index]?.path ? phone[index] : (server?.[index] ?? phone[index]!)));
}

/** Signatures, selfies and addresses reach the server only with the submission, so its copy can't have them. */
function withEntriesOf(phone: CachedReport, server: CachedReport): CachedReport {
  return {
    ...server,
    signatures: joinSlots(phone.signatures, server.signatures) ?? undefined,
    selfieSignatures: joinSlots(phone.selfieSignatures, server.selfieSignatures),
    emailTargets: phone.emailTargets?.length ? phone.emailTargets : server.emailTargets,
    checkInAt: phone.checkInAt || server.checkInAt,
    attachmentDetails: phone.attachmentDetails,
    missingFiles: phone.missingFiles,
    checkedOut: phone.checkedOut,
    ...(phone.datetimeOut && { datetimeOut: phone.datetimeOut, isPendingUpload: phone.isPendingUpload }),
  };
}

/**
 * The copy of a report that was changed last; of equal ones the first. The server's comes first. One without questions takes
 * the place of no other.
 */
export function getLatestReport(copies: (CachedReport | null | undefined)[]): CachedReport {
  const present = copies.filter((copy) => copy != null);
  if (present.length === 0) throw new Error('No reports available');
  const whole = present.filter(({ questions }) => questions?.length);
  return (whole.length > 0 ? whole : present).reduce((latest, copy) => {
    const [newer, older] = isNewer(copy, latest) ? [copy, latest] : [latest, copy];
    const isServerAheadOfPhone = !newer.phoneTimes && older.phoneTimes;
    return isServerAheadOfPhone ? withEntriesOf(older, newer) : newer;
  });
}
