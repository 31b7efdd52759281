import { type CachedReport } from '@/audits/reports/cached-report';
import { envConfig } from '@/services/env-config';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { getAttachmentMetadataKey } from './attachment-metadata';
import { listReportFiles, type ReportFile, type ReportFiles } from './report-files';

/** Whether the files of a report are checked before it is sent. */
export function usePrevalidateReportAttachmentController(): { prevalidateReportAttachment: boolean } {
  const { data: user } = useAuthedUser();
  return { prevalidateReportAttachment: envConfig.prevalidatedOrganizations.includes(user?.organizationID ?? '-') };
}

/** A question or slot with missing files. */
export interface AttachmentErrorEntry {
  category: 'question' | 'selfie' | 'signature';
  /** From 0. */
  index: number;
  /** The text of the question. */
  questionName?: string;
  /** In a question, with those of its follow-up questions. */
  missingAttachmentCount: number;
}

/** Whether one of a report's files was missed, by the names that the report keeps of those. */
export const isMissing = (names: CachedReport['missingFiles'], path: string): boolean =>
  names?.includes(getAttachmentMetadataKey(path)) ?? false;

/** The names of the missing files after some were looked for. */
export function getMissingFiles(
  names: CachedReport['missingFiles'],
  lookedFor: ReportFiles,
  missing: ReportFile[],
): string[] {
  const namesOf = (files: ReportFile[]) => files.map(({ path }) => getAttachmentMetadataKey(path));
  const known = namesOf(listReportFiles(lookedFor));
  return [...(names ?? []).filter((name) => !known.includes(name)), ...namesOf(missing)];
}

const categories = { selfieSignatures: 'selfie', signatures: 'signature' } as const;

/** Questions in their order, then selfies, then signatures. A file that was replaced or deleted is missed no longer. */
export function listMissingFiles({ missingFiles, ...report }: CachedReport): AttachmentErrorEntry[] {
  if (!missingFiles?.length) return [];
  const missing = listReportFiles(report).filter(({ path }) => isMissing(missingFiles, path));
  const questions = new Map<number, AttachmentErrorEntry>();
  for (const file of missing) {
    if (!('questionIndex' in file)) continue;
    const { questionIndex: index } = file;
    const missingAttachmentCount = (questions.get(index)?.missingAttachmentCount ?? 0) + 1;
    const questionName = report.questions[index]?.content;
    questions.set(index, { category: 'question', index, questionName, missingAttachmentCount });
  }
  const slots = (['selfieSignatures', 'signatures'] as const).flatMap((kind) =>
    missing
      .filter((file) => file.kind === kind)
      .map(({ position }) => ({ category: categories[kind], index: position, missingAttachmentCount: 1 })),
  );
  return [...questions.values(), ...slots];
}
