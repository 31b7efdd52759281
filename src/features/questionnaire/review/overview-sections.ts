import { QuestionnaireOverviewTab } from '@/audits/answering/questionnaire-state';
import { type Question } from '@/domain/question';

import { type ListedQuestion, listQuestions } from './listed-questions';

export interface OverviewSection {
  /** The name of a category. */
  title: string;
  questions: ListedQuestion[];
  /** How many of the category are listed on both tabs together. */
  total: number;
}

export interface OverviewFilter {
  search: string;
  /** A question that isn't required takes its follow-up questions with it. */
  isRequiredOnly: boolean;
}

const categoryOf = ({ question }: ListedQuestion) => question.category?.trim() ?? '';

function byCategory(listed: ListedQuestion[]): Map<string, ListedQuestion[]> {
  const groups = new Map<string, ListedQuestion[]>();
  for (const one of listed) groups.set(categoryOf(one), [...(groups.get(categoryOf(one)) ?? []), one]);
  return groups;
}

/** The categories of each tab, in the order in which the questionnaire comes to them. */
export function groupQuestions(
  questions: Question[],
  { search, isRequiredOnly }: OverviewFilter,
): Record<QuestionnaireOverviewTab, OverviewSection[]> {
  const wanted = search.trim().toLowerCase();
  const listed = listQuestions(questions).filter(
    ({ question, position }) =>
      (!isRequiredOnly || (question.answerRequired && questions[position]!.answerRequired)) &&
      (question.content ?? '').toLowerCase().includes(wanted),
  );
  const totals = byCategory(listed);
  const sectionsOf = (isAnswered: boolean) => {
    const onTab = listed.filter(({ isCompleted }) => isCompleted === isAnswered);
    return [...byCategory(onTab)].map(([title, questions]) => ({
      title,
      questions,
      total: totals.get(title)!.length,
    }));
  };
  return {
    [QuestionnaireOverviewTab.UNANSWERED]: sectionsOf(false),
    [QuestionnaireOverviewTab.ANSWERED]: sectionsOf(true),
  };
}
