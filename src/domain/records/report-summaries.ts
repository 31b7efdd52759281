/*
 * Holds report counts by kind and one page of summaries; the totals come from the source and
 * aren't computed from `docs`.
 */
import { or } from './fill-rules';
import { record } from './record';

/** How many reports of each kind. */
export class ReportSummaryOverview extends record({
  missed: or<Record<string, number>>({}),
  makeup: or<Record<string, number>>({}),
  ontime: or<Record<string, number>>({}),
}) {}

export class ReportSummaryList extends record({
  page: or(0),
  limit: or(0),
  totalDocs: or(0),
  totalPage: or(0),
  docs: or([]),
}) {}
