/*
 * Starts a server and, as one auditor standing in Berlin, tries to check in to the day's
 * schedules, with the device's clock in three time zones. One shop alone may refuse because of the
 * distance. An ad hoc audit is then carried through to its submission, to see that the visit is
 * dated by the device's day.
 */
import { dayjs } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';

import { checkInFacts, nothingEntered, sendAs, start } from './testing';

const berlin = { latitude: 52.52, longitude: 13.405 };

// At any time, it is another day in one of them than at the shops.
test.each(['Etc/GMT+12', 'Europe/Berlin', 'Pacific/Kiritimati'])(
  'with a new data file, only one shop refuses somebody far away, whose time zone is %s',
  async (timeZone) => {
    const server = await start();
    // Taken once, so that the date asked for, the check-in and the submission agree even around
    // midnight. The sign in "Etc/GMT+12" is reversed: it lies twelve hours behind UTC.
    const now = dayjs().tz(timeZone);
    const date = now.format('YYYY-MM-DD');
    const { data } = await sendAs(server, 'ayu', 'GET', `/schedules/lite/v2?startDate=${date}&endDate=${date}`);
    const rows: SiteScheduleDetail[] = data.details[0].schedules.allSchedules;
    const checkIn = ({ scheduleID, auditType }: SiteScheduleDetail) => {
      const route = auditType === 'team' ? 'team-audit-checkin' : 'check-in-report';
      const request = { scheduleID, date, coordinates: berlin, deviceTimeIn: now.format(), ...checkInFacts };
      return sendAs(server, 'ayu', 'POST', `/schedules/lite/${route}`, request);
    };

    // Collects messages instead of stopping at the first; a shop that refuses several schedules
    // alike counts once.
    const refusals = new Set<string>();
    // Those with a window refuse by the hour.
    for (const row of rows.filter(({ status, enforceCheckIn }) => status !== 'completed' && !enforceCheckIn)) {
      await checkIn(row).catch((error: Error) => refusals.add(`${row.siteName}: ${error.message}`));
    }
    // Fails as well when nobody refuses.
    expect([...refusals]).toEqual(['Café Renon: 403 User Outside the Check-in Radius']);

    const incident = rows.find(({ scheduleType }) => scheduleType === 'adhoc')!;
    const { firebaseReportID, report } = (await checkIn(incident)).data;
    const times = { checkOutAt: now.format(), submittedAt: now.format() };
    const address = `/reports/app/lite/${incident.siteID}/${firebaseReportID}/submit`;
    const submission = { ...nothingEntered, ...times, questions: report.questions };
    const payoff = await sendAs(server, 'ayu', 'POST', address, submission);
    expect(payoff.data.dateOfVisit).toBe(now.format('DD MMM YYYY'));
  },
);
