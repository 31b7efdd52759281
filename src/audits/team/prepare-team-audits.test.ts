/*
 * Calls `prepareTeamAudits` with schedules and then reads the query cache, since that is where the
 * audits have to be afterwards. The repository's three downloads are replaced, while the queries
 * and the cache are those of the app. By default a report has two sections with a form for each.
 */
import { type SiteScheduleDetail } from '@/domain/schedule';
import { queryClient } from '@/services/query/query-client';

import { prepareTeamAudits } from './prepare-team-audits';
import { getSectionForm } from './section-forms';
import { ReportSubmittedError } from './submitted-report';
import { teamReportQueryKeys } from './team-query-keys';
import { teamRepository } from './team-repository';
import { getSections } from './team-sections';
import { formWith, freeSection, reportID } from './testing';

jest.mock('@/platform/secure-store');

const row = { status: 'in-progress', auditType: 'team', siteID: 'shop', firebaseReportID: 'a_b' } as SiteScheduleDetail;
/**
 * Has the same `firebaseReportID` as `row`, so only the site keeps the two apart: `shop_a_b` and
 * `store_a_b`.
 */
const other = { ...row, siteID: 'store' };

beforeEach(() => {
  jest.restoreAllMocks();
  queryClient.clear();
  jest.spyOn(teamRepository, 'getMembers').mockResolvedValue({ auditors: [], leaderId: 'ana', message: '' });
  jest.spyOn(teamRepository, 'getSections').mockResolvedValue([freeSection, { ...freeSection, sectionIdx: 1 }]);
  jest.spyOn(teamRepository, 'getSectionForms').mockResolvedValue([formWith(''), formWith('')]);
});
afterAll(() => queryClient.clear());

test('only audits of teams that are under way are prepared, and a failed one holds up no other', async () => {
  const others = [
    { ...row, status: 'not-started' },
    { ...row, auditType: 'single' },
  ] as SiteScheduleDetail[];
  expect(await prepareTeamAudits([...others, row])).toEqual({ reportIds: [reportID] });
  // Without this, the checks below could pass on what the first call had left in the cache.
  queryClient.clear();

  jest.mocked(teamRepository.getMembers).mockImplementation(async (id) => {
    if (id === 'store_a_b') throw new Error('No network');
    return { auditors: [], leaderId: 'ana', message: '' };
  });
  // The failing audit comes first in the list, and the call rejects only after the second one is
  // on the phone.
  await expect(prepareTeamAudits([other, row])).rejects.toThrow('Team audits failed to download');
  expect(getSections(reportID)).toHaveLength(2);
  expect(getSectionForm(reportID, 1)).toEqual(formWith(''));
});

test('an audit that is submitted while the list still has it is no failure', async () => {
  // The error rejects the preparation of this report, but is left out of the failures at the end.
  jest.mocked(teamRepository.getSections).mockRejectedValue(new ReportSubmittedError());
  await expect(prepareTeamAudits([row])).resolves.toBeDefined();
});

test('when the form of one section is missing, the others can be answered, and the person is told', async () => {
  // One form for two sections: the download counts as failed, yet the form that did come is kept.
  jest.mocked(teamRepository.getSectionForms).mockResolvedValue([formWith('')]);
  await expect(prepareTeamAudits([row])).rejects.toThrow('Team audits failed to download');
  expect(getSectionForm(reportID, 0)).toEqual(formWith(''));
  expect(getSectionForm(reportID, 1)).toBeUndefined();
});

test('what was kept of earlier audits goes after a week', async () => {
  const keep = (id: string, days: number) =>
    [teamReportQueryKeys.reportSections(id), teamReportQueryKeys.sectionForms(id)].forEach((key) =>
      queryClient.setQueryData(key, {}, { updatedAt: Date.now() - days * 24 * 3_600_000 }),
    );
  keep('shop_old_1', 8);
  keep('shop_late_1', 6);
  await prepareTeamAudits([row]);
  // Finds the report's ID in a query key by its underscore. A report has several queries, so the
  // set below reduces them to one ID each.
  const ids = queryClient
    .getQueryCache()
    .getAll()
    .map(({ queryKey }) => queryKey.find((part) => /_/.test(String(part))));
  expect(new Set(ids)).toEqual(new Set(['shop_late_1', reportID]));
});
