/*
 * Gives the general file handling access to one question's files through the report's form, where
 * the details of a file are kept apart from the lists, under its metadata key.
 */
import { fieldKey } from '@/audits/answering/entry-form';
import { getAttachmentMetadataKey } from '@/audits/attachments/attachment-metadata';
import { type FileOwner } from '@/features/attachments/use-file-intake';
import { useQuestion } from '@/features/questionnaire/question/open-question';
import { useReportForm } from '@/features/questionnaire/report-form';
import { useOpenReport } from '@/features/questionnaire/report-provider';

/** The question around it, as the owner of its files. */
export function useQuestionFiles(base: string): FileOwner {
  const form = useReportForm();
  const { path } = useQuestion();
  return {
    name: fieldKey(path),
    base,
    report: useOpenReport(),
    // Reads the form at each call, so work that ends after later changes starts from the list as
    // it is then.
    getFiles: (kind) => form.getValue<string[]>([...path, kind]) ?? [],
    setFiles: (kind, files) => form.setValue([...path, kind], files),
    setDetails: (file, details) => form.setValue(['attachmentDetails', getAttachmentMetadataKey(file)], details),
  };
}
