import { useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { type Question } from '@/domain/question';
import { envConfig } from '@/services/env-config';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { getAttachmentMetadataKey } from './attachment-metadata';
import {
  questionAttachmentErrorsByIndexAtom,
  selfieSignatureAttachmentErrorsByIndexAtom,
  signatureAttachmentErrorsByIndexAtom,
} from './attachment-state';
import { type FileError, type QuestionAttachmentError } from './missing-file-record';
import { type ValidateReportAttachmentsError } from './validate-report-attachments';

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
  missingAttachmentCount: number;
}

/** Of a question and its follow-up questions. */
const listFileErrors = (errors: QuestionAttachmentError[]): FileError[] =>
  errors.flatMap<FileError>((error) =>
    'conditionalQuestionsByIndex' in error ? Object.values(error.conditionalQuestionsByIndex).flat() : error,
  );

/** Of the report with these questions: those in their order, then selfies, then signatures. */
export function useAttachmentErrorList(reportQuestions: Question[]): AttachmentErrorEntry[] {
  const questions = useAtomValue(questionAttachmentErrorsByIndexAtom);
  const selfies = useAtomValue(selfieSignatureAttachmentErrorsByIndexAtom);
  const signatures = useAtomValue(signatureAttachmentErrorsByIndexAtom);

  return useMemo(() => {
    const entries = <Errors extends unknown[]>(
      category: AttachmentErrorEntry['category'],
      errorsByIndex: Record<number, Errors>,
      count: (errors: Errors) => number = (errors) => errors.length,
    ) =>
      Object.entries(errorsByIndex)
        .map(([index, errors]) => ({ category, index: Number(index), missingAttachmentCount: count(errors) }))
        .filter(({ missingAttachmentCount }) => missingAttachmentCount > 0);

    const ofQuestions = entries('question', questions, (errors) => listFileErrors(errors).length);
    return [
      ...ofQuestions.map((entry) => ({ ...entry, questionName: reportQuestions[entry.index]?.content })),
      ...entries('selfie', selfies),
      ...entries('signature', signatures),
    ];
  }, [questions, selfies, signatures, reportQuestions]);
}

/** Without an error, the lists are emptied. */
export function setAttachmentErrors(error?: ValidateReportAttachmentsError): void {
  rootStateStore.set(questionAttachmentErrorsByIndexAtom, error?.questionAttachmentErrorsByIndex ?? {});
  rootStateStore.set(signatureAttachmentErrorsByIndexAtom, error?.signatureAttachmentErrorsByIndex ?? {});
  rootStateStore.set(selfieSignatureAttachmentErrorsByIndexAtom, error?.selfieSignatureAttachmentErrorsByIndex ?? {});
}

/** Tells of a question's file whether the last submission missed it. It keeps its name wherever it goes. */
export function useIsMissing(): (path: string) => boolean {
  const errors = useAtomValue(questionAttachmentErrorsByIndexAtom, { store: rootStateStore });
  const names = Object.values(errors)
    .flatMap(listFileErrors)
    .map(({ attachmentUrl }) => getAttachmentMetadataKey(attachmentUrl));
  return (path) => names.includes(getAttachmentMetadataKey(path));
}

/** Keeps no empty list. */
const changeLists = <Entry>(lists: Record<number, Entry[]>, change: (list: Entry[]) => Entry[]) =>
  Object.fromEntries(
    Object.entries(lists)
      .map(([index, list]) => [index, change(list)] as const)
      .filter(([, list]) => list.length > 0),
  );

/** For a question's file that was replaced or deleted. */
export function removeQuestionAttachmentError(path: string): void {
  const name = getAttachmentMetadataKey(path);
  const isOther = ({ attachmentUrl }: FileError) => getAttachmentMetadataKey(attachmentUrl) !== name;
  rootStateStore.set(questionAttachmentErrorsByIndexAtom, (before) =>
    changeLists(before, (errors) =>
      errors.flatMap((error) => {
        if (!('conditionalQuestionsByIndex' in error)) return isOther(error) ? error : [];
        const followUps = changeLists(error.conditionalQuestionsByIndex, (files) => files.filter(isOther));
        return Object.keys(followUps).length ? { ...error, conditionalQuestionsByIndex: followUps } : [];
      }),
    ),
  );
}
