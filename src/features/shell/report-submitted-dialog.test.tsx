import { act, renderRouter, screen } from 'expo-router/testing-library';

import { leaderEntries } from '@/audits/submission/leader-entries';
import { submittedReportAtom } from '@/audits/team/submitted-report';
import { files } from '@/platform/files';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { ReportSubmittedDialog } from './report-submitted-dialog';

jest.mock('@/platform/secure-store');

test("a submission whose reply was lost leaves nothing of the leader's entries on the phone", async () => {
  lastSignedInUser.set('ana');
  const path = 'shop/a_b/sign.png';
  await files.write(path, 'a drawing');
  const signature = { name: 'Ana', position: 'Lead', path, isSigned: true };
  await leaderEntries.change('shop_a_b', () => ({ signatures: { 0: signature }, emails: ['boss@demo.test'] }));
  const index = () => (
    <AppFrame>
      <ReportSubmittedDialog />
    </AppFrame>
  );
  renderRouter({ index });
  await act(async () => rootStateStore.set(submittedReportAtom, { reportID: 'shop_a_b', isNews: true }));
  expect(screen.getByText('Report Already Submitted')).toBeOnTheScreen();
  expect(leaderEntries.read('shop_a_b')).toEqual({ signatures: {}, emails: [] });
  expect(await files.exists(path)).toBe(false);
});
