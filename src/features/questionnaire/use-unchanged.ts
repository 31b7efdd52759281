import { useSyncExternalStore } from 'react';

import { type Question } from '@/domain/question';

import { useReportForm } from './report-form';

const QUESTIONS = ['questions'];

/** Whether the form still holds these very answers: each change makes a new list of them. */
export function useIsUnchanged(questions: Question[] | undefined): boolean {
  const form = useReportForm();
  return useSyncExternalStore(
    (notify) => form.follow(QUESTIONS, notify),
    () => form.getValues().questions === questions,
  );
}
