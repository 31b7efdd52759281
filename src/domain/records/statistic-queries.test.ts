/*
 * Pins down how query and statistic records treat odd input, namely unknown period types, id lists
 * with empty pieces and missing validity flags.
 */
import { MonthlyStatistic, UserStatistic } from './completion-statistics';
import { QueryDownloadReport } from './report-queries';
import { PeriodQuery, StatisticInternalQuery } from './statistic-queries';

// The match is exact, capitals included, and an absent type is refused like a wrong one instead of
// getting a default.
test('only a known period type passes', () => {
  expect(new PeriodQuery({ periodType: 'last-7' })).toEqual({ periodType: 'last-7', startDate: '', endDate: '' });
  for (const periodType of [undefined, '', 'LAST_7', 'Last-7']) {
    expect(() => new PeriodQuery({ periodType })).toThrow(
      expect.objectContaining({ code: 'invalid', message: 'Invalid period type' }),
    );
  }
});

// Pieces are split at | without trimming, so ' s2' keeps its space. A download keeps empty pieces
// and a statistic drops them, which turns '|' into an empty list, not into null.
test.each([
  [undefined, null, null],
  ['_all_', null, null],
  [['_all_'], ['_all_'], ['_all_']],
  ['s1| s2', ['s1', ' s2'], ['s1', ' s2']],
  ['|s1||s2', ['', 's1', '', 's2'], ['s1', 's2']],
  ['|', ['', ''], []],
])('the ids %j are %j of a download and %j of a statistic', (ids, ofDownload, ofStatistic) => {
  expect(new QueryDownloadReport({ qDepartments: ids }).qDepartments).toEqual(ofDownload);
  expect(new StatisticInternalQuery({ sites: ids }).sites).toEqual(ofStatistic);
});

test('growth is valid where the source says so, a rate where audits were scheduled', () => {
  expect(
    [true, false, undefined].map((isGrowthValid) => new MonthlyStatistic({ isGrowthValid }).isGrowthValid),
  ).toEqual([true, false, false]);
  const isRateValid = true;
  // A `scheduledNum` in the source outweighs `isRateValid`: 3 makes the rate valid by itself,
  // while 0 and null make it invalid although the flag says true. Without the number the flag
  // decides.
  const sources = [
    { isRateValid },
    { scheduledNum: 3 },
    { scheduledNum: 0, isRateValid },
    { scheduledNum: null, isRateValid },
  ];
  expect(sources.map((source) => new UserStatistic(source).isRateValid)).toEqual([true, true, false, false]);
});
