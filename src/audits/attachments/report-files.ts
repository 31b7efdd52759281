import { type CachedReport } from '@/audits/reports/cached-report';
import { mapFilePaths, withPresentPaths } from '@/audits/reports/report-file-paths';
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { type Question } from '@/domain/question';
import { type FileKind } from '@/services/files/file-kind';

/** The part of a report that holds its files. */
export type ReportFiles = Partial<Pick<CachedReport, 'questions' | 'signatures' | 'selfieSignatures'>>;

export const questionFileKinds = ['photos', 'videos', 'documents'] as const;
export type QuestionFileKind = (typeof questionFileKinds)[number];

export const fileKindOf = {
  photos: 'photo',
  videos: 'video',
  documents: 'document',
} as const satisfies Record<QuestionFileKind, FileKind>;

/** Where a file stands in its report. Positions count from 0. */
export interface QuestionFile {
  kind: QuestionFileKind;
  path: string;
  /** In the question's list of that kind. */
  position: number;
  questionIndex: number;
  /** Set when the file belongs to a follow-up question that the present answer opens. */
  followUp?: { index: number; parentAnswer: string | number };
}

export interface SlotFile {
  kind: 'signatures' | 'selfieSignatures';
  path: string;
  position: number;
}

export type ReportFile = QuestionFile | SlotFile;

const filesOf = (question: Question, at: Pick<QuestionFile, 'questionIndex' | 'followUp'>): QuestionFile[] =>
  questionFileKinds.flatMap((kind) =>
    (question[kind] ?? []).map((path, position) => ({ kind, path: path ?? '', position, ...at })),
  );

const inSlots = (kind: SlotFile['kind'], slots: { path: string }[] | null | undefined): SlotFile[] =>
  (slots ?? []).map(({ path }, position) => ({ kind, path: path ?? '', position }));

/** Those of follow-up questions that another answer would open don't count. Empty paths do. */
export function listReportFiles({ questions, signatures, selfieSignatures }: ReportFiles): ReportFile[] {
  return [
    ...(questions ?? []).flatMap((question, questionIndex) => [
      ...filesOf(question, { questionIndex }),
      ...getConditionalQuestions(question).flatMap((followUp, index) =>
        filesOf(followUp, { questionIndex, followUp: { index, parentAnswer: question.answer ?? '' } }),
      ),
    ]),
    ...inSlots('signatures', signatures),
    ...inSlots('selfieSignatures', selfieSignatures),
  ];
}

/** The paths of all files that the report names, whatever its answers. An empty path names none. */
export function listAllPaths(report: ReportFiles): string[] {
  const paths: string[] = [];
  mapFilePaths(report, (path) => {
    if (path) paths.push(path);
    return path;
  });
  return paths;
}

export function getTotalAttachments(report: ReportFiles | null | undefined) {
  const all = listReportFiles(report ?? {});
  const count = (kind: ReportFile['kind']) => all.filter((file) => file.kind === kind).length;
  return {
    totalQuestionAttachments: { photo: count('photos'), video: count('videos'), document: count('documents') },
    totalAttachments: all.length,
  };
}

/** The paths of uploaded files: from those on the phone to those in cloud storage. */
export type StoredPaths = ReadonlyMap<string, string>;

/**
 * Enters uploaded files. To be called with the report as it is when the upload has ended: everything else in it stays,
 * whatever was entered meanwhile.
 */
export const withStoredPaths = <Part extends ReportFiles>(report: Part, stored: StoredPaths): Part =>
  mapFilePaths(withPresentPaths(report), (path) => stored.get(path) ?? path);
