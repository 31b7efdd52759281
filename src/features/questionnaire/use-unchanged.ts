import { useCallback } from 'react';

import { type Question } from '@/domain/question';
import { useOutcome } from '@/platform/use-outcome';

import { useReportForm } from './report-form';

const QUESTIONS = ['questions'];

/** Whether the form still holds these very answers: each change makes a new list of them. */
export function useIsUnchanged(questions: Question[] | undefined): boolean {
  const form = useReportForm();
  const follow = useCallback((notify: () => void) => form.follow(QUESTIONS, notify), [form]);
  return useOutcome(follow, () => form.getValues().questions === questions);
}
