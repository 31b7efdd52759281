/*
 * Makes a large amount of work for one auditor: 60 shops with five questionnaires each, so 300
 * schedules. Each schedule gets its own list of dates, chosen so that every day that may count as
 * today has all 300 audits, while the other days of the month share what is left of 2000.
 */
import { type Site } from '@/domain/site';

import { organizationID } from './organizations';
import { possibleTodays } from './sampling';

const districts = ['Cikini', 'Kemang', 'Menteng', 'Pluit', 'Senen', 'Tebet'];

/** 60 shops of one auditor. */
export const manySites = (): Site[] =>
  districts.flatMap((district) =>
    Array.from({ length: 10 }, (_, index) => ({
      siteID: `jakarta-${district.toLowerCase()}-${index + 1}`,
      name: `Corner Shop ${district} ${index + 1}`,
      country: 'Indonesia',
      province: 'DKI Jakarta',
      city: 'Jakarta',
      locationName: district,
      address: `Jl. ${district} Raya ${index * 14 + 3}, Jakarta`,
      coordinates: { latitude: -6.2 - index / 200, longitude: 106.82 + index / 200 },
      timezone: 'Asia/Jakarta',
      primaryDepartment: 'shop-floor',
      departmentList: ['shop-floor'],
      assignedAuditor: 'ayu',
      supervisors: ['bram'],
    })),
  );

const questionnaireIDs = ['store-standards', 'opening-check', 'food-safety', 'coffee-quality', 'closing-check'];
/**
 * Must equal the number of schedules, 60 shops times five questionnaires, because datesOf divides
 * the rest of the month by it.
 */
const auditsOfToday = 300;
const auditsOfTheMonth = 2000;

/** Each questionnaire at each shop, but in one place the one with 300 questions. */
export const manySchedules = (now: Date) =>
  manySites().flatMap(({ siteID }, site) =>
    questionnaireIDs.map((id, index) => {
      // The sum is 0 only for the first questionnaire of the first shop.
      const questionnaireIndexID = site + index === 0 ? 'full-store-audit' : id;
      return {
        scheduleID: `${questionnaireIndexID}-${siteID}`,
        organizationID,
        questionnaireIndexID,
        siteID,
        auditors: ['ayu'],
        auditType: 'single' as const,
        type: 'custom' as const,
        datesCustom: datesOf(site * questionnaireIDs.length + index, possibleTodays(now)),
      };
    }),
  );

/** Today, and its part of what is left for the other days of the month. */
function datesOf(schedule: number, todays: string[]): string[] {
  const months = [...new Set(todays.map((today) => today.slice(0, 7)))];
  return months.flatMap((month) => {
    const busy = todays.filter((today) => today.startsWith(month));
    const quiet = daysOf(month).filter((day) => !busy.includes(day));
    const rest = auditsOfTheMonth - auditsOfToday * busy.length;
    // Shares out the rest exactly. With one busy day 1700 audits are left: schedules 0 to 199 get
    // 6 each and 200 to 299 get 5.
    const share = Math.floor((rest + auditsOfToday - 1 - schedule) / auditsOfToday);
    // Each schedule starts at its own quiet day and goes on in steps of 4, which spreads the
    // audits over the month.
    return [
      ...busy,
      ...Array.from({ length: share }, (_, index) => quiet[(schedule + index * 4) % quiet.length] ?? ''),
    ];
  });
}

function daysOf(month: string): string[] {
  const [year, number] = month.split('-').map(Number);
  // Date.UTC counts months from 0, so number already means the next month, and day 0 is the last
  // day before it: 2024-02 gives 29.
  const length = new Date(Date.UTC(year ?? 0, number ?? 0, 0)).getUTCDate();
  return Array.from({ length }, (_, index) => `${month}-${String(index + 1).padStart(2, '0')}`);
}
