/*
 * Nests the figures for the whole platform in one response, with a fallback for each part down to
 * the totals, so an empty source still gives a complete structure.
 */
import { or } from './fill-rules';
import { IssueSuperadminOverviewResponse } from './issue-statistics';
import { record } from './record';
import { CompleteTotalStats, TotalStats } from './total-stats';

/**
 * Handed over as a function so that users, sites and departments needn't share one total.
 */
const noTotal = () => new TotalStats({});

export class ClientStats extends record({
  inactive: or(0),
  active: or(0),
  overall: or(0),
}) {}

export class ReportMonthlyStatsResponse extends record({
  overview: or(() => new CompleteTotalStats({})),
  monthly: or([]),
}) {}

export class GetSuperadminOverviewStatResponse extends record({
  users: or(noTotal),
  sites: or(noTotal),
  departments: or(noTotal),
  organizations: or(() => new ClientStats({})),
  issues: or(() => new IssueSuperadminOverviewResponse()),
  reports: or(() => new ReportMonthlyStatsResponse({})),
}) {}
