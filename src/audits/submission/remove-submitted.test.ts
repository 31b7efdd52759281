import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { type Question } from '@/domain/question';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { lastSignedInUser } from '@/services/session/personal-data';

import { removeIfSubmitted } from './remove-submitted';

jest.mock('@/platform/secure-store');

test.each([
  ['draft', true],
  ['complete', false],
])(
  'while a list is older than an adhoc audit, its report is %s on the server: it stays is %s',
  async (status, stays) => {
    lastSignedInUser.set('ana');
    const date = '2026-03-02';
    const schedule = {
      scheduleID: 'any',
      siteID: 'shop',
      scheduledDate: date,
      scheduleType: 'adhoc',
    } as SiteScheduleDetail;
    const days = { startDate: date, endDate: date };
    scheduleOfflineRepository.saveActiveSchedule(days, {
      details: [{ date, schedules: { allSchedules: [schedule] } }],
    });
    const questions: Question[] = [{ type: 'open', answer: 'Clean' }];
    await reportService.setCache({ firebaseReportID: 'one', value: { questions } });
    jest.spyOn(reportService, 'fetchReport').mockResolvedValue({ questions, status });

    await removeIfSubmitted({ ...schedule, firebaseReportID: 'one' });
    expect(reportService.hasCache({ firebaseReportID: 'one' })).toBe(stays);
  },
);

test('an earlier version of the app submitted a report, and a photo was added since that got no further: it stays', async () => {
  lastSignedInUser.set('ana');
  const key = { firebaseReportID: 'one' };
  const schedule = { ...key, siteID: 'shop', scheduledDate: '2026-03-02', status: 'completed' } as SiteScheduleDetail;
  const questions: Question[] = [{ type: 'open', answer: 'Clean', photos: [] }];
  await reportService.setCache({ ...key, value: { questions, schedule } });
  const submittedAt = '2020-03-02T09:05:00+07:00';
  await reportService.noteTimes(key, { pressedAt: submittedAt, submittedAt });
  const withPhoto = [{ ...questions[0]!, photos: ['shop/one/new.jpg'] }];
  await reportService.updateCache({ ...key, value: { questions: withPhoto } });
  await reportService.noteTimes(key, { pressedAt: new Date().toISOString() });
  jest.spyOn(scheduleOfflineRepository, 'isOver').mockReturnValue(true);
  jest.spyOn(reportService, 'fetchReport').mockResolvedValue({ questions, status: 'complete' });

  await removeIfSubmitted(schedule);
  expect(reportService.hasCache(key)).toBe(true);
  const [row] = reportOfflineUseCase.patchSiteScheduleDetailWithOfflineReport([schedule]);
  expect(row).toMatchObject({ status: 'in-progress' });
});
