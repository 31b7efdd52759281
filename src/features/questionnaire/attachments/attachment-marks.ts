/*
 * Looks up and removes the marks on files that a submission didn't find, kept in one atom by
 * question index. A form path is first reduced to a place, which selects either the question's own
 * errors or those of one follow-up question. Reading and removing both start from that place. A
 * removal builds new records and leaves the old ones untouched, so readers of the atom notice the
 * change.
 */
import { useAtomValue } from 'jotai';

import { questionAttachmentErrorsByIndexAtom } from '@/audits/attachments/attachment-state';
import {
  type ConditionalFileError,
  type ConditionalQuestionError,
  type QuestionAttachmentError,
  type QuestionFileError,
} from '@/audits/attachments/missing-file-record';
import { type QuestionFileKind } from '@/audits/attachments/report-files';
import { type FieldPath } from '@/features/questionnaire/report-form';
import { rootStateStore } from '@/services/stores/root-state-store';

type ErrorsByIndex = Record<number, QuestionAttachmentError[]>;

/**
 * Each kind keeps its position in a property of its own, so the kind must be known before a
 * position can be read. A new kind doesn't compile until it has a name here.
 */
const positionNames = {
  photos: 'attachmentIndexPhoto',
  videos: 'attachmentIndexVideo',
  documents: 'attachmentIndexDocument',
} as const satisfies Record<QuestionFileKind, string>;

const isAboutFollowUps = (error: QuestionAttachmentError): error is ConditionalQuestionError =>
  'conditionalQuestionsByIndex' in error;

/** Where a question stands: `questions, 3`, and for a follow-up question also the answer that opens it and its place. */
function place([, index, , , answer, followUp]: FieldPath) {
  // For `questions, 2, conditionalQuestion, conditions, red-flag, 1` this gives index 2, answer
  // red-flag and follow-up 1. The check for undefined is needed, as `Number(undefined)` is NaN and
  // would pass for a follow-up question.
  return { index: Number(index), answer, followUp: followUp === undefined ? undefined : Number(followUp) };
}

/** Another answer opens other questions, whose files were not looked at. */
const isUnder = (answer: unknown) => (error: ConditionalFileError) =>
  String(error.parentQuestionAnswer) === String(answer);

/** The positions of files that the last submission didn't find. */
export function getMarkedPositions(errors: ErrorsByIndex, path: FieldPath, kind: QuestionFileKind): number[] {
  const { index, answer, followUp } = place(path);
  const all = errors[index] ?? [];
  const own =
    followUp === undefined
      ? all.filter((error): error is QuestionFileError => !isAboutFollowUps(error))
      : (all.find(isAboutFollowUps)?.conditionalQuestionsByIndex[followUp] ?? []).filter(isUnder(answer));
  return own.filter(({ attachmentType }) => attachmentType === kind).map((error) => error[positionNames[kind]]!);
}

export interface ChangedFile {
  kind: QuestionFileKind;
  position: number;
  /** The files behind it have moved up, and their marks go with them. */
  isDeleted: boolean;
}

function withoutFile<FileError extends QuestionFileError | ConditionalFileError>(
  errors: FileError[],
  { kind, position, isDeleted }: ChangedFile,
): FileError[] {
  const name = positionNames[kind];
  // The filter has to come first, as it compares with the old positions: moving up first could
  // bring the next mark to the removed position and drop it as well. With marks at 1 and 3,
  // deleting file 1 leaves a mark at 2, and replacing it leaves the one at 3.
  return errors
    .filter((error) => error.attachmentType !== kind || error[name] !== position)
    .map((error) => {
      const isBehind = isDeleted && error.attachmentType === kind && error[name]! > position;
      return isBehind ? { ...error, [name]: error[name]! - 1 } : error;
    });
}

const withEntry = <Entry>(record: Record<number, Entry[]>, key: number, entries: Entry[]) => {
  // A key without entries is left out instead of keeping an empty list, so a record without keys
  // means that nothing is marked.
  const { [key]: _before, ...others } = record;
  return entries.length ? { ...others, [key]: entries } : others;
};

/** Without the mark of a file that was replaced or deleted. */
export function withoutMark(errors: ErrorsByIndex, path: FieldPath, changed: ChangedFile): ErrorsByIndex {
  const { index, answer, followUp } = place(path);
  const all = errors[index] ?? [];
  const own = all.filter((error): error is QuestionFileError => !isAboutFollowUps(error));
  const aboutFollowUps = all.find(isAboutFollowUps);
  if (followUp === undefined) {
    // The entry about follow-up questions is carried along, because `withEntry` replaces the
    // question's whole list.
    return withEntry(errors, index, [...withoutFile(own, changed), ...(aboutFollowUps ? [aboutFollowUps] : [])]);
  }
  if (!aboutFollowUps) return errors;
  const { conditionalQuestionsByIndex: before } = aboutFollowUps;
  const left = withoutFile((before[followUp] ?? []).filter(isUnder(answer)), changed);
  const conditionalQuestionsByIndex = withEntry(before, followUp, left);
  // When no follow-up question has marks left, their shared entry goes too. Otherwise the question
  // would keep a list whose only entry says nothing.
  const isEmpty = Object.keys(conditionalQuestionsByIndex).length === 0;
  return withEntry(errors, index, [...own, ...(isEmpty ? [] : [{ ...aboutFollowUps, conditionalQuestionsByIndex }])]);
}

export const removeQuestionAttachmentError = (path: FieldPath, changed: ChangedFile): void =>
  rootStateStore.set(questionAttachmentErrorsByIndexAtom, (errors) => withoutMark(errors, path, changed));

/**
 * The store is named because marks are written to this one, also from outside components, and a
 * provider further up could lead to another.
 */
export function useMarkedPositions(path: FieldPath, kind: QuestionFileKind): number[] {
  return getMarkedPositions(useAtomValue(questionAttachmentErrorsByIndexAtom, { store: rootStateStore }), path, kind);
}
