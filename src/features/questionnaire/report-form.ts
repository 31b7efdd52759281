import { type EntryForm } from '@/audits/answering/entry-form';
import { useEntryForm } from '@/audits/answering/use-entry-form';
import { type CachedReport } from '@/audits/reports/cached-report';

/** What is entered in a report. */
export type ReportForm = EntryForm<CachedReport>;

export const useReportForm = useEntryForm<CachedReport>;
