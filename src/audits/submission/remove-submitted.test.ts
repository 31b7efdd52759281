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
