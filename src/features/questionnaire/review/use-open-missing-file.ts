import { type AttachmentErrorEntry } from '@/audits/attachments/missing-files';
import { useOpenQuestion } from '@/features/questionnaire/use-open-question';

import { useOpenSummary } from './use-open-summary';

/** Leads to the question, or to the summary, where the slots for signatures and selfies are. */
export function useOpenMissingFile() {
  const openQuestion = useOpenQuestion();
  const openSummary = useOpenSummary();
  return ({ category, index }: AttachmentErrorEntry) => (category === 'question' ? openQuestion(index) : openSummary());
}
