import { useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { questionnaireParamsController } from '@/audits/reports/questionnaire-params-controller';
import { reportService } from '@/audits/reports/report-service';
import { envConfig } from '@/services/env-config';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useAuthedUser } from '@/services/users/use-authed-user';

import {
  questionAttachmentErrorsByIndexAtom,
  selfieSignatureAttachmentErrorsByIndexAtom,
  signatureAttachmentErrorsByIndexAtom,
} from './attachment-state';
import { type QuestionAttachmentError } from './missing-file-record';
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

const countFiles = (errors: QuestionAttachmentError[]) =>
  errors
    .map((error) =>
      'conditionalQuestionsByIndex' in error ? Object.values(error.conditionalQuestionsByIndex).flat().length : 1,
    )
    .reduce((sum, count) => sum + count, 0);

/** Of the report whose screen is open: its questions in their order, then selfies, then signatures. */
export function useAttachmentErrorList(): AttachmentErrorEntry[] {
  const questions = useAtomValue(questionAttachmentErrorsByIndexAtom);
  const selfies = useAtomValue(selfieSignatureAttachmentErrorsByIndexAtom);
  const signatures = useAtomValue(signatureAttachmentErrorsByIndexAtom);
  const [firebaseReportID] = questionnaireParamsController.useFirebaseReportID();
  const [auditType] = questionnaireParamsController.useAuditType();
  const [sectionIndex] = questionnaireParamsController.useSectionIndex();

  return useMemo(() => {
    const entries = <Errors extends unknown[]>(
      category: AttachmentErrorEntry['category'],
      errorsByIndex: Record<number, Errors>,
      count: (errors: Errors) => number = (errors) => errors.length,
    ) =>
      Object.entries(errorsByIndex)
        .map(([index, errors]) => ({ category, index: Number(index), missingAttachmentCount: count(errors) }))
        .filter(({ missingAttachmentCount }) => missingAttachmentCount > 0);

    const ofQuestions = entries('question', questions, countFiles);
    const report = ofQuestions.length
      ? reportService.getCache({ firebaseReportID, auditType, sectionIndex })
      : undefined;
    return [
      ...ofQuestions.map((entry) => ({ ...entry, questionName: report?.questions?.[entry.index]?.content })),
      ...entries('selfie', selfies),
      ...entries('signature', signatures),
    ];
  }, [questions, selfies, signatures, firebaseReportID, auditType, sectionIndex]);
}

/** Without an error, the lists are emptied. */
export function setAttachmentErrors(error?: ValidateReportAttachmentsError): void {
  rootStateStore.set(questionAttachmentErrorsByIndexAtom, error?.questionAttachmentErrorsByIndex ?? {});
  rootStateStore.set(signatureAttachmentErrorsByIndexAtom, error?.signatureAttachmentErrorsByIndex ?? {});
  rootStateStore.set(selfieSignatureAttachmentErrorsByIndexAtom, error?.selfieSignatureAttachmentErrorsByIndex ?? {});
}
