import {
  activeTabAtom,
  QuestionnaireOverviewTab,
  showRequiredQuestionsOnlyAtom,
} from '@/audits/answering/questionnaire-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { afterFrame } from '@/platform/after-frame';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

import { getActiveIndex, setActiveIndex } from './active-question';
import { clearQuestion } from './cleared-question';
import { useReportAddress } from './report-address';
import { useOpenReport } from './report-provider';
import { validateAnswered } from './report-validation';
import { useOpenReview } from './use-open-review';

export function useQuestionnaireNavigation() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const report = useOpenReport();
  const { form } = report;
  const openReview = useOpenReview();
  const { auditType } = useReportAddress();

  /** A question may be finished later, but the person must know. Nobody waits for that before the next one shows. */
  const tellWhatIsMissing = (index: number) => {
    const error = validateAnswered(form, index);
    if (error) toast.show(`${LL.questionnaire.question()} ${index + 1}`, { message: error.message, preset: 'warning' });
  };

  const step = (by: 1 | -1) => {
    const index = getActiveIndex(report);
    setActiveIndex(report, index + by);
    afterFrame(() => tellWhatIsMissing(index));
  };

  const isComplete = () => {
    const { count, total } = rootStateStore.get(report.progressAtom);
    return count === total;
  };

  return {
    onPressPrevious: () => step(-1),
    onPressNext: () => step(1),
    onPressReview: async () => {
      // The answer that was typed last counts as well, and a photo on its way. If that never arrives, it is missing.
      if (!isComplete()) await report.settled().catch(() => undefined);
      if (isComplete()) return openReview(auditType === 'team' ? '/questionnaire/overview' : '/questionnaire/summary');
      validateAnswered(form, getActiveIndex(report));
      rootStateStore.set(activeTabAtom, QuestionnaireOverviewTab.UNANSWERED);
      rootStateStore.set(showRequiredQuestionsOnlyAtom, false);
      openReview('/questionnaire/overview');
    },
    onPressClear: () => {
      const path = ['questions', getActiveIndex(report)];
      clearQuestion(report, getActiveIndex(report));
      form.setError([...path, 'answer'], undefined);
      form.setError([...path, 'comment'], undefined);
      form.setError([...path, 'uom'], undefined);
    },
  };
}
