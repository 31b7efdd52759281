import { createContext, useContext } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';

/** Each kind of audit has words of its own for its end. What lies in sheets is told them: phones draw those elsewhere. */
export const ReviewKind = createContext<'questionnaire' | 'stock'>('questionnaire');

export function useReviewTexts() {
  const { LL } = useI18nContext();
  const { summary } = LL.questionnaire;
  const { review } = LL.inventory;
  const isStock = useContext(ReviewKind) === 'stock';
  return {
    texts: isStock ? review : summary,
    begunText: isStock ? LL.common.checkIn : summary.reportStarted,
    changeSelfieTexts: isStock ? review.changeSelfieSignature : summary.changeSelfieSignatureModal,
  };
}
