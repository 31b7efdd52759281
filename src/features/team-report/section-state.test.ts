/*
 * Checks what a section's label, reach and reset rule come to for Ana, online and offline. Each
 * row of the table lays a patch over freeSection, so it names just the fields that matter to its
 * case. A separate test covers what the leader may do beyond the others.
 */
import { type TeamSection } from '@/audits/team/team-records';
import { freeSection } from '@/audits/team/testing';

import { canReset, getProgressLabel, isOutOfReach } from './section-state';

const at = '2026-03-02T03:00:00Z';
const answering = { checkInAt: at, percentage: 40 };
/**
 * With both times set, nobody counts as answering any more. That is what puts Ben's section out of
 * Ana's reach when she is offline.
 */
const submitted = { checkInAt: at, checkOutAt: at, percentage: 100, isSubmitted: true };

/** What Ana sees of it. */
test.each<[string, Partial<TeamSection>, { online: string; offline: string; canReset: boolean }]>([
  ['a free section', {}, { online: 'tapToStart', offline: 'tapToStart', canReset: false }],
  ['her own', { userID: 'ana', ...answering }, { online: 'tapToContinue', offline: 'tapToContinue', canReset: true }],
  [
    'her own, taken without a network',
    { userID: 'ana', checkInAt: at, percentage: 100, sectionWriteLock: false },
    { online: 'tapToSubmit', offline: 'tapToSubmit', canReset: true },
  ],
  [
    "another one's, submitted",
    { userID: 'ben', ...submitted },
    { online: 'sectionSubmitted', offline: 'offlineRestricted', canReset: true },
  ],
])('%s', (_name, patch, { online, offline, canReset: isResettable }) => {
  const section = { ...freeSection, ...patch };
  expect(getProgressLabel(section, 'ana', false)).toBe(online);
  expect(getProgressLabel(section, 'ana', true)).toBe(offline);
  // The offline label and isOutOfReach have to agree, as the label is derived from that check.
  expect(isOutOfReach(section, 'ana', true)).toBe(offline === 'offlineRestricted');
  expect(canReset(section, { userID: 'ana', isLeader: false })).toBe(isResettable);
});

test('the leader can free a section that somebody has taken and never answered', () => {
  // Nothing is answered, the lock is as in a free section, and Ana isn't the holder, so only the
  // leader's clause can allow the reset. It also needs a holder, which is why freeSection is
  // refused even to the leader.
  const taken = { ...freeSection, userID: 'ben', checkInAt: at };
  expect(canReset(taken, { userID: 'ana', isLeader: true })).toBe(true);
  expect(canReset(taken, { userID: 'ana', isLeader: false })).toBe(false);
  expect(canReset(freeSection, { userID: 'ana', isLeader: true })).toBe(false);
});
