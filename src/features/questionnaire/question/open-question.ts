import { createContext, useCallback, useContext, useMemo, useSyncExternalStore } from 'react';

import { fieldKey, type FieldPath } from '@/audits/answering/entry-form';
import { useFieldError } from '@/audits/answering/use-entry-form';
import { type Question } from '@/domain/question';
import { useReportForm, type ReportForm } from '@/features/questionnaire/report-form';
import { isCommentMissing, validateComment, validateField } from '@/features/questionnaire/report-validation';

/** The question that the inputs below a frame belong to. */
export interface OpenQuestion {
  path: FieldPath;
  /** As the frame found it: for what no answer changes. What is entered comes from `useEntered`. */
  question: Question;
  /** Writes what a person has entered, and checks it. */
  enter: (entered: Partial<Question>) => void;
  /** The same for each key of a text. */
  type: (entered: Partial<Question>) => void;
  /** A missing comment is no mistake until the person has left its field. */
  leaveComment: () => void;
}

export function openQuestion(form: ReportForm, path: FieldPath): OpenQuestion {
  const enterBy = (setValue: ReportForm['setValue']) => (entered: Partial<Question>) => {
    for (const [field, value] of Object.entries(entered)) setValue([...path, field], value);
    if ('answer' in entered) validateField(form, [...path, 'answer']);
    if (!isCommentMissing(form.getValue(path)!)) form.setError([...path, 'comment'], undefined);
  };
  return {
    path,
    question: form.getValue<Question>(path)!,
    enter: enterBy(form.setValue),
    type: enterBy(form.typeValue),
    leaveComment: () => void validateComment(form, path),
  };
}

const QuestionContext = createContext<OpenQuestion | null>(null);
export const OpenQuestionProvider = QuestionContext.Provider;

export function useOpenedQuestion(path: FieldPath): OpenQuestion {
  const form = useReportForm();
  const key = fieldKey(path);
  return useMemo(
    () => openQuestion(form, path),
    // eslint-disable-next-line react-hooks/exhaustive-deps -- the key stands for the path, which is a new list each time
    [form, key],
  );
}

export function useQuestion(): OpenQuestion {
  const question = useContext(QuestionContext);
  if (!question) throw new Error('This belongs inside a QuestionnaireQuestion');
  return question;
}

/** Follows something of the question, and draws only when that is another value. */
export function useEntered<Value extends string | number | boolean | null | undefined>(
  read: (question: Question) => Value,
): Value {
  const form = useReportForm();
  const { path, question } = useQuestion();
  const follow = useCallback((notify: () => void) => form.follow(path, notify), [form, path]);
  return useSyncExternalStore(follow, () => read(form.getValue<Question>(path) ?? question));
}

export const useEnteredError = (field: 'answer' | 'comment' | 'uom') => useFieldError([...useQuestion().path, field]);
