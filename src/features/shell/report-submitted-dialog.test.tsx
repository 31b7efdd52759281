/*
 * Announces a submitted team report through its atom, and checks both the words of the dialog and
 * what the news does to data on the phone. Each test stores its data first, then renders, then
 * sets the atom, because the dialog's effect works on what it finds at that moment.
 */
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { reportService } from '@/audits/reports/report-service';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { leaderEntries } from '@/audits/submission/leader-entries';
import { submittedReportAtom } from '@/audits/team/submitted-report';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { files } from '@/platform/files';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { ReportSubmittedDialog } from './report-submitted-dialog';

jest.mock('@/platform/secure-store');

/**
 * A range of one day: the schedule is saved and read back under the same one.
 */
const today = { startDate: '2026-03-02', endDate: '2026-03-02' };

const index = () => (
  <AppFrame>
    <ReportSubmittedDialog />
  </AppFrame>
);

test('who has answers on the phone that no server ever had reads that they came too late', async () => {
  lastSignedInUser.set('ana');
  const key = { firebaseReportID: 'shop_e_f', auditType: 'team', sectionIndex: 0 } as const;
  const question = { type: 'open' } as const;
  // `setCache` lays down the bare question, and the update then adds a comment: that second step
  // makes the answer one that no server had.
  await reportService.setCache({ ...key, value: { questions: [question] } });
  await reportService.updateCache({ ...key, value: { questions: [{ ...question, comment: 'More light' }] } });
  renderRouter({ index });
  // Without `isNews` the dialog would stay closed. The async `act` lets the effect's promise
  // settle before the text is read.
  await act(async () => rootStateStore.set(submittedReportAtom, { reportID: 'shop_e_f', isNews: true }));
  expect(screen.getByText(/^Your last answers came too late/)).toBeOnTheScreen();
});

test("after a submission whose reply was lost, the leader's entries are gone and the audit is completed", async () => {
  lastSignedInUser.set('ana');
  // The row knows the report as `a_b`, the entries and the atom as `shop_a_b`. The second row has
  // another site and id, and must keep its status.
  const row = { scheduledDate: today.startDate, status: 'in-progress', firebaseReportID: 'a_b' } as SiteScheduleDetail;
  const others = { ...row, siteID: 'store', firebaseReportID: 'c_d' };
  const details = [{ date: today.startDate, schedules: { allSchedules: [row, others] } }];
  scheduleOfflineRepository.saveActiveSchedule(today, { details });
  // A written file behind the signature shows that the drawing goes too, and not only the entry
  // that points to it.
  const path = 'shop/a_b/sign.png';
  await files.write(path, 'a drawing');
  const signature = { name: 'Ana', position: 'Lead', path, isSigned: true };
  await leaderEntries.change('shop_a_b', () => ({ signatures: { 0: signature }, emails: ['boss@demo.test'] }));
  renderRouter({ index });
  await act(async () => rootStateStore.set(submittedReportAtom, { reportID: 'shop_a_b', isNews: true }));
  expect(screen.getByText('Report Already Submitted')).toBeOnTheScreen();
  expect(leaderEntries.read('shop_a_b')).toEqual({ signatures: {}, emails: [] });
  expect(await files.exists(path)).toBe(false);
  const statuses = scheduleOfflineRepository.getActiveSchedule(today).map(({ status }) => status);
  expect(statuses).toEqual(['completed', 'in-progress']);
});
