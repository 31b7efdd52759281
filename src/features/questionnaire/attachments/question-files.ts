import { useEffect } from 'react';

import { presentReport } from '@/audits/answering/present-report';
import { getAttachmentMetadataKey } from '@/audits/attachments/attachment-metadata';
import { type QuestionFileKind } from '@/audits/attachments/report-files';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { useActiveQuestionProgressTrigger } from '@/features/questionnaire/progress-trigger';
import { type FieldPath, ReportForm, useReportForm } from '@/features/questionnaire/report-form';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

/** The files of one kind in one question of a report. */
export interface FileList {
  report: ReportKey;
  /** Of the question. */
  path: FieldPath;
  kind: QuestionFileKind;
}

interface OpenForm {
  report: ReportKey;
  form: ReportForm;
  keepSoon(): void;
}

const openForms = new Set<OpenForm>();

const keyOf = (report: ReportKey) => reportService.getCacheKey(presentReport(report));

/** Lets files that arrive later find the answers: each question that is shown says where they are. */
export function useOpenForm(report: ReportKey): void {
  const form = useReportForm();
  const { computeActiveQuestionProgress: keepSoon } = useActiveQuestionProgressTrigger();
  const { firebaseReportID, auditType, sectionIndex } = report;
  useEffect(() => {
    const open = { report: { firebaseReportID, auditType, sectionIndex }, form, keepSoon };
    openForms.add(open);
    return () => void openForms.delete(open);
  }, [firebaseReportID, auditType, sectionIndex, form, keepSoon]);
}

/**
 * Changes a list where the answers are now. Pictures take a while to be made smaller, and meanwhile the person may have
 * gone on to another question, left the audit, or opened it again.
 */
export function changeFiles({ report, path, kind }: FileList, change: (files: string[]) => string[]): void {
  const open = [...openForms].find((one) => keyOf(one.report) === keyOf(report));
  const cached = reportService.getCache(presentReport(report));
  const form = open?.form ?? (cached && new ReportForm(cached));
  form?.setValue([...path, kind], change(form.getValue<string[]>([...path, kind]) ?? []));
  open?.keepSoon();
  // The report was submitted meanwhile, or thrown away.
  if (!form || !cached) return;
  // At once: the report may be on its way to the server.
  reportService
    .updateCache({ ...report, value: { questions: form.getValues().questions } })
    .catch((error: unknown) => observabilitySentry.logError(error));
}

/** The position of a file, from 0. A sync gives it another path, but never another name. */
export function findFile(files: string[], path: string): number {
  if (files.includes(path)) return files.indexOf(path);
  const name = getAttachmentMetadataKey(path);
  return files.findIndex((one) => getAttachmentMetadataKey(one) === name);
}
