import { useEffect } from 'react';

import { type FieldPath } from '@/audits/answering/entry-form';
import { type OpenReport } from '@/audits/answering/open-report';
import { getEnd } from '@/audits/reports/cached-report';
import { AnswerFlag } from '@/domain/answer-flag';
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { hasAnswer } from '@/domain/has-answer';
import { PriorityEnum } from '@/domain/priority';
import { type Question } from '@/domain/question';
import { getQuestionFlagColor } from '@/domain/question-flag';
import { useOrganizationPrioritiesQuery } from '@/services/issue-settings/organization-priorities';

/** The priority that belongs to the answer, in an organisation whose issues are due by their priority. */
export function priorityFor(question: Question) {
  const flag = getQuestionFlagColor(question);
  if (flag === undefined || flag === AnswerFlag.GREEN_FLAG) return '';
  return question.priority || (hasAnswer(question) || question.answers ? PriorityEnum.P1 : '');
}

/** The settings may come when flagged questions have been answered and left: those get their priorities then. */
export function useLatePriorities(report: OpenReport): void {
  const { data } = useOrganizationPrioritiesQuery();
  const isAutomatic = data?.useAutoDueDate ?? false;
  useEffect(() => {
    const onPhone = isAutomatic ? report.getStored() : undefined;
    // Who only looks at the answers of another phone changes nothing, and what was ended in time stays as it was then.
    if (!onPhone?.phoneTimes?.enteredAt || getEnd(onPhone)) return;
    const { form } = report;
    const settle = (question: Question, path: FieldPath) => {
      const priority = priorityFor(question);
      if (priority && !question.priority) form.setValue([...path, 'priority'], priority);
    };
    form.getValues().questions.forEach((question, position) => {
      const path = ['questions', position];
      const followUps = [...path, 'conditionalQuestion', 'conditions', String(question.answer)];
      settle(question, path);
      getConditionalQuestions(question).forEach((followUp, place) => settle(followUp, [...followUps, place]));
    });
  }, [report, isAutomatic]);
}
