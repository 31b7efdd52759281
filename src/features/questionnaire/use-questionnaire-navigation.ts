import { useAtom } from 'jotai';

import { activeQuestionIndexAtom } from '@/audits/questionnaires/questionnaire-state';

import { clearedQuestion } from './cleared-question';
import { useActiveQuestionProgressTrigger } from './progress-trigger';
import { useReportAddress } from './report-address';
import { useReportForm } from './report-form';
import { useOpenReview } from './use-open-review';

export function useQuestionnaireNavigation() {
  const form = useReportForm();
  const openReview = useOpenReview();
  const { auditType } = useReportAddress();
  const { computeActiveQuestionProgress } = useActiveQuestionProgressTrigger();
  const [activeIndex, setActiveIndex] = useAtom(activeQuestionIndexAtom);
  const { questions } = form.getValues();
  const shouldGoToPreview = questions.length === activeIndex + 1;

  return {
    activeIndex,
    shouldGoToPreview,
    onPressPrevious: () => setActiveIndex(activeIndex - 1),
    onPressNext: () => {
      if (shouldGoToPreview) {
        openReview(auditType === 'team' ? '/questionnaire/overview' : '/questionnaire/summary');
      } else {
        setActiveIndex(activeIndex + 1);
      }
    },
    onPressClear: () => {
      const path = ['questions', activeIndex];
      form.setValue(path, clearedQuestion(form.getValues().questions[activeIndex]!));
      form.setError([...path, 'answer'], undefined);
      form.setError([...path, 'comment'], undefined);
      computeActiveQuestionProgress();
    },
  };
}
