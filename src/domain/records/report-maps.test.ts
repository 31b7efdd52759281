/*
 * Checks how reports and summaries are renamed for the realtime database, including missing and
 * invalid input.
 */
import { reportFirebaseMap, reportSummaryFirebaseMap } from './report-maps';

const checkInAt = new Date('2026-01-28T09:30:00.000Z');

test('a report gets the names and texts of the realtime database', () => {
  const report = { siteID: 's1', scheduleID: 'd1', checkInAt, checkOutAt: null, sections: [{}], isAdhoc: true };
  expect(reportFirebaseMap(report)).toMatchObject({
    site: 's1',
    scheduleKey: 'd1',
    datetimeIn: '2026-01-28T09:30:00.000Z',
    datetimeOut: '',
    sections: [],
    isAdhoc: true,
  });
  // A missing report counts as an empty one and gets the defaults.
  expect(reportFirebaseMap(null)).toMatchObject({ status: 'draft', questionnaireProgress: [], startTime: 0 });
  // An invalid date is still an object, so `?.` doesn't skip it and `toISOString` throws.
  expect(() => reportFirebaseMap({ checkInAt: new Date(NaN) })).toThrow(RangeError);
});

// `auditorID` stays beside its copy `auditor`.
test('a summary keeps its other fields, but no empty flag counts', () => {
  const mapped = reportSummaryFirebaseMap({ siteName: 'Harbour', auditorID: 'u1', checkInAt, flagCount: null });
  expect(mapped).toMatchObject({ siteName: 'Harbour', auditorID: 'u1', auditor: 'u1', checkInAt });
  expect(mapped).not.toHaveProperty('flagCount');
});
