import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';

import { teamReportQueryKeys } from './team-query-keys';
import { type TeamSection } from './team-records';
import { teamRepository } from './team-repository';
import { fetchSections } from './team-sections';
import { freeSection, reportID } from './testing';

jest.mock('@/platform/secure-store');

const key = teamReportQueryKeys.reportSections(reportID);

afterEach(() => queryClient.clear());
const at = '2026-03-02T03:00:00Z';
const halfDone = { percentage: 50, totalAnsweredQuestions: 1 };
const taken = { userID: 'ana', displayName: 'Ana', checkInAt: at };
const marks = { _offlineCheckIn: true, _offlineCheckInAt: at, _offlineCheckInBy: 'ana' } as const;

/** Ana looks at the list. */
test.each<[string, { phone: Partial<TeamSection>; server: Partial<TeamSection>; shown: Partial<TeamSection> }]>([
  [
    'a section that was taken without a network stays hers',
    {
      phone: { ...taken, ...marks, ...halfDone },
      server: {},
      shown: { ...taken, ...marks, ...halfDone },
    },
  ],
  [
    'somebody else was first',
    {
      phone: { ...taken, ...marks, ...halfDone },
      server: { userID: 'ben', displayName: 'Ben', checkInAt: at },
      shown: { userID: 'ben', displayName: 'Ben', ...marks, percentage: 0 },
    },
  ],
  [
    'her last answers are still on their way',
    {
      phone: { ...taken, ...halfDone },
      server: taken,
      shown: halfDone,
    },
  ],
  ['her section was reset', { phone: { ...taken, ...halfDone }, server: {}, shown: { userID: '', percentage: 0 } }],
  [
    "another one's progress falls",
    {
      phone: { userID: 'ben', percentage: 80 },
      server: { userID: 'ben', percentage: 20 },
      shown: { percentage: 20 },
    },
  ],
])('%s', async (_name, { phone, server, shown }) => {
  lastSignedInUser.set('ana');
  queryClient.setQueryData(key, [{ ...freeSection, ...phone }]);
  jest.spyOn(teamRepository, 'getSections').mockResolvedValue([{ ...freeSection, ...server }]);
  expect(await fetchSections(reportID)).toMatchObject([shown]);
});

test('the downloaded form of a section that somebody has reset is out of date', async () => {
  const forms = teamReportQueryKeys.sectionForms(reportID);
  const look = async (server: Partial<TeamSection>) => {
    jest.spyOn(teamRepository, 'getSections').mockResolvedValue([{ ...freeSection, ...server }]);
    queryClient.setQueryData(key, await fetchSections(reportID));
    return queryClient.getQueryState(forms)?.isInvalidated;
  };
  queryClient.setQueryData(forms, {});
  expect(await look(taken)).toBe(false);
  expect(await look({})).toBe(true);
});

test('what the leader knows of a section is out of date once it is submitted again', async () => {
  const submitted = { ...taken, checkOutAt: at, isSubmitted: true };
  queryClient.setQueryData(key, [freeSection, { ...freeSection, ...submitted, sectionIdx: 1 }]);
  const keys = [
    teamReportQueryKeys.sectionSummary(reportID, 0),
    teamReportQueryKeys.sectionSummary(reportID, 1),
    teamReportQueryKeys.reportSummary(reportID),
  ];
  keys.forEach((one) => queryClient.setQueryData(one, {}));
  const sections = [0, 1].map((sectionIdx) => ({ ...freeSection, ...submitted, sectionIdx }));
  jest.spyOn(teamRepository, 'getSections').mockResolvedValue(sections);
  await fetchSections(reportID);
  expect(keys.map((one) => queryClient.getQueryState(one)?.isInvalidated)).toEqual([true, false, true]);
});

test('a section that is taken while the list is on its way stays taken', async () => {
  lastSignedInUser.set('ana');
  queryClient.setQueryData(key, [freeSection]);
  jest.spyOn(teamRepository, 'getSections').mockImplementation(async () => {
    queryClient.setQueryData(key, [{ ...freeSection, ...taken, ...marks }]);
    return [freeSection];
  });
  expect(await fetchSections(reportID)).toMatchObject([taken]);
});
