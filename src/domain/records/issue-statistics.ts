/*
 * Gives the shapes in which issue figures are reported, starting from zero, empty lists or `N/A`.
 * `IssueOverviewStatistic` sets the current figures beside the `prev` ones, and the question and
 * site classes add their identifying fields to it by passing it to `positional` as the base. The
 * daily, category and overview shapes are filled from named keys through `record`. No rate or
 * average is worked out here; whoever builds the objects supplies them.
 */
import { or } from './fill-rules';
import { positional, record } from './record';
import { TotalStats } from './total-stats';

export class IssueOverviewStatistic {
  issuesCreated = 0;
  issuesResolved = 0;
  issuesOverdue = 0;
  issuesDue = 0;
  issuesCompleted = 0;
  /**
   * The text `N/A` keeps a rate that isn't known apart from a real 0, so check for it before doing
   * arithmetic.
   */
  issuesCompletionRate: number | 'N/A' = 'N/A';
  issuesResolvedAvgTime = 0;
  issuesCompletedAvgTime = 0;
  prevIssuesCreated = 0;
  prevIssuesResolved = 0;
  prevIssuesOverdue = 0;
  prevIssuesDue = 0;
  prevIssuesCompleted = 0;
  prevIssuesCompletionRate: number | 'N/A' = 'N/A';
  prevIssuesResolvedAvgTime = 0;
  prevIssuesCompletedAvgTime = 0;
  /**
   * Initialisers run for each instance, so pushing into this list leaves other statistics alone.
   */
  issuesCreatedList: unknown[] = [];
  issuesResolvedList: unknown[] = [];
  issuesOverdueList: unknown[] = [];
  issuesDueList: unknown[] = [];
  issuesCompletedList: unknown[] = [];
  prevIssuesCreatedList: unknown[] = [];
  prevIssuesResolvedList: unknown[] = [];
  prevIssuesOverdueList: unknown[] = [];
  prevIssuesDueList: unknown[] = [];
  prevIssuesCompletedList: unknown[] = [];

  /** The counts of one issue, to begin with. */
  issueStatdefault() {
    // Returns a new object each time, nested `severity` included, so counting up in one result
    // doesn't touch another.
    return { total: 0, priority: 0, severity: { yellow: 0, red: 0 }, reOpened: 0 };
  }
}

/**
 * Values are taken by place, in the order of this table. A line inserted or moved shifts the
 * arguments of existing callers.
 */
export class IssueQuestionStatContent extends positional(
  {
    questionnaireTitle: or(''),
    questionnaireID: or(''),
    questionnaireIndexID: or(''),
    questionText: or(''),
    category: or(''),
  },
  IssueOverviewStatistic,
) {}

/**
 * All four fields are texts, so the compiler won't notice two swapped arguments.
 */
export class IssueSiteStatContent extends positional(
  {
    siteName: or(''),
    siteID: or(''),
    departmentID: or(''),
    departmentName: or(''),
  },
  IssueOverviewStatistic,
) {}

export class IssueDailyStats extends record({
  date: or(''),
  percentage: or(0),
  issuesCompleted: or(0),
}) {}

export class IssueDailyOverviewStats extends record({
  issuesDue: or(0),
  prevIssuesDue: or(0),
  issuesCompleted: or(0),
  prevIssuesCompleted: or(0),
  growthRate: or(0),
  isGrowthValid: or(false),
}) {}

export class IssueDailyResolvedStats extends record({
  date: or(''),
  percentageResolved: or(0),
  percentageUnresolved: or(0),
  issueResolved: or(0),
  issueUnresolved: or(0),
  priority: or(0),
  overdue: or(0),
  makeup: or(0),
}) {}

export class IssueDailyReportedStats extends record({
  date: or(''),
  percentageReported: or(0),
  percentageAdhoc: or(0),
  issueReported: or(0),
  issueAdhoc: or(0),
  unique: or(0),
  recurring: or(0),
  reopened: or(0),
}) {}

export class IssueCategoryChartStat extends record({
  category: or(''),
  total: or(0),
  percentage: or(0),
}) {}

/**
 * The overview's fallback is a function, so the object is made when needed and not once for all
 * records.
 */
export class IssueNewDailyCompletedStatistic extends record({
  overview: or(() => new IssueDailyOverviewStats({})),
  daily: or([]),
}) {}

export class IssueDailyCompletedStatistic extends record({
  date: or(''),
  percentage: or(0),
  issuesCompleted: or(0),
  totalIssuesDue: or(0),
}) {}

/**
 * Takes no source: both totals start out empty, and real ones have to be assigned afterwards.
 */
export class IssueSuperadminOverviewResponse {
  reported = new TotalStats({});
  resolved = new TotalStats({});
}
