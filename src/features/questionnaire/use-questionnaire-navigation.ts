import { getActiveIndex, setActiveIndex } from './active-question';
import { clearedQuestion } from './cleared-question';
import { useReportAddress } from './report-address';
import { useReportForm } from './report-form';
import { useOpenReview } from './use-open-review';

export function useQuestionnaireNavigation() {
  const form = useReportForm();
  const openReview = useOpenReview();
  const { auditType } = useReportAddress();

  return {
    onPressPrevious: () => setActiveIndex(getActiveIndex() - 1),
    onPressNext: () => setActiveIndex(getActiveIndex() + 1),
    onPressReview: () => openReview(auditType === 'team' ? '/questionnaire/overview' : '/questionnaire/summary'),
    onPressClear: () => {
      const path = ['questions', getActiveIndex()];
      form.setValue(path, clearedQuestion(form.getValue(path)!));
      form.setError([...path, 'answer'], undefined);
      form.setError([...path, 'comment'], undefined);
    },
  };
}
