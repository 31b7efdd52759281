import { useCallback } from 'react';

import { type Question } from '@/domain/question';
import { useOutcome } from '@/platform/use-outcome';

import { useReportForm } from './report-form';

const QUESTIONS = ['questions'];

/** Whether the form still holds these very answers: each change makes a new list of them. */
export function useIsUnchanged(questions: Question[] | undefined): boolean {
  const form = useReportForm();
  const isUnchanged = useCallback(() => form.getValues().questions === questions, [form, questions]);
  const follow = useCallback(
    (notify: () => void) => {
      let before = isUnchanged();
      return form.follow(QUESTIONS, () => {
        if (isUnchanged() === before) return;
        before = !before;
        notify();
      });
    },
    [form, isUnchanged],
  );
  return useOutcome(follow, isUnchanged);
}
